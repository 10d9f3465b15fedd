import type { TrainingPaper, TrainingPaperEntry } from '@/api/papers'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { byTime } from '../lessons/timetable'
import { classesOf, pupilAndLesson, pupilOf, type Pupil } from './pupils'
import { answerSheetOf, isEnglish, questionSheetOf } from './sheets'
import { workOf, type Work } from './work'
import { marksOf } from './wrongQuestions'

/** An assignment's id lies this far above its paper's, so that neither passes for the other. */
const ASSIGNMENT = 50

const papersOf = (pupil: Pupil, classId: number) => workOf(pupil, classId).filter(({ title }) => title)

const entryOf = (paper: Work): TrainingPaperEntry => ({
  id: paper.id,
  homeworkStudentId: paper.id + ASSIGNMENT,
  title: paper.title!,
  teacherName: paper.lesson.class.teacherName,
  scheduleStartTime: paper.lesson.start,
  scheduleEndTime: paper.lesson.end,
  isFinish: Number(paper.isDone),
  isEnglish: isEnglish(paper),
})

export function papersOfLesson(viewer: Parent, lessonId: unknown) {
  const { pupil, lesson } = pupilAndLesson(viewer, lessonId)
  return papersOf(pupil, lesson.class.classId)
    .filter((paper) => paper.lesson === lesson)
    .map(entryOf)
}

/** Those of the latest lesson first. */
export function papersOfStudent(viewer: Parent, studentId: unknown, inEnglish: boolean) {
  const pupil = pupilOf(viewer, studentId)
  return classesOf(pupil)
    .flatMap(({ classId }) => papersOf(pupil, classId))
    .filter((paper) => isEnglish(paper) === inEnglish)
    .sort((one, other) => byTime(other.lesson, one.lesson))
    .map(entryOf)
}

function find(viewer: Parent, paperId: number, studentId?: unknown) {
  const { pupil, lesson } = pupilAndLesson(viewer, Math.floor(paperId / 100))
  const work = workOf(pupil, lesson.class.classId)
  const paper = work.find(({ id, title }) => title && id === paperId)
  if (!paper || (studentId !== undefined && Number(studentId) !== pupil.id)) throw new Refusal('没有找到这份试卷')
  return { pupil, paper, workBefore: work.slice(0, work.indexOf(paper)) }
}

function handedIn(found: ReturnType<typeof find>) {
  if (!found.paper.isDone) throw new Refusal('这份试卷还没有完成')
  return found
}

export const assignmentWithId = (viewer: Parent, id: unknown) => handedIn(find(viewer, Number(id) - ASSIGNMENT))

export const headOf = ({ title, lesson }: Work) => ({ title, bookId: lesson.class.book.bookId })

export const withAnswers = (paper: Work): TrainingPaper => ({ ...headOf(paper), questionList: answerSheetOf(paper) })

export const englishPaper = (viewer: Parent, paperId: unknown, studentId: unknown) =>
  withAnswers(handedIn(find(viewer, Number(paperId), studentId)).paper)

export function paperAlone(viewer: Parent, paperId: unknown, studentId: unknown): TrainingPaper {
  const { pupil, paper } = find(viewer, Number(paperId), studentId)
  const markedIds = marksOf(pupil).map(({ questionId }) => questionId)
  return { ...headOf(paper), questionTypes: questionSheetOf(paper, markedIds) }
}
