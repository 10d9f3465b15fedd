/*
 * Checks the time range of a month and the reading of class hours from the text of a remark.
 */
import { expect, test } from 'vitest'
import { getCurrentMonthTimeRange, parseConsumedClassHours } from './records'

// `Date` counts months from 0, so the first case is February of a leap year and ends on the 29th.
test.each([
  [new Date(2028, 1, 10), '2028-02-01 00:00:00', '2028-02-29 23:59:59'],
  [new Date(2026, 11, 31, 23), '2026-12-01 00:00:00', '2026-12-31 23:59:59'],
])('the first and last second of the month of %s', (now, beginTime, endTime) =>
  expect(getCurrentMonthTimeRange(now)).toEqual({ beginTime, endTime }),
)

test.each([
  ['小学数学，消耗课时：2', '2.0'],
  ['消耗课时 : 1.25 小时', '1.3'],
  ['消耗课时2', ''],
  ['消耗课时：1.2.3', ''],
  [undefined, ''],
])('the remark %j contains "%s" hours', (remark, hours) => expect(parseConsumedClassHours(remark)).toBe(hours))
