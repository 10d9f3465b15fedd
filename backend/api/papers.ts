/*
 * Gives parents the papers of their children: lists by lesson or student, a paper's head, its
 * questions with or without answers, and the report on it. The requests for a finished paper look
 * it up by its assignment and then shape the result differently. A question can also be marked,
 * which the rules for wrong questions handle.
 */
import type { AllPapersQuery, WrongQuestionRequest } from '@/api/papers'
import { EndpointGroup, paged } from '../endpointGroup'
import { paperReportOf } from '../rules/schoolwork/paperReport'
import {
  answeredEnglishPaper,
  finishedPaperByAssignment,
  paperHeadOf,
  papersOfLesson,
  papersOfStudent,
  paperWithoutAnswers,
  toAnsweredPaper,
} from '../rules/schoolwork/papers'
import { markQuestion } from '../rules/schoolwork/wrongQuestions'

/** The papers with exercises that belong to a lesson. */
export const papers = new EndpointGroup('/parent/schedule')

papers.get('/schedulePaper/:id', ({ parent, id }) => papersOfLesson(parent, id))

// Only the number 1 selects the English papers. If the field is missing, or is the text "1", the
// comparison gives false.
papers.post<AllPapersQuery>('/getAllSchedule', ({ parent, body }) =>
  paged(papersOfStudent(parent, body.studentId, body.isEnglish === 1), body),
)

// The lookup returns more than the paper itself. This request and the next use only its `paper`,
// while the report needs the whole result.
papers.get('/homeworkStudentParams/:id', ({ parent, id }) => paperHeadOf(finishedPaperByAssignment(parent, id).paper))

papers.get('/questionAnswer/:id', ({ parent, id }) => toAnsweredPaper(finishedPaperByAssignment(parent, id).paper))

papers.get('/newHomeworkStudent/:id', ({ parent, id }) => paperReportOf(finishedPaperByAssignment(parent, id)))

// This id goes to the rule as it is, together with the student's, and not through the lookup of
// finished papers used above.
papers.get('/paperInfo/:id', ({ parent, id, query }) => paperWithoutAnswers(parent, id, query.studentId))

// The handler is given only `id` by name, so the second part of the path is read from the
// request's context.
papers.get('/englishPaperInfo/:id/:studentId', ({ parent, id, context }) =>
  answeredEnglishPaper(parent, id, context.req.param('studentId')),
)

papers.postOnce<WrongQuestionRequest>('/addWrongQuestion', ({ parent, body }) => markQuestion(parent, body))
