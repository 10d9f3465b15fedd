/*
 * Checks with fake time which seconds the study clock counts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { markRaw } from 'vue'
import { Page } from '@/phone/pages'
import { emptyPage, runOnPage } from '@/phone/testing'
import { useStudyClock } from './useStudyClock'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function scene() {
  const page = new Page(emptyPage('p'), markRaw({}), 'p')
  const clock = runOnPage(page, useStudyClock)
  const show = (onTop: boolean) => {
    page.onTop.value = onTop
    page.refresh()
  }
  page.becomeReady(null, null)
  show(true)
  return { clock, show, wait: (seconds: number) => void vi.advanceTimersByTime(seconds * 1000) }
}

test('the clock pauses without touches and while the page is hidden, and then goes on from its last time', () => {
  const { clock, show, wait } = scene()
  expect(clock.text.value).toBe('00:00')
  wait(45)
  clock.touch()
  wait(200)
  const whenLeft = clock.seconds.value
  // After the touch at 45 s, ticks count for less than 60 s, which makes 59 or 60 more, depending
  // on how the ticks line up with the touch.
  expect([104, 105]).toContain(whenLeft)
  clock.touch()
  wait(2)
  expect(clock.seconds.value).toBe(whenLeft + 2)

  show(false)
  // Shorter than the idle limit, so only hiding the page can stop the clock here.
  wait(30)
  show(true)
  wait(1)
  expect(clock.seconds.value).toBe(whenLeft + 3)
})
