/*
 * Tests the guard against double submits and the countdown on a fake clock. A countdown lives in
 * an effect scope: `leave` stops the scope and with it the interval, while the end time stays in
 * storage. A second countdown with the same key then picks up that time, as a page does that is
 * opened again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { getStored, removeStored } from '@/phone/storage'
import { useCountdown } from './useCountdown'
import { useSubmitOnce } from './useSubmitOnce'

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => void vi.useRealTimers())

const inPage = <T>(setup: () => T) => {
  const scope = effectScope()
  return { control: scope.run(setup)!, leave: () => scope.stop() }
}

test('a form is sent once at a time, and again after a failure', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const action = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('stored')
  const save = useSubmitOnce(action)
  // Left pending on purpose: the next call must find the guard busy and give up without running
  // the action.
  const first = save()
  expect(save.busy).toBe(true)
  expect(await save()).toBeUndefined()
  expect(await first).toBeUndefined()
  expect(save.busy).toBe(false)
  expect(await save()).toBe('stored')
  expect(action).toHaveBeenCalledTimes(2)
})

test('a countdown follows the clock, also if the phone has delayed its timers', () => {
  const { control: wait } = inPage(() => useCountdown(60))
  wait.start()
  expect(wait.left).toBe(60)
  vi.advanceTimersByTime(1000)
  expect(wait.left).toBe(59)
  vi.setSystemTime(1_000_000 + 45_000)
  vi.advanceTimersByTime(1000)
  expect(wait.left).toBe(14)
  vi.advanceTimersByTime(14_000)
  expect(wait.left).toBe(0)
  // The interval must be cleared at 0, or it would tick on for as long as the page is open.
  expect(vi.getTimerCount()).toBe(0)
})

test('a countdown does not become longer when the clock is set back, also while its page is closed', () => {
  const storageKey = 'COUNTDOWN'
  const { control: wait, leave } = inPage(() => useCountdown(60, { storageKey }))
  wait.start()
  vi.advanceTimersByTime(20_000)
  // After 20 s, 40 are left. With the clock 120 s back, the stored end is far away, so the next
  // tick moves the end to 40 s from now: the countdown loses one second but doesn't grow.
  vi.setSystemTime(Date.now() - 120_000)
  vi.advanceTimersByTime(1000)
  expect(wait.left).toBe(40)
  leave()
  const { control: again } = inPage(() => useCountdown(60, { storageKey }))
  // The stored end is now 159 s away, but a countdown that goes on never starts with more than its
  // own 60 s.
  expect(again.left).toBe(60)
  vi.advanceTimersByTime(60_000)
  expect(again.left).toBe(0)
})

test('a stored countdown goes on when its page is opened again, and ends at sign-out', () => {
  const storageKey = 'COUNTDOWN'
  const { control, leave } = inPage(() => useCountdown(60, { storageKey }))
  control.start()
  leave()
  vi.advanceTimersByTime(20_000)
  const { control: again } = inPage(() => useCountdown(60, { storageKey }))
  expect(again.left).toBe(40)
  // The tick reads the key each time and takes a missing one as 0, which ends the countdown.
  removeStored(storageKey)
  vi.advanceTimersByTime(1000)
  expect(again.left).toBe(0)
  again.start(1)
  vi.advanceTimersByTime(1000)
  expect(getStored(storageKey)).toBeUndefined()
})
