/*
 * Pins down, with fixed dates, how a run of days is counted backwards and how far a month's
 * calendar reaches.
 */
import { expect, test } from 'vitest'
import { calendarRange, streakOf } from './ledger'

test.each([
  ['no day', [], 0],
  ['today and the two days before', ['2026-02-27', '2026-02-28', '2026-03-01'], 3],
  ['nothing yet today', ['2026-02-27', '2026-02-28'], 2],
  ['a gap before yesterday', ['2026-02-25', '2026-02-26', '2026-02-28'], 1],
  ['missed yesterday', ['2026-02-26', '2026-02-27'], 0],
])('days in a row: %s', (_, days, run) => expect(streakOf(days, '2026-03-01')).toBe(run))

// December makes the year roll over: 2027-01-01 plus 5 days is 2027-01-06.
test.each([
  [2026, 1, '2025-12-26', '2026-02-06'],
  [2026, 12, '2026-11-25', '2027-01-06'],
])('the calendar of %i-%i also shows days next to the month', (year, month, from, until) =>
  expect(calendarRange(year, month)).toEqual({ from, until }),
)
