import type { ScheduleQuery } from '@/api/schedule'
import { Group, paged } from '../group'
import { classHoursOf } from '../rules/lessons/hours'
import { lessonsWithStatus, scheduled } from '../rules/lessons/lessons'

/** The children's lessons with a teacher. */
export const schedule = new Group('/parent/schedule')

schedule.post<ScheduleQuery>('/getStudentScheduleInfo', ({ parent, body, context }) => {
  const page = paged(lessonsWithStatus(parent, body.studentId, body.statusList), body)
  return { ...page, list: page.list.map((lesson) => scheduled(lesson, new URL(context.req.url).origin)) }
})

schedule.get('/getStudentClassHour', ({ parent }) => classHoursOf(parent))
