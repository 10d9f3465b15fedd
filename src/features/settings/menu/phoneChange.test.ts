/*
 * Checks the wait between two phone changes against a fixed time.
 */
import { expect, test } from 'vitest'
import { getPhoneChangeAvailableDate, getPhoneChangeRemainDays } from './phoneChange'

/**
 * Month 6 is July: a change on 1 June at 13:00 has one hour left, rounded up to 1 day.
 */
const now = new Date(2026, 6, 1, 12).getTime()

test.each([
  [undefined, 0],
  ['some day', 0],
  ['2026-06-01 12:00:00', 0],
  ['2026-06-01 13:00:00', 1],
  ['2026-07-01 11:00:00', 30],
])('a phone that was changed at %s can be changed again in %i days', (changed, days) =>
  expect(getPhoneChangeRemainDays(changed, now)).toBe(days),
)

test('the date consists of month and day', () => expect(getPhoneChangeAvailableDate('2026-06-03 13:00:00')).toBe('07-03'))
