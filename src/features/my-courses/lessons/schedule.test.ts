import { expect, test, vi } from 'vitest'
import { requestStudentClassHour, requestStudentScheduleInfo } from '@/api/schedule'
import { isMyCourseMockPhone } from '@/shared/account/featurePhones'
import { getStudentClassHour, getStudentScheduleInfo } from './schedule'

vi.mock('@/api/schedule')
vi.mock('@/shared/account/featurePhones')

const finishedOf = (studentId: number) => getStudentScheduleInfo({ statusList: [1, 2], studentId, pageNum: 1, pageSize: 10 })

function serverIsDown({ presenting }: { presenting: boolean }) {
  vi.mocked(isMyCourseMockPhone).mockReturnValue(presenting)
  for (const request of [requestStudentScheduleInfo, requestStudentClassHour]) vi.mocked(request).mockReset().mockRejectedValue('down')
}

test('the presenter gets demo data, though never as the lessons of a real student', async () => {
  serverIsDown({ presenting: true })
  expect((await finishedOf(900001)).list).toHaveLength(3)
  expect(requestStudentScheduleInfo).not.toHaveBeenCalled()
  expect((await finishedOf(7)).list).toEqual([])
  expect(await getStudentClassHour()).toHaveLength(2)
})

test('everybody else gets the failure', async () => {
  serverIsDown({ presenting: false })
  await expect(finishedOf(900001)).rejects.toBe('down')
  await expect(getStudentClassHour()).rejects.toBe('down')
})
