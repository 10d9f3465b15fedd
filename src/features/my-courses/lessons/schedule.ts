import { requestStudentClassHour, requestStudentScheduleInfo, type ScheduleQuery } from '@/api/schedule'
import { getMockClassHourList, getMockScheduleInfo, isMockStudentId } from '@/shared/account/demoCourses'
import { isMyCourseMockPhone } from '@/shared/account/featurePhones'

/*
 * Lessons and class hours from the server. If it has none, or fails, the parent with the demo phone number gets demo data: they present
 * the app to others, and need pages with content.
 */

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
