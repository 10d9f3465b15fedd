import { usePage } from '@/phone/pages'

/** Counts the seconds while the page is visible. Returns a function that returns the new seconds since its last call. */
export function useReadingTime() {
  const page = usePage()
  /** The seconds until the page was last hidden. */
  let earlierSeconds = 0
  /** The seconds that were already returned. */
  let takenSeconds = 0
  /** When the page was shown. Undefined while it is hidden. */
  let entryTime: number | undefined

  const totalSeconds = () => earlierSeconds + (entryTime === undefined ? 0 : Math.floor((performance.now() - entryTime) / 1000))

  page.onShow(() => (entryTime = performance.now()))
  // This is also called when the page closes.
  page.onHide(() => {
    earlierSeconds = totalSeconds()
    entryTime = undefined
  })

  return () => {
    const previous = takenSeconds
    takenSeconds = totalSeconds()
    return takenSeconds - previous
  }
}
