import type { AnswerOption, PaperQuestion, PaperQuestionGroup, StudentAnswerItem } from '@/api/papers'
import type { Question } from '../../content/schoolwork'
import type { Layout } from '../../content/schoolwork/questions'
import { chance } from './chance'
import type { Work } from './work'

/* Questions and answers in the form in which the app gets them. */

/** In the order of a paper's groups. English has codes of its own, for groups and for questions. */
const CODES: Record<Layout, { typeId: number; englishTypeId: number; answerType: number }> = {
  choice: { typeId: 1, englishTypeId: 1, answerType: 1 },
  choices: { typeId: 2, englishTypeId: 1, answerType: 2 },
  judgment: { typeId: 3, englishTypeId: 1, answerType: 4 },
  blanks: { typeId: 4, englishTypeId: 7, answerType: 3 },
  composite: { typeId: 5, englishTypeId: 2, answerType: 1 },
}

export const isEnglish = ({ lesson }: Work) => lesson.class.book.clientType !== 0

const paragraph = (html: string) => html && `<p>${html}</p>`

function optionsOf({ id, layout, right, wrong }: Question): AnswerOption[] {
  if (layout === 'judgment') return [{ answerId: id * 10, isTrue: Number(right[0]) }]
  if (layout === 'blanks') return right.map((answer, index) => ({ answerId: id * 10 + index, answer, isTrue: 1 }))
  return [...right, ...wrong]
    .sort((one, other) => chance(id, one) - chance(id, other))
    .map((text, index) => ({ answerId: id * 10 + index, answer: paragraph(text), isTrue: Number(right.includes(text)) }))
}

function givenAnswer(question: Question, isRight: boolean): StudentAnswerItem[] {
  const { layout, right, wrong } = question
  const isTrue = Number(isRight)
  if (layout === 'judgment') return [{ answer: Number(isRight ? right : wrong), isTrue }]
  if (layout === 'blanks') return (isRight ? right : wrong).map((answer) => ({ answer, isTrue }))
  const options = optionsOf(question)
  const rightOptions = options.filter((option) => option.isTrue)
  const chosen = isRight ? rightOptions : [...rightOptions.slice(1), ...options.filter((option) => !option.isTrue).slice(0, 1)]
  return chosen.map((option) => ({ answerId: option.answerId, isTrue: option.isTrue }))
}

function printed(question: Question): PaperQuestion {
  const { typeId, answerType } = CODES[question.layout]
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
    sonQuestionList: question.parts?.map(printed) ?? [],
  }
}

/** A child who fails a question of several parts slips in the last but one, and gives up on the last. */
function answered(question: Question, isRight: boolean): PaperQuestion {
  const { parts } = question
  if (!parts) return { ...printed(question), studentAnswer: givenAnswer(question, isRight) }
  const sonQuestionList = parts.map((part, index) => {
    if (isRight || index < parts.length - 2) return answered(part, true)
    return index === parts.length - 1 ? { ...printed(part), studentAnswer: [] } : answered(part, false)
  })
  return { ...printed(question), sonQuestionList }
}

function grouped(paper: Work, write: (question: Question, index: number) => PaperQuestion): PaperQuestionGroup[] {
  const written = paper.questions.map(write)
  return Object.entries(CODES)
    .map(([layout, codes]) => ({
      typeId: isEnglish(paper) ? codes.englishTypeId : codes.typeId,
      list: written.filter((_, index) => paper.questions[index]!.layout === layout),
    }))
    .filter(({ list }) => list.length)
}

/** Of a paper that is done. */
export const answerSheetOf = (paper: Work) => grouped(paper, (question, index) => answered(question, paper.answers[index]!.isRight))

export const questionSheetOf = (paper: Work, markedIds: number[]) =>
  grouped(paper, (question) => ({ ...printed(question), isError: markedIds.includes(question.id) }))
