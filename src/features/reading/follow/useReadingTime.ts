import { usePage } from '@/phone/pages'
import { getStored, removeStored, store } from '@/phone/storage'

/** The seconds spent on an article's follow-reading, over all visits until it is submitted. */
export function useReadingTime(articleId: string) {
  const page = usePage()
  let key = articleId && `branchReading_time_${articleId}`
  let accumulatedSeconds = (key && Number(getStored(key))) || 0
  /** Nothing while the page is hidden. */
  let entryTime: number | undefined

  const seconds = () => accumulatedSeconds + (entryTime === undefined ? 0 : Math.floor((performance.now() - entryTime) / 1000))

  page.onShow(() => (entryTime = performance.now()))
  // A page that closes is hidden first.
  page.onHide(() => {
    accumulatedSeconds = seconds()
    entryTime = undefined
    if (key) store(key, accumulatedSeconds)
  })

  /** The time is submitted: the next visit counts from nothing. */
  function forget() {
    if (key) removeStored(key)
    key = ''
  }

  return { seconds, forget }
}
