import dayjs from 'dayjs'
import type { WrongQuestionRequest } from '@/api/papers'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { today } from '../ledger'
import { classesOf, pupilOf, type Pupil } from './pupils'
import { Source, workOf, type Moment, type Work } from './work'

/** A question that the parent has put into a child's wrong-question book. */
type Mark = Moment & Pick<WrongQuestionRequest, 'studentId' | 'questionId' | 'importantLevel' | 'wrongReason'>

interface Marks {
  markedQuestions: Mark[]
}

declare module '../../state' {
  interface Parent extends Marks {}
}

addParentFields<Marks>(() => ({ markedQuestions: [] }))

export const marksOf = ({ id, parent }: Pupil) => parent.markedQuestions.filter(({ studentId }) => studentId === id)

const holds = ({ questions }: Work, questionId: number) => questions.some(({ id }) => id === questionId)

/** A team member's child may be looked at, but not written for. A second mark changes nothing. */
export function markQuestion(parent: Parent, { studentId, bookId, questionId, importantLevel, wrongReason }: WrongQuestionRequest) {
  const pupil = pupilOf(parent, studentId)
  if (pupil.parent !== parent) throw new Refusal('只能为自己的孩子添加错题')
  if (![1, 2, 3].includes(importantLevel) || !['1', '2', '3', '4'].includes(wrongReason)) throw new Refusal('请选择重要程度和错误原因')
  const work = classesOf(pupil).flatMap(({ classId, book }) => (book.bookId === bookId ? workOf(pupil, classId) : []))
  if (!work.some((set) => holds(set, questionId))) throw new Refusal('没有找到这道题')
  if (marksOf(pupil).some((mark) => mark.questionId === questionId)) return
  parent.markedQuestions.push({ studentId: pupil.id, questionId, importantLevel, wrongReason, day: today(), hour: dayjs().hour() })
}

interface WrongQuestion extends Moment {
  questionId: number
  source: Source
  /** Another try got it right. */
  isCleared: boolean
}

const byMoment = (one: Moment, other: Moment) => one.day.localeCompare(other.day) || one.hour - other.hour

/** What went wrong in the work of one class, and what the parent has marked in it. A question waits in the book only once. */
export function wrongQuestionsIn(pupil: Pupil, work: Work[]) {
  const answered = work.flatMap(({ source, day, hour, answers }) =>
    answers.map(({ question, isRight }) => ({ questionId: question.id, source, day, hour, isRight })),
  )
  const marked = marksOf(pupil).flatMap(({ questionId, day, hour }) => {
    const set = work.find((one) => holds(one, questionId))
    return set ? [{ questionId, source: set.source, day, hour, isRight: false }] : []
  })
  const book: WrongQuestion[] = []
  for (const { isRight, ...entry } of [...answered, ...marked].sort(byMoment)) {
    const waiting = book.find(({ questionId, isCleared }) => questionId === entry.questionId && !isCleared)
    if (!waiting && !isRight) book.push({ ...entry, isCleared: false })
    if (waiting && isRight && entry.source === Source.Retry) waiting.isCleared = true
  }
  return book
}
