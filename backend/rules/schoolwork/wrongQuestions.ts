import dayjs from 'dayjs'
import type { WrongQuestionRequest } from '@/api/papers'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { today } from '../ledger'
import { classesOf, pupilOf, type Pupil } from './pupils'
import { exercisesOf, Source, type Exercise, type Moment } from './exercises'

/** A question that the parent has added to a child's wrong-question book. */
type Mark = Moment & Pick<WrongQuestionRequest, 'studentId' | 'questionId' | 'importantLevel' | 'wrongReason'>

interface Marks {
  markedQuestions: Mark[]
}

declare module '../../state' {
  interface Parent extends Marks {}
}

addParentFields<Marks>(() => ({ markedQuestions: [] }))

export const marksOf = ({ id, parent }: Pupil) => parent.markedQuestions.filter(({ studentId }) => studentId === id)

const contains = ({ questions }: Exercise, questionId: number) => questions.some(({ id }) => id === questionId)

/** Adds a question to the wrong-question book of the parent's own child. Adding it again changes nothing. */
export function markQuestion(parent: Parent, { studentId, bookId, questionId, importantLevel, wrongReason }: WrongQuestionRequest) {
  const pupil = pupilOf(parent, studentId)
  if (pupil.parent !== parent) throw new Refusal('只能为自己的孩子添加错题')
  if (![1, 2, 3].includes(importantLevel) || !['1', '2', '3', '4'].includes(wrongReason)) throw new Refusal('请选择重要程度和错误原因')
  const exercises = classesOf(pupil).flatMap(({ classId, book }) => (book.bookId === bookId ? exercisesOf(pupil, classId) : []))
  if (!exercises.some((exercise) => contains(exercise, questionId))) throw new Refusal('没有找到这道题')
  if (marksOf(pupil).some((mark) => mark.questionId === questionId)) return
  parent.markedQuestions.push({ studentId: pupil.id, questionId, importantLevel, wrongReason, day: today(), hour: dayjs().hour() })
}

interface WrongQuestion extends Moment {
  questionId: number
  source: Source
  /** Answered right in a later retry. */
  isCleared: boolean
}

const byMoment = (one: Moment, other: Moment) => one.day.localeCompare(other.day) || one.hour - other.hour

/**
 * Returns the wrong-question book for the exercises of one class: the questions that were answered wrong, and those that the parent
 * has added. A question that is answered wrong again gets a new entry only if a right answer in a retry has cleared the earlier one.
 */
export function wrongQuestionsIn(pupil: Pupil, exercises: Exercise[]) {
  const answered = exercises.flatMap(({ source, day, hour, answers }) =>
    answers.map(({ question, isRight }) => ({ questionId: question.id, source, day, hour, isRight })),
  )
  const marked = marksOf(pupil).flatMap(({ questionId, day, hour }) => {
    const exercise = exercises.find((one) => contains(one, questionId))
    return exercise ? [{ questionId, source: exercise.source, day, hour, isRight: false }] : []
  })
  const book: WrongQuestion[] = []
  for (const { isRight, ...entry } of [...answered, ...marked].sort(byMoment)) {
    const uncleared = book.find(({ questionId, isCleared }) => questionId === entry.questionId && !isCleared)
    if (!uncleared && !isRight) book.push({ ...entry, isCleared: false })
    if (uncleared && isRight && entry.source === Source.Retry) uncleared.isCleared = true
  }
  return book
}
