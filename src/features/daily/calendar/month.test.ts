/*
 * Checks the calendar's whole weeks, its marks and the change of year. The months are picked for
 * their edges: February 2027 begins on a Monday and fills exactly 4 weeks, while August 2027
 * begins on a Sunday and needs 6 + 31 = 37 cells, hence 6 weeks.
 */
import { expect, test } from 'vitest'
import { addMonths, calendarDays, monthTitle } from './month'

test.each([
  // [month, first day shown, last day shown, number of weeks]
  [{ year: 2027, month: 2 }, '2027-02-01', '2027-02-28', 4],
  [{ year: 2027, month: 8 }, '2027-07-26', '2027-09-05', 6],
  [{ year: 2027, month: 1 }, '2026-12-28', '2027-01-31', 5],
  [{ year: 2026, month: 12 }, '2026-11-30', '2027-01-03', 5],
  [{ year: 2028, month: 2 }, '2028-01-31', '2028-03-05', 5],
])('%o is shown in whole weeks from Monday on', (month, first, last, weeks) => {
  const days = calendarDays(month, [], '')
  expect([days[0]!.fullDate, days.at(-1)!.fullDate, days.length / 7]).toEqual([first, last, weeks])
  expect(days.filter((day) => day.isCurrentMonth).map(({ day }) => day)).toEqual(
    Array.from({ length: new Date(month.year, month.month, 0).getDate() }, (_, day) => day + 1),
  )
})

test('check-ins are also marked on days of the neighbouring months, but today is not', () => {
  // 30 November 2026 is a Monday, so it also opens the grid of December, and the grid of November
  // runs on to 6 December. Both dates thus appear in both months.
  const marks = (month: number) =>
    calendarDays({ year: 2026, month }, ['2026-11-30', '2026-12-05'], '2026-11-30')
      .filter((day) => day.isChecked || day.isToday)
      .map(({ fullDate, isChecked, isToday }) => [fullDate, isChecked, isToday])
  expect(marks(11)).toEqual([
    ['2026-11-30', true, true],
    ['2026-12-05', true, false],
  ])
  expect(marks(12)).toEqual([
    ['2026-11-30', true, false],
    ['2026-12-05', true, false],
  ])
})

test('the year changes between December and January', () => {
  // 2027 * 12 + 0 - 1 is 24323, which is year 2026 with remainder 11, hence month 12.
  expect(monthTitle(addMonths({ year: 2027, month: 1 }, -1))).toBe('2026.12')
  expect(monthTitle(addMonths({ year: 2026, month: 12 }, 1))).toBe('2027.01')
})
