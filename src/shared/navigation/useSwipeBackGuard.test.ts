/*
 * Sends made-up touch events through the guard, with simulated time, to check which swipes call
 * the back handler and how soon the next one may. The guard runs in an effect scope because it
 * registers its clean-up there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useSwipeBackGuard } from './useSwipeBackGuard'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const touch = (clientX: number, clientY: number) => ({ touches: [], changedTouches: [{ clientX, clientY }] }) as unknown as TouchEvent

// 60 px sideways and 50 px down are the default limits, and both still count as a swipe.
test.each([
  ['just far enough', 60, 50, 1],
  ['too short', 59, 0, 0],
  ['too steep', 100, 51, 0],
  ['to the left', -100, 0, 0],
])('a swipe that is %s: %i px sideways, %i px down, %i calls', (_, x, y, calls) => {
  const back = vi.fn()
  const guard = effectScope().run(() => useSwipeBackGuard(back))!
  const swipe = () => (guard.onTouchStart(touch(100, 100)), guard.onTouchEnd(touch(100 + x, 100 + y)))
  swipe()
  expect(back).not.toHaveBeenCalled()
  guard.activate()
  swipe()
  expect(back).toHaveBeenCalledTimes(calls)
})

test('the back handler is not called again until it has settled and a moment has passed', async () => {
  // The handler fails after 1000 ms and the pause lasts 350 ms, so a swipe at 1300 ms is ignored
  // and one at 1351 ms counts.
  const back = vi.fn(() => new Promise((_, reject) => setTimeout(reject, 1000)))
  const guard = effectScope().run(() => useSwipeBackGuard(back))!
  const swipe = () => (guard.onTouchStart(touch(0, 0)), guard.onTouchEnd(touch(90, 0)))
  guard.activate()
  swipe()
  await vi.advanceTimersByTimeAsync(1300)
  swipe()
  expect(back).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(51)
  swipe()
  expect(back).toHaveBeenCalledTimes(2)
})
