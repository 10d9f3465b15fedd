import type { AnswerOption, PaperQuestion, PaperQuestionGroup, StudentAnswerItem } from '@/api/papers'
import type { Question } from '../../content/schoolwork'
import type { Layout } from '../../content/schoolwork/questions'
import { seededRandom } from './seededRandom'
import type { Exercise } from './exercises'

/* Converts questions and answers to the records that the app expects. */

/**
 * The numbers that stand for each layout, in the order in which a paper shows them.
 *
 * - `typeId`: the layout of a question, and of a group of questions.
 * - `englishTypeId`: the `typeId` of a group on an English paper.
 * - `answerType`: the layout of a question on an English paper, where the app ignores its `typeId`.
 */
const LAYOUT_CODES: Record<Layout, { typeId: number; englishTypeId: number; answerType: number }> = {
  choice: { typeId: 1, englishTypeId: 1, answerType: 1 },
  choices: { typeId: 2, englishTypeId: 1, answerType: 2 },
  judgment: { typeId: 3, englishTypeId: 1, answerType: 4 },
  blanks: { typeId: 4, englishTypeId: 7, answerType: 3 },
  composite: { typeId: 5, englishTypeId: 2, answerType: 1 },
}

export const isEnglish = ({ lesson }: Exercise) => lesson.class.book.clientType !== 0

const paragraph = (html: string) => html && `<p>${html}</p>`

function optionsOf({ id, layout, right, wrong }: Question): AnswerOption[] {
  if (layout === 'judgment') return [{ answerId: id * 10, isTrue: Number(right[0]) }]
  if (layout === 'blanks') return right.map((answer, index) => ({ answerId: id * 10 + index, answer, isTrue: 1 }))
  return [...right, ...wrong]
    .sort((one, other) => seededRandom(id, one) - seededRandom(id, other))
    .map((text, index) => ({ answerId: id * 10 + index, answer: paragraph(text), isTrue: Number(right.includes(text)) }))
}

function studentAnswerTo(question: Question, isRight: boolean): StudentAnswerItem[] {
  const { layout, right, wrong } = question
  const isTrue = Number(isRight)
  if (layout === 'judgment') return [{ answer: Number(isRight ? right : wrong), isTrue }]
  if (layout === 'blanks') return (isRight ? right : wrong).map((answer) => ({ answer, isTrue }))
  const options = optionsOf(question)
  const rightOptions = options.filter((option) => option.isTrue)
  const chosen = isRight ? rightOptions : [...rightOptions.slice(1), ...options.filter((option) => !option.isTrue).slice(0, 1)]
  return chosen.map((option) => ({ answerId: option.answerId, isTrue: option.isTrue }))
}

function toPaperQuestion(question: Question): PaperQuestion {
  const { typeId, answerType } = LAYOUT_CODES[question.layout]
  const options = optionsOf(question)
  return {
    questionId: question.id,
    typeId,
    answerType,
    title: paragraph(question.title),
    knowledgeName: question.point.name,
    parse: paragraph(question.analysis),
    answer: options,
    answers: options,
    sonQuestionList: question.parts?.map(toPaperQuestion) ?? [],
  }
}

/**
 * Returns a question with the child's answer. If a question of several parts counts as wrong, the last part but one has a wrong answer
 * and the last one has none.
 */
function toAnsweredQuestion(question: Question, isRight: boolean): PaperQuestion {
  const { parts } = question
  if (!parts) return { ...toPaperQuestion(question), studentAnswer: studentAnswerTo(question, isRight) }
  const sonQuestionList = parts.map((part, index) => {
    if (isRight || index < parts.length - 2) return toAnsweredQuestion(part, true)
    return index === parts.length - 1 ? { ...toPaperQuestion(part), studentAnswer: [] } : toAnsweredQuestion(part, false)
  })
  return { ...toPaperQuestion(question), sonQuestionList }
}

function groupByLayout(paper: Exercise, toQuestion: (question: Question, index: number) => PaperQuestion): PaperQuestionGroup[] {
  const converted = paper.questions.map(toQuestion)
  return Object.entries(LAYOUT_CODES)
    .map(([layout, codes]) => ({
      typeId: isEnglish(paper) ? codes.englishTypeId : codes.typeId,
      list: converted.filter((_, index) => paper.questions[index]!.layout === layout),
    }))
    .filter(({ list }) => list.length)
}

/** Returns the questions of a finished paper with the child's answers. */
export const answerSheetOf = (paper: Exercise) =>
  groupByLayout(paper, (question, index) => toAnsweredQuestion(question, paper.answers[index]!.isRight))

/** Returns the questions of a paper without answers. `markedIds` are those in the child's wrong-question book. */
export const questionSheetOf = (paper: Exercise, markedIds: number[]) =>
  groupByLayout(paper, (question) => ({ ...toPaperQuestion(question), isError: markedIds.includes(question.id) }))
