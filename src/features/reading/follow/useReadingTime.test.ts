/*
 * Plays two visits to a page with a fake clock, starting from 125 stored seconds. `visit` creates
 * the page, runs the composable on it and makes it ready, and `spend` then lets time pass.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { markRaw } from 'vue'
import { Page } from '@/phone/pages'
import { store, storedKeys } from '@/phone/storage'
import { emptyPage, runOnPage } from '@/phone/testing'
import { useReadingTime } from './useReadingTime'

afterEach(() => void vi.useRealTimers())

function visit() {
  const page = new Page(emptyPage('p'), markRaw({}), 'p')
  const time = runOnPage(page, () => useReadingTime('9'))
  function spend(seconds: number, onTop: boolean) {
    // Visibility is set and refreshed before the clock moves, so the seconds belong entirely to
    // the new state.
    page.onTop.value = onTop
    page.refresh()
    vi.advanceTimersByTime(seconds * 1000)
  }
  page.becomeReady(null, null)
  return { page, time, spend }
}

test('the time adds up over visits, without what was hidden, until it is submitted', () => {
  vi.useFakeTimers()
  store('branchReading_time_9', 125)
  const first = visit()
  first.spend(10.9, true)
  // The phone's clock is set back.
  vi.setSystemTime(0)
  first.spend(60, false)
  first.page.end()

  const second = visit()
  second.spend(5, true)
  expect(second.time.seconds()).toBe(140)
  second.time.forget()
  second.page.end()
  expect(storedKeys()).not.toContain('branchReading_time_9')
})
