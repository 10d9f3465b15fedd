/*
 * Finds the query parameters for the training pages. Each visit first goes through `selectChild`,
 * which stores the child in the app and returns the start of a query, then asks the server for
 * that child's lessons or papers and takes an id from the reply.
 */
import type { TrainingPaperEntry } from '../../src/api/papers'
import type { Paged } from '../../src/api/records'
import type { FormalStudent, ScheduleLesson } from '../../src/api/student'
import type { Visitor, Visits } from '../visit'

/** Selects the first child, as the page "我的课程" does. Returns the query for their papers. */
async function selectChild({ app, ask }: Visitor) {
  const [student] = await ask<FormalStudent[]>('/parent/getStudentByParentId?type=1')
  await app.store({ MY_COURSE_SELECTED_STUDENT: student })
  // One large page takes the place of paging: the searches below see up to 999 entries.
  return { studentId: student!.id, pageNum: 1, pageSize: 999 }
}

async function finishedPaper(visitor: Visitor, isEnglish: 0 | 1) {
  const query = { ...(await selectChild(visitor)), isEnglish }
  const { list } = await visitor.ask<Paged<TrainingPaperEntry>>('/parent/schedule/getAllSchedule', query)
  // Takes the first finished paper. If the child has none, reading its id throws in the visit.
  return list.find(({ isFinish }) => isFinish)!
}

export const visits: Visits = {
  'pkg-intensive-training/index': async (visitor) => {
    const query = { ...(await selectChild(visitor)), statusList: [1, 2] }
    const { list } = await visitor.ask<Paged<ScheduleLesson>>('/parent/schedule/getStudentScheduleInfo', query)
    return { courseId: list[0]!.id }
  },
  'pkg-intensive-training/paper-detail': async (visitor) => ({
    homeworkStudentId: (await finishedPaper(visitor, 0)).homeworkStudentId!,
    type: 1,
  }),
  'pkg-intensive-training/paper-report': async (visitor) => ({ homeworkStudentId: (await finishedPaper(visitor, 0)).homeworkStudentId! }),
  'pkg-intensive-training/paper-english-detail': async (visitor) => ({ homeworkStudentId: (await finishedPaper(visitor, 1)).id, type: 1 }),
}
