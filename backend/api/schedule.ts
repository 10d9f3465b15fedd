/*
 * Lists a child's lessons by status and gives the class hours for a parent.
 */
import type { ScheduleQuery } from '@/api/schedule'
import { EndpointGroup, paged } from '../endpointGroup'
import { classHoursOf } from '../rules/lessons/hours'
import { lessonsWithStatus, toScheduleLesson } from '../rules/lessons/lessons'

/** The children's online lessons with a teacher. */
export const schedule = new EndpointGroup('/parent/schedule')

schedule.post<ScheduleQuery>('/getStudentScheduleInfo', ({ parent, body, context }) => {
  // Paging comes first, so only the lessons of one page are converted; each gets the origin under
  // which the client reached the server.
  const page = paged(lessonsWithStatus(parent, body.studentId, body.statusList), body)
  return { ...page, list: page.list.map((lesson) => toScheduleLesson(lesson, new URL(context.req.url).origin)) }
})

schedule.get('/getStudentClassHour', ({ parent }) => classHoursOf(parent))
