import { httpGet, httpPost } from '@/http/http'
import type { Paged, PageQuery } from './records'
import type { ScheduleLesson, StudentClassHour } from './student'

/* Lessons with a teacher, and the class hours that pay for them. */

export interface ScheduleQuery extends PageQuery {
  statusList: number[]
  studentId: number
}

export const requestStudentScheduleInfo = ({ statusList, studentId, pageNum, pageSize }: ScheduleQuery) =>
  httpPost<Paged<ScheduleLesson>>('/parent/schedule/getStudentScheduleInfo', { statusList, studentId, pageNum, pageSize })

/** Returns one row for each of the parent's students. */
export const requestStudentClassHour = () => httpGet<StudentClassHour[]>('/parent/schedule/getStudentClassHour')
