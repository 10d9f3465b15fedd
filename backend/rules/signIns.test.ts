/*
 * Checks the card day, the streak and the flags that `signStatusOn` derives from a list of sign-in
 * days, one table row per case, against a fixed current day.
 */
import { expect, test } from 'vitest'
import { addDays } from './ledger'
import { signStatusOn } from './signIns'

/**
 * The first of a month, so that going back a single day already crosses into February.
 */
const CURRENT_DAY = '2026-03-01'
const daysAgo = (...counts: number[]) => counts.map((count) => addDays(CURRENT_DAY, -count)).sort()
/**
 * Both ends count: `streak(2, 0)` has length 3 and yields the offsets 0, 1 and 2.
 */
const streak = (from: number, to: number) => daysAgo(...Array.from({ length: from - to + 1 }, (_, index) => to + index))

test.each([
  ['never', [], 0, 0],
  ['today only', daysAgo(0), 1, 1],
  ['yesterday, over the end of a month', daysAgo(1), 1, 1],
  ['three days up to today', streak(2, 0), 3, 3],
  ['before a missed day', daysAgo(2, 3, 4), 0, 0],
  ['again after a missed day', daysAgo(0, 2, 3), 1, 1],
  ['for a full card', streak(6, 0), 7, 7],
  ['for a full card, but not yet today', streak(7, 1), 0, 7],
  ['on the first day of the next card', streak(7, 0), 1, 8],
])('signed in %s: day %3$s of the card', (_, days, effectiveDay, continuous) => {
  expect(signStatusOn(CURRENT_DAY, days)).toMatchObject({
    effectiveDay,
    continuous,
    cumulative: days.length,
    signedToday: days.includes(CURRENT_DAY),
    signedYesterday: days.includes(addDays(CURRENT_DAY, -1)),
  })
})
