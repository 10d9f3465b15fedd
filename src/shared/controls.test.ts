/*
 * Tests lists of error codes, a guard against double submits, a countdown and a swipe gesture. The
 * clock is a fake one that starts at 1,000,000 ms and moves only when a test moves it. The
 * countdown and the gesture run in an effect scope that stands for a page, and stopping the scope
 * stands for closing that page.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { getStored, removeStored } from '@/phone/storage'
import { errorTypes } from './errorTypes'
import { useCountdown } from './useCountdown'
import { useSubmitOnce } from './useSubmitOnce'
import { useSwipeBackGuard } from './useSwipeBackGuard'

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => void vi.useRealTimers())

const inPage = <T>(setup: () => T) => {
  const scope = effectScope()
  return { control: scope.run(setup)!, leave: () => scope.stop() }
}

test('the errors of a word, a sentence and an article', () => {
  const codes = [1, 2, 4].map((kind) => errorTypes(kind).map(({ code }) => code))
  expect(codes).toEqual([
    ['1', '2', '3', '4', '5', '6', '9'],
    ['7', '8', '9'],
    ['4', '5', '7', '8', '10', '9'],
  ])
})

test('a form is sent once at a time, and again after a failure', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const action = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('stored')
  const save = useSubmitOnce(action)
  // Not awaited, so that the next call meets a pending one. The action runs only twice in this
  // test, so that call never reaches it.
  const first = save()
  expect(save.busy).toBe(true)
  expect(await save()).toBeUndefined()
  expect(await first).toBeUndefined()
  expect(save.busy).toBe(false)
  expect(await save()).toBe('stored')
  expect(action).toHaveBeenCalledTimes(2)
})

test('a countdown follows the clock, also where the phone held the timers back', () => {
  const { control: wait } = inPage(() => useCountdown(60))
  wait.start()
  expect(wait.left).toBe(60)
  vi.advanceTimersByTime(1000)
  expect(wait.left).toBe(59)
  // Moves the clock without running the timers. The next tick comes at 46 s, and 60 - 46 leaves
  // 14.
  vi.setSystemTime(1_000_000 + 45_000)
  vi.advanceTimersByTime(1000)
  expect(wait.left).toBe(14)
  vi.advanceTimersByTime(14_000)
  expect(wait.left).toBe(0)
  expect(vi.getTimerCount()).toBe(0)
})

test('a stored countdown outlives its page and ends at sign-out', () => {
  const storedAs = 'COUNTDOWN'
  const { control, leave } = inPage(() => useCountdown(60, { storedAs }))
  control.start()
  leave()
  vi.advanceTimersByTime(20_000)
  const { control: again } = inPage(() => useCountdown(60, { storedAs }))
  // The 20 s without a page count, too: 60 - 20.
  expect(again.left).toBe(40)
  removeStored(storedAs)
  vi.advanceTimersByTime(1000)
  expect(again.left).toBe(0)
  again.start(1)
  vi.advanceTimersByTime(1000)
  expect(getStored(storedAs)).toBeUndefined()
})

const touch = (clientX: number, clientY: number) => ({ touches: [], changedTouches: [{ clientX, clientY }] }) as unknown as TouchEvent

// The numbers are the distance to the right, the distance down and the expected calls. 60 is far
// enough and 59 is not; 51 down is too steep even for 100 to the right.
test.each([
  ['just far enough', 60, 50, 1],
  ['too short', 59, 0, 0],
  ['too steep', 100, 51, 0],
  ['to the left', -100, 0, 0],
])('a swipe %s', (_, x, y, calls) => {
  const back = vi.fn()
  const { control: guard } = inPage(() => useSwipeBackGuard(back))
  const swipe = () => (guard.onTouchStart(touch(100, 100)), guard.onTouchEnd(touch(100 + x, 100 + y)))
  // Before `activate`, a swipe has no effect, so the count below comes from the second swipe
  // alone.
  swipe()
  expect(back).not.toHaveBeenCalled()
  guard.activate()
  swipe()
  expect(back).toHaveBeenCalledTimes(calls)
})

test('the back handler is not called again until it has settled and a moment has passed', async () => {
  // Settles by rejecting after 1000 ms. A swipe at 1300 ms is still ignored and one at 1351 ms
  // counts, so a failure releases the guard as well, after a short pause.
  const back = vi.fn(() => new Promise((_, reject) => setTimeout(reject, 1000)))
  const { control: guard } = inPage(() => useSwipeBackGuard(back))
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
