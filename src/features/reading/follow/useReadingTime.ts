import { usePage } from '@/phone/pages'

/** Counts the seconds while the page shows. Each call gives those since the one before. */
export function useReadingTime() {
  const page = usePage()
  let counted = 0
  let given = 0
  /** Nothing while the page is hidden. */
  let entryTime: number | undefined

  const seconds = () => counted + (entryTime === undefined ? 0 : Math.floor((performance.now() - entryTime) / 1000))

  page.onShow(() => (entryTime = performance.now()))
  // A page that closes is hidden first.
  page.onHide(() => {
    counted = seconds()
    entryTime = undefined
  })

  return () => {
    const earlier = given
    given = seconds()
    return given - earlier
  }
}
