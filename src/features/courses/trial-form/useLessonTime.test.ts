/*
 * Checks which lesson time stays chosen when the offer is loaded again, with a mocked API and a
 * clock set to 27 March 2025. `openForm` runs `useLessonTime` in a page and waits for the first
 * load; the tests then move the date and show the page again or call `refresh`. The first day on
 * offer is the day after the current one, so a day's index shifts with the date.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getExperienceTimeList } from '@/api/goods'
import { toast } from '@/phone/screen'
import { onShownPage } from '@/phone/testing'
import { useLessonTime } from './useLessonTime'

vi.mock('@/api/goods')
vi.mock('@/phone/screen')

const SLOTS = [
  { id: 1, startTime: '09:00', endTime: '10:00' },
  { id: 2, startTime: '19:00', endTime: '20:00' },
]
const LOST = '原来的上课时间已不可选，请重新选择'

beforeEach(() => {
  // Must come first, because it also removes the mock results that are set below.
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.useFakeTimers({ now: new Date(2025, 2, 27, 8) })
  vi.mocked(getExperienceTimeList).mockResolvedValue(SLOTS)
})

async function openForm(draft = {}) {
  const { page, time } = onShownPage(() => ({ time: useLessonTime(draft) }))
  await time.refresh()
  return {
    time,
    async comeBackOn(day: number) {
      page.setOnTop(false)
      page.refresh()
      // The date changes while the page is hidden, so that the show that follows finds the times
      // loaded on an earlier day.
      vi.setSystemTime(new Date(2025, 2, day, 8))
      page.setOnTop(true)
      page.refresh()
      // Lets the load started by the show finish, without moving the clock.
      await vi.advanceTimersByTimeAsync(0)
    },
  }
}

// On the 27th, [3, 1] is the evening of 03-31, and on the 29th the same time has the indexes [1,
// 1]. [0, 1] is the evening of 03-28, which is gone by the 29th, so the choice falls back to [0,
// 0].
test.each([
  ['on the same day, the chosen time stays', 27, [3, 1], '03-31 (周一) 19:00-20:00', undefined],
  ['on another day, it stays if it is still on offer', 29, [3, 1], '03-31 (周一) 19:00-20:00', undefined],
  ['a time that is no longer on offer is replaced, with a message', 29, [0, 1], '03-30 (周日) 09:00-10:00', LOST],
])('%s', async (_, day, indexes, text, message) => {
  const { time, comeBackOn } = await openForm()
  time.indexes = indexes
  await comeBackOn(day)
  expect([time.text, vi.mocked(toast).mock.lastCall?.[0]]).toEqual([text, message])
  expect(getExperienceTimeList).toHaveBeenCalledTimes(day === 27 ? 1 : 2)
})

test('`refresh` replaces an outdated time after midnight, even if the request fails', async () => {
  const { time } = await openForm()
  vi.setSystemTime(new Date(2025, 2, 28, 8))
  vi.mocked(getExperienceTimeList).mockRejectedValue({ errMsg: 'request:fail' })
  expect(await time.refresh()).toBe(false)
  expect(time.text).toBe('03-29 (周六) 09:00-10:00')
  // The second request fails too, but by now the chosen time is 03-29, which the days computed
  // from the old slots contain.
  expect(await time.refresh()).toBe(true)
})

test('while no times are on offer, the time of the draft is kept', async () => {
  const wish = { classDate: '2025-03-30', timeSlotId: 2, startTime: '19:00', endTime: '20:00' }
  vi.mocked(getExperienceTimeList).mockRejectedValueOnce({ errMsg: 'request:fail' })
  const { time, comeBackOn } = await openForm(wish)
  expect([time.text, time.wish]).toEqual(['', wish])
  // Loads again although it is the same day, since no time is chosen yet.
  await comeBackOn(27)
  expect(time.text).toBe('03-30 (周日) 19:00-20:00')
  expect(toast).not.toHaveBeenCalled()
})
