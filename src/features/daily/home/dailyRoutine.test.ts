/*
 * Runs `runDailyRoutine` on a fake clock with steps that do nothing but write down their name and
 * the time since the start. Each test moves the clock and compares these entries with the expected
 * order. A `Lifetime` stands for one show of the page, and ending it must stop what has not run
 * yet.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Lifetime } from '@/phone/lifetime'
import { runDailyRoutine, type DailySteps } from './dailyRoutine'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const NAMES: (keyof DailySteps)[] = [
  'checkAppUpdate',
  'hideGuide',
  'isSignedIn',
  'receiveGuest',
  'settleTextbook',
  'startGuide',
  'hidePendingInfo',
  'checkPendingInfo',
  'finishLoginTasks',
  'settleOrigin',
  'loadFigures',
  'loadSignStatus',
]

/** Steps that write down when they run; the two that are waited for take as long as given. */
function diary({ signedIn = true, textbook = 0, origin = 0 }) {
  const start = Date.now()
  const entries: string[] = []
  const durations: Partial<Record<keyof DailySteps, number>> = { settleTextbook: textbook, settleOrigin: origin }
  const steps = Object.fromEntries(
    NAMES.map((name) => [
      name,
      () => {
        // Answers without an entry, so this step is missing from the expected lists.
        if (name === 'isSignedIn') return signedIn
        entries.push(`${Date.now() - start} ${name}`)
        const duration = durations[name]
        // Steps without a duration return undefined at once; the routine doesn't wait for them.
        return duration === undefined ? undefined : new Promise<void>((resolve) => setTimeout(resolve, duration))
      },
    ]),
  ) as unknown as DailySteps
  return { steps, entries }
}

test('the textbook comes first; the rest waits only for region and inviter', async () => {
  const { steps, entries } = diary({ textbook: 1000, origin: 250 })
  // Not awaited: the routine can't go on until the fake clock moves, which happens in the next
  // line.
  void runDailyRoutine(steps, new Lifetime())
  await vi.advanceTimersByTimeAsync(2000)
  // The timers count from the end of the textbook step at 1000: the guide follows 200 later and
  // the pending info 300 later. The origin step takes 250, so the figures come between the two.
  expect(entries).toEqual([
    '0 checkAppUpdate',
    '0 hideGuide',
    '0 settleTextbook',
    '1000 hidePendingInfo',
    '1000 finishLoginTasks',
    '1000 settleOrigin',
    '1200 startGuide',
    '1250 loadFigures',
    '1250 loadSignStatus',
    '1300 checkPendingInfo',
  ])
})

test('a guest gets nothing that is about a parent', async () => {
  const { steps, entries } = diary({ signedIn: false })
  void runDailyRoutine(steps, new Lifetime())
  await vi.advanceTimersByTimeAsync(2000)
  expect(entries).toEqual(['0 checkAppUpdate', '0 hideGuide', '0 receiveGuest'])
})

// At 500, the routine still waits for the textbook. At 1100, both timers and the origin step are
// pending, due at 1200, 1300 and 1250, and none of what they lead to may run.
test.each([
  ['while the textbook is awaited', 500, ['settleTextbook']],
  ['before its timers', 1100, ['settleTextbook', 'hidePendingInfo', 'finishLoginTasks', 'settleOrigin']],
])('the next show takes over %s', async (_, moment, done) => {
  const { steps, entries } = diary({ textbook: 1000, origin: 250 })
  const visit = new Lifetime()
  void runDailyRoutine(steps, visit)
  await vi.advanceTimersByTimeAsync(moment)
  visit.end()
  await vi.advanceTimersByTimeAsync(5000)
  // Leaves out the first two entries, which are the same in both cases, and the times.
  expect(entries.slice(2).map((entry) => entry.split(' ')[1])).toEqual(done)
})
