/*
 * Lists a child's papers and looks up single ones, with or without answers. Papers are the titled
 * exercises from `exercisesOf`, worked out anew for each request. Each request first goes through
 * `pupilOf` or `pupilAndLesson`, which refuse children that the viewer may not see. `findPaper`
 * then resolves a paper's id, and `checkDone` stands before each function that hands out the
 * child's answers.
 */
import type { TrainingPaper, TrainingPaperEntry } from '@/api/papers'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { byTime } from '../lessons/timetable'
import { classesOf, pupilAndLesson, pupilOf, type Pupil } from './pupils'
import { answerSheetOf, isEnglish, questionSheetOf } from './sheets'
import { exercisesOf, type Exercise } from './exercises'
import { marksOf } from './wrongQuestions'

/** A paper and its assignment to a child have different ids, so that a request with the wrong one of them fails. */
const ASSIGNMENT_ID_OFFSET = 50

const papersOf = (pupil: Pupil, classId: number) => exercisesOf(pupil, classId).filter(({ title }) => title)

/**
 * A paper's id is its lesson's id times 100 plus its place in the plan. The classwork of lesson
 * 7003 has place 2, so its id is 700302 and its assignment's id 700352.
 */
const entryOf = (paper: Exercise): TrainingPaperEntry => ({
  id: paper.id,
  homeworkStudentId: paper.id + ASSIGNMENT_ID_OFFSET,
  title: paper.title!,
  teacherName: paper.lesson.class.teacherName,
  scheduleStartTime: paper.lesson.start,
  scheduleEndTime: paper.lesson.end,
  isFinish: Number(paper.isDone),
  isEnglish: isEnglish(paper),
})

export function papersOfLesson(viewer: Parent, lessonId: unknown) {
  const { pupil, lesson } = pupilAndLesson(viewer, lessonId)
  // Lessons are compared as objects. This works because the exercises are made from the same
  // `pupil.lessons` in which `lesson` was found.
  return papersOf(pupil, lesson.class.classId)
    .filter((paper) => paper.lesson === lesson)
    .map(entryOf)
}

/** Returns the papers of all classes. Those of the latest lesson come first. */
export function papersOfStudent(viewer: Parent, studentId: unknown, inEnglish: boolean) {
  const pupil = pupilOf(viewer, studentId)
  // The sort is stable, so papers of the same lesson stay in the order in which they are done.
  return classesOf(pupil)
    .flatMap(({ classId }) => papersOf(pupil, classId))
    .filter((paper) => isEnglish(paper) === inEnglish)
    .sort((one, other) => byTime(other.lesson, one.lesson))
    .map(entryOf)
}

/**
 * Dividing by 100 gives the lesson's id for an assignment's id too, so a mixed-up id is only
 * noticed when no exercise matches it. An id that is not a number finds no order and is refused.
 */
function findPaper(viewer: Parent, paperId: number, studentId?: unknown) {
  const { pupil, lesson } = pupilAndLesson(viewer, Math.floor(paperId / 100))
  const exercises = exercisesOf(pupil, lesson.class.classId)
  const paper = exercises.find(({ id, title }) => title && id === paperId)
  if (!paper || (studentId !== undefined && Number(studentId) !== pupil.id)) throw new Refusal('没有找到这份试卷')
  // Includes exercises without a title, such as quizzes, because their answers count towards
  // mastery too.
  return { pupil, paper, earlierExercises: exercises.slice(0, exercises.indexOf(paper)) }
}

/**
 * Hands the found paper through, so that it can wrap a call of `findPaper`.
 */
function checkDone(found: ReturnType<typeof findPaper>) {
  if (!found.paper.isDone) throw new Refusal('这份试卷还没有完成')
  return found
}

export const finishedPaperByAssignment = (viewer: Parent, id: unknown) => checkDone(findPaper(viewer, Number(id) - ASSIGNMENT_ID_OFFSET))

export const paperHeadOf = ({ title, lesson }: Exercise) => ({ title, bookId: lesson.class.book.bookId })

export const toAnsweredPaper = (paper: Exercise): TrainingPaper => ({ ...paperHeadOf(paper), questionList: answerSheetOf(paper) })

export const answeredEnglishPaper = (viewer: Parent, paperId: unknown, studentId: unknown) =>
  toAnsweredPaper(checkDone(findPaper(viewer, Number(paperId), studentId)).paper)

/**
 * Doesn't require the paper to be done, so the questions can be opened before there are answers.
 */
export function paperWithoutAnswers(viewer: Parent, paperId: unknown, studentId: unknown): TrainingPaper {
  const { pupil, paper } = findPaper(viewer, Number(paperId), studentId)
  const markedIds = marksOf(pupil).map(({ questionId }) => questionId)
  return { ...paperHeadOf(paper), questionTypes: questionSheetOf(paper, markedIds) }
}
