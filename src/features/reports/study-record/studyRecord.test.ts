/*
 * Checks the study record's calculations directly, without a page: the axis scale, the order of
 * days, the limits of a week and the choice of the learner. The last test drives `useWeek` through
 * overlapping and failing requests.
 */
import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { buildTimeOption, buildWordOption, buildYAxis } from './charts'
import { learnerOf, readQuery } from './learner'
import { useWeek } from './useWeek'
import { getWeekStartMonday, labelOf, periodOf } from './weeks'

// Each row holds the largest value, the expected step and the expected end of the axis. The
// negative value takes the fallback scale.
test.each([
  [-3, 2, 10],
  [0.5, 0.1, 0.5],
  [1, 0.2, 1],
  [3, 1, 3],
  [7, 2, 8],
  [11, 5, 15],
  [26, 10, 30],
  [251, 100, 300],
])('an axis for %d has steps of %d and ends at %d', (most, interval, max) => expect(buildYAxis([most])).toMatchObject({ interval, max }))

test('the word chart sorts its days, and its scale fits the visible series', () => {
  const days = [
    { date: '2026-06-07', newCount: 30, reviewCount: 0 },
    { date: '', newCount: 99, reviewCount: 99 },
    { date: '2026-06-01', newCount: 4, reviewCount: 0 },
  ]
  expect(buildWordOption(days, 'all')).toMatchObject({
    xAxis: { data: ['06-01', '06-07'] },
    yAxis: { max: 30 },
    series: [{ data: [4, 30] }, { data: [0, 0] }],
  })
  // All review counts are 0, so the hidden 30 new words must not stretch the axis beyond its
  // fallback of 10.
  expect(buildWordOption(days, 'review')).toMatchObject({ yAxis: { max: 10 }, series: [{ name: '复习' }] })
})

test('a week ends with its Sunday, also at the turn of the year', () => {
  // 4 January 2026 is a Sunday, so its week began six days earlier, in the old year.
  const monday = getWeekStartMonday(dayjs('2026-01-04 23:00'))
  expect([labelOf(monday), periodOf(monday)]).toEqual(['12-29~01-04', { startDate: '2025-12-29', endDate: '2026-01-04' }])
  expect(buildTimeOption([], monday)).toMatchObject({ xAxis: { data: ['12-29', '12-30', '12-31', '01-01', '01-02', '01-03', '01-04'] } })
})

// An id of '0' selects the signed-in user. A `userId` of -1 is invalid but present, so `id` does
// not replace it. In the last row, the address can't be decoded, so name and phone are dropped and
// the general name appears.
test.each([
  [
    { userId: '0', name: 'x' },
    { userId: 5, name: '我' },
    { userId: 5, name: '我' },
  ],
  [{}, { userId: -1, id: 5 }, { userId: undefined }],
  [{ userId: '7', phone: '138' }, {}, { userId: 7, name: '138' }],
  [readQuery('?userId=7&name=%E5&phone=138', { userId: '7', name: '%E5', phone: '138' }), {}, { userId: 7, name: '成员' }],
])('with the query %j and the profile %j, the page shows the record of %j', (query, own, learner) =>
  expect(learnerOf(query, own)).toMatchObject(learner),
)

test('a week never shows the figures of another week', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const fetchDays = vi.fn<() => Promise<string[]>>().mockRejectedValue(new Error('offline'))
  const week = useWeek(fetchDays, '')

  // The answer for last week arrives after the one for this week and must be ignored. Later
  // requests use the default and fail.
  fetchDays.mockReturnValueOnce(new Promise((resolve) => setTimeout(() => resolve(['last week'])))).mockResolvedValueOnce(['this week'])
  await Promise.all([week.move(-1), week.move(1)])
  // This reload fails, but the old figures belong to the same week and stay.
  await week.load()
  expect(week.days).toEqual(['this week'])
  await week.move(-1)
  expect(week.days).toEqual([])
  // The failure for the other week has discarded this week's figures, so nothing is left to fall
  // back on.
  await week.move(1)
  expect(week.state).toBe('failed')
})
