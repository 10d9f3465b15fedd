/*
 * Checks, with fake timers, that `PageLife` loses no delayed action when a page is hidden, and
 * holds back automatic steps until it is visible.
 */
import { expect, test, vi } from 'vitest'
import { onShownPage } from './testing'

test('what was put off is done once: in time or, with all that follows from it, before the page is hidden', async () => {
  vi.useFakeTimers()
  const { page } = onShownPage(() => ({}))
  const heard: string[] = []
  page.onHide(() => heard.push('hidden'))
  page.atLatest(100, () => heard.push('in time'))
  await vi.advanceTimersByTimeAsync(200)
  page.atLatest(100, () => {
    heard.push('early')
    // `hidden` is already true while the `leave` handlers run, so this action runs at once instead
    // of starting a timer that would come too late.
    page.atLatest(100, () => heard.push('what follows'))
  })
  page.end()
  await vi.advanceTimersByTimeAsync(200)
  expect(heard).toEqual(['in time', 'early', 'what follows', 'hidden'])
})

test('a page has no attention yet when a report over it closes behind another app', async () => {
  const { page } = onShownPage(() => ({}))
  const closeReport = page.interrupt()
  const goOn = vi.fn()
  void page.attention().then(goOn)
  page.setOnTop(false)
  page.refresh()
  // This wakes `attention`, which must then check `hidden` again and wait for the next `show`.
  closeReport()
  await vi.advanceTimersByTimeAsync(0)
  expect(goOn).not.toHaveBeenCalled()
  page.setOnTop(true)
  page.refresh()
  await vi.advanceTimersByTimeAsync(0)
  expect(goOn).toHaveBeenCalledOnce()
})
