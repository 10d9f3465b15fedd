/*
 * Checks when demo data takes the place of the server's answer. The requests and the check of the
 * phone number are mocked, but the demo data is real, so the expected lengths depend on its
 * content.
 */
import { expect, test, vi } from 'vitest'
import { requestStudentClassHour, requestStudentScheduleInfo } from '@/api/schedule'
import { isMyCourseMockPhone } from '@/shared/account/featurePhones'
import { getStudentClassHour, getStudentScheduleInfo } from './schedule'

vi.mock('@/api/schedule')
vi.mock('@/shared/account/featurePhones')

const finishedOf = (studentId: number) => getStudentScheduleInfo({ statusList: [1, 2], studentId, pageNum: 1, pageSize: 10 })

function mockServerDown({ isDemoPhone }: { isDemoPhone: boolean }) {
  vi.mocked(isMyCourseMockPhone).mockReturnValue(isDemoPhone)
  // The reset also clears the recorded calls, so a test sees only its own.
  for (const request of [requestStudentScheduleInfo, requestStudentClassHour]) vi.mocked(request).mockReset().mockRejectedValue('down')
}

test('if the server is down, the demo phone gets demo data, but not for a real student', async () => {
  mockServerDown({ isDemoPhone: true })
  expect((await finishedOf(900001)).list).toHaveLength(3)
  expect(requestStudentScheduleInfo).not.toHaveBeenCalled()
  // Student 7 isn't a demo student, so the request is sent and fails. The demo data has no lessons
  // for this id.
  expect((await finishedOf(7)).list).toEqual([])
  expect(await getStudentClassHour()).toHaveLength(2)
})

test('if the server is down, other phones get the failure', async () => {
  mockServerDown({ isDemoPhone: false })
  await expect(finishedOf(900001)).rejects.toBe('down')
  await expect(getStudentClassHour()).rejects.toBe('down')
})
