import { expect, test } from 'vitest'
import { addDays } from './ledger'
import { signStatusOn } from './signIns'

const NOW = '2026-03-01'
const daysAgo = (...counts: number[]) => counts.map((count) => addDays(NOW, -count)).sort()
const run = (from: number, to: number) => daysAgo(...Array.from({ length: from - to + 1 }, (_, index) => to + index))

test.each([
  ['never', [], 0, 0],
  ['today only', daysAgo(0), 1, 1],
  ['yesterday, over the end of a month', daysAgo(1), 1, 1],
  ['three days up to today', run(2, 0), 3, 3],
  ['a run that broke', daysAgo(2, 3, 4), 0, 0],
  ['a new run after a break', daysAgo(0, 2, 3), 1, 1],
  ['a full card', run(6, 0), 7, 7],
  ['the morning after a full card', run(7, 1), 0, 7],
  ['the first day of the next card', run(7, 0), 1, 8],
])('signed in %s: day %3$s of the card', (_, days, effectiveDay, continuous) => {
  expect(signStatusOn(NOW, days)).toMatchObject({
    effectiveDay,
    continuous,
    cumulative: days.length,
    signedToday: days.includes(NOW),
    signedYesterday: days.includes(addDays(NOW, -1)),
  })
})
