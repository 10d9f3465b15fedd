import { usePage } from '@/phone/pages'

/** Counts the seconds while the page shows, on from `earlier` ones. */
export function useReadingTime(earlier: number) {
  const page = usePage()
  let accumulatedSeconds = earlier
  /** Nothing while the page is hidden. */
  let entryTime: number | undefined

  const seconds = () => accumulatedSeconds + (entryTime === undefined ? 0 : Math.floor((performance.now() - entryTime) / 1000))

  page.onShow(() => (entryTime = performance.now()))
  // A page that closes is hidden first.
  page.onHide(() => {
    accumulatedSeconds = seconds()
    entryTime = undefined
  })

  return seconds
}
