/*
 * Tests the order and the timing of `runHomeSteps` without a real page. `loggedSteps` replaces
 * each step by a function that logs its name with the elapsed milliseconds, and two of them can be
 * made to last. With the clock under the test's control, the log shows which steps waited, which
 * ran side by side and which were dropped after the visit ended.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Lifetime } from '@/phone/lifetime'
import { runHomeSteps, type HomeSteps } from './homeSteps'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * The steps are built from this list, and the cast in `loggedSteps` hides a gap from the type
 * checker. A step added to `HomeSteps` must be added here too, or calling it throws.
 */
const NAMES: (keyof HomeSteps)[] = [
  'checkAppUpdate',
  'hideGuide',
  'isSignedIn',
  'handleGuest',
  'loadTextbook',
  'startGuide',
  'hidePendingInfo',
  'checkPendingInfo',
  'finishLoginTasks',
  'bindInviterAndAskRegion',
  'loadFigures',
  'loadSignStatus',
]

/** Returns steps that log when they run. `textbook` and `inviter` are the durations of the two steps that the others wait for. */
function loggedSteps({ signedIn = true, textbook = 0, inviter = 0 }) {
  // Read from the fake clock, which `beforeEach` has already installed, so the logged times are
  // exact.
  const start = Date.now()
  const entries: string[] = []
  const durations: Partial<Record<keyof HomeSteps, number>> = { loadTextbook: textbook, bindInviterAndAskRegion: inviter }
  const steps = Object.fromEntries(
    NAMES.map((name) => [
      name,
      () => {
        if (name === 'isSignedIn') return signedIn
        entries.push(`${Date.now() - start} ${name}`)
        const duration = durations[name]
        // The promise resolves by a fake timer, so a step that lasts ends only when the test
        // advances the clock that far.
        return duration === undefined ? undefined : new Promise<void>((resolve) => setTimeout(resolve, duration))
      },
    ]),
  ) as unknown as HomeSteps
  return { steps, entries }
}

test('the steps wait for the textbook and for the inviter, but not for other requests', async () => {
  const { steps, entries } = loggedSteps({ textbook: 1000, inviter: 250 })
  void runHomeSteps(steps, new Lifetime())
  // Goes past 1300, when the last step is due. The async variant also lets promise callbacks run
  // between the timers, which the steps after an `await` need.
  await vi.advanceTimersByTimeAsync(2000)
  expect(entries).toEqual([
    '0 checkAppUpdate',
    '0 hideGuide',
    '0 loadTextbook',
    '1000 hidePendingInfo',
    '1000 finishLoginTasks',
    '1000 bindInviterAndAskRegion',
    '1200 startGuide',
    '1250 loadFigures',
    '1250 loadSignStatus',
    '1300 checkPendingInfo',
  ])
})

test('for a guest, the steps for parents are left out', async () => {
  const { steps, entries } = loggedSteps({ signedIn: false })
  void runHomeSteps(steps, new Lifetime())
  await vi.advanceTimersByTimeAsync(2000)
  // The guest branch returns before anything is awaited or scheduled, so nothing is added later.
  expect(entries).toEqual(['0 checkAppUpdate', '0 hideGuide', '0 handleGuest'])
})

test.each([
  ['while the textbook loads', 500, ['loadTextbook']],
  ['before the timers run', 1100, ['loadTextbook', 'hidePendingInfo', 'finishLoginTasks', 'bindInviterAndAskRegion']],
])('the remaining steps are dropped when the visit ends %s', async (_, moment, done) => {
  const { steps, entries } = loggedSteps({ textbook: 1000, inviter: 250 })
  const visit = new Lifetime()
  void runHomeSteps(steps, visit)
  await vi.advanceTimersByTimeAsync(moment)
  visit.end()
  // Long enough for the textbook, the inviter and both timers to finish, so a step that wrongly
  // survived the end of the visit would show up in the log.
  await vi.advanceTimersByTimeAsync(5000)
  expect(entries.slice(2).map((entry) => entry.split(' ')[1])).toEqual(done)
})
