import type { PaperQuestion, StudentAnswerItem } from '@/api/papers'
import { colorPictures, QUESTION_COLORS } from './colors'
import { injectQuestionNumber } from './questionNumber'

export type Layout = 'choice' | 'judgment' | 'fill-in' | 'composite'
/** The field of a question that contains the right answers. */
export type AnswerLabel = 'answer' | 'answers'

/** The differences between mathematics and English questions. */
export interface QuestionVariant {
  layoutOf(question: PaperQuestion): Layout | undefined
  /** Whether the analyses of the sub-questions are shown below that of the question. */
  hasSubAnalyses(question: PaperQuestion): boolean
  /** Returns HTML for the text that the student has typed into a blank. */
  renderStudentBlank(text: string): string
  /** Returns HTML for the right text of a blank. */
  renderRightBlank(text: string): string
  /** Renders the formulas in titles, options and analyses. */
  renderFormulas(html: string): string
}

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'
const BLANK_MARKERS = '①②③④⑤⑥⑦⑧⑨⑩'
const JUDGMENT_MARKS: Record<string, string> = { 0: '×', 1: '√' }
const UNKNOWN = '?'

/** The class adds a margin. Without it, "1." before a 5 would read as 1.5. */
const numberHtml = (number: string) => `<span class="number">${number}</span>`

const letterOf = (index: number) => (index < 0 ? UNKNOWN : (LETTERS[index] ?? index + 1))
const markOf = (value: unknown) => JUDGMENT_MARKS[String(value)] ?? UNKNOWN
const numberedBlankHtml = (index: number, text: unknown, render: (text: string) => string) =>
  numberHtml(`${BLANK_MARKERS[index] ?? index + 1}.`) + render(String(text ?? ''))

const joinHtml = <Item>(items: Item[] | undefined, write: (item: Item, index: number) => string) => (items ?? []).map(write).join('')

/** Wraps `html` in a `<div>`, because a `<p>` can't contain its paragraphs. */
const divHtml = (html: string, className?: string) => `<div${className ? ` class="${className}"` : ''}>${html}</div>`

/** Returns one answer, with a class that colours it if the server has graded it. */
function answerItem(html: string | number, grade?: StudentAnswerItem['isTrue']) {
  const gradeClass = /^[01]$/.test(String(grade)) ? ` answer-item-${grade}` : ''
  return `<span class="answer-item${gradeClass}">${html}</span>`
}

/** Returns the options of a choice question, or the sub-questions of a composite with their own options. */
function optionsHtml(question: PaperQuestion, variant: QuestionVariant): string {
  const layout = variant.layoutOf(question)
  if (layout === 'choice') {
    const options = joinHtml(question.answer, ({ answer }, index) =>
      divHtml(
        injectQuestionNumber(answer, numberHtml(`<span class="quetion-option-item-label">${letterOf(index)}</span>.`), ''),
        'quetion-option-item',
      ),
    )
    return divHtml(options, 'quetion-option')
  }
  if (layout !== 'composite') return ''
  return joinHtml(
    question.sonQuestionList,
    (subQuestion, index) =>
      divHtml(injectQuestionNumber(subQuestion.title, numberHtml(`(${index + 1})`), '')) + optionsHtml(subQuestion, variant),
  )
}

function studentAnswerHtml(question: PaperQuestion, variant: QuestionVariant, label: AnswerLabel): string {
  const items = question.studentAnswer ?? []
  switch (variant.layoutOf(question)) {
    case 'choice':
      // The server may send the id of a chosen option as text.
      return joinHtml(items, ({ answerId, isTrue }) =>
        answerItem(letterOf((question[label] ?? []).findIndex((option) => String(option.answerId) === String(answerId))), isTrue),
      )
    case 'judgment':
      return joinHtml(items.slice(0, 1), ({ answer, isTrue }) => answerItem(markOf(answer), isTrue))
    case 'fill-in':
      return joinHtml(items, ({ answer, isTrue }, index) =>
        answerItem(numberedBlankHtml(index, answer, variant.renderStudentBlank), isTrue),
      )
    case 'composite':
      return joinHtml(question.sonQuestionList, (subQuestion, index) =>
        subQuestion.studentAnswer?.length
          ? `（${index + 1}）${studentAnswerHtml(subQuestion, variant, label)}`
          : answerItem(`（${index + 1}）未作答`, 0),
      )
    default:
      return ''
  }
}

function rightAnswerHtml(question: PaperQuestion, variant: QuestionVariant, label: AnswerLabel): string {
  const entries = question[label] ?? []
  switch (variant.layoutOf(question)) {
    case 'choice':
      return joinHtml(entries, ({ isTrue }, index) => (Number(isTrue) === 1 ? answerItem(letterOf(index)) : ''))
    case 'judgment':
      return joinHtml(entries.slice(0, 1), ({ isTrue }) => answerItem(markOf(isTrue)))
    case 'fill-in':
      return joinHtml(entries, ({ answer }, index) => answerItem(numberedBlankHtml(index, answer, variant.renderRightBlank)))
    case 'composite':
      return joinHtml(question.sonQuestionList, (subQuestion, index) => `（${index + 1}）${rightAnswerHtml(subQuestion, variant, label)}`)
    default:
      return ''
  }
}

function analysisHtml(question: PaperQuestion, variant: QuestionVariant) {
  if (!variant.layoutOf(question)) return ''
  const subQuestions = variant.hasSubAnalyses(question) ? question.sonQuestionList : []
  return (question.parse ?? '') + joinHtml(subQuestions, ({ parse }) => (parse ? divHtml(parse) : ''))
}

/** Whether the student has answered something wrong. A sub-question without an answer, though shown in red, doesn't count. */
function hasWrongAnswer(question: PaperQuestion, variant: QuestionVariant): boolean {
  const layout = variant.layoutOf(question)
  if (layout === 'composite') return !!question.sonQuestionList?.some((subQuestion) => hasWrongAnswer(subQuestion, variant))
  return !!layout && !!question.studentAnswer?.some(({ isTrue }) => !Number(isTrue))
}

/** Returns all HTML that is shown of a question. It is empty if the question has no title. */
export function setMathDom(given: PaperQuestion, number: number, variant: QuestionVariant, label: AnswerLabel) {
  const question = given.title ? given : { questionId: given.questionId }
  const isTrue = !hasWrongAnswer(question, variant)
  return {
    isTrue,
    renderedTitle: question.title ? variant.renderFormulas(injectQuestionNumber(question.title, numberHtml(`${number}.`), '')) : '',
    renderedChildrenQuestion: variant.renderFormulas(optionsHtml(question, variant)),
    renderedParse: variant.renderFormulas(analysisHtml(question, variant).replace('【解析】', '')),
    renderedTrueAnswer: colorPictures(rightAnswerHtml(question, variant, label), QUESTION_COLORS.right),
    renderedStudentAnswer: colorPictures(
      studentAnswerHtml(question, variant, label),
      isTrue ? QUESTION_COLORS.right : QUESTION_COLORS.wrong,
    ),
  }
}
