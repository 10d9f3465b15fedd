import type { AllPapersQuery, WrongQuestionRequest } from '@/api/papers'
import { Group, paged } from '../group'
import { reportOn } from '../rules/schoolwork/paperReport'
import {
  assignmentWithId,
  englishPaper,
  headOf,
  paperAlone,
  papersOfLesson,
  papersOfStudent,
  withAnswers,
} from '../rules/schoolwork/papers'
import { markQuestion } from '../rules/schoolwork/wrongQuestions'

/** The training papers of lessons. */
export const papers = new Group('/parent/schedule')

papers.get('/schedulePaper/:id', ({ parent, id }) => papersOfLesson(parent, id))

papers.post<AllPapersQuery>('/getAllSchedule', ({ parent, body }) =>
  paged(papersOfStudent(parent, body.studentId, body.isEnglish === 1), body),
)

papers.get('/homeworkStudentParams/:id', ({ parent, id }) => headOf(assignmentWithId(parent, id).paper))

papers.get('/questionAnswer/:id', ({ parent, id }) => withAnswers(assignmentWithId(parent, id).paper))

papers.get('/newHomeworkStudent/:id', ({ parent, id }) => reportOn(assignmentWithId(parent, id)))

papers.get('/paperInfo/:id', ({ parent, id, query }) => paperAlone(parent, id, query.studentId))

papers.get('/englishPaperInfo/:id/:studentId', ({ parent, id, context }) => englishPaper(parent, id, context.req.param('studentId')))

papers.once<WrongQuestionRequest>('/addWrongQuestion', ({ parent, body }) => markQuestion(parent, body))
