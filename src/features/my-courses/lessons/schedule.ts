import { requestStudentClassHour, requestStudentScheduleInfo, type ScheduleQuery } from '@/api/schedule'
import { getMockClassHourList, getMockScheduleInfo, isMockStudentId } from '@/shared/account/demoCourses'
import { isMyCourseMockPhone } from '@/shared/account/featurePhones'

/* Whoever presents the app is never left before an empty page: the demo data stands in for what the server lacks. */

export async function getStudentScheduleInfo(query: ScheduleQuery) {
  if (!isMyCourseMockPhone()) return requestStudentScheduleInfo(query)
  const page = isMockStudentId(query.studentId) ? undefined : await requestStudentScheduleInfo(query).catch(() => undefined)
  return page?.list?.length ? page : getMockScheduleInfo(query)
}

export async function getStudentClassHour() {
  if (!isMyCourseMockPhone()) return (await requestStudentClassHour()) ?? []
  const rows = await requestStudentClassHour().catch(() => undefined)
  return rows?.length ? rows : getMockClassHourList()
}
