import type { PaperQuestion, StudentAnswerItem } from '@/api/papers'
import { INK, inkPictures } from './ink'
import { injectQuestionNumber } from './questionNumber'

export type Layout = 'choice' | 'judgment' | 'fill-in' | 'composite'
/** The list of a question that holds its right answer. */
export type AnswerLabel = 'answer' | 'answers'

/** What mathematics and English do differently in showing a question. */
export interface QuestionVariant {
  layoutOf(question: PaperQuestion): Layout | undefined
  /** Whether the analyses of its sub-questions follow its own. */
  gathersAnalyses(question: PaperQuestion): boolean
  /** Finished HTML for what the student wrote into a blank, and for what belongs there. */
  blank(text: string): string
  rightBlank(text: string): string
  /** Finishes all other HTML. */
  convert(html: string): string
}

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'
const BLANK_MARKERS = '①②③④⑤⑥⑦⑧⑨⑩'
const JUDGMENT_MARKS: Record<string, string> = { 0: '×', 1: '√' }
const UNKNOWN = '?'

/** Stands a little apart, so that "1." before a 5 does not read as 1.5. */
const numberedBy = (number: string) => `<span class="number">${number}</span>`

const letterOf = (index: number) => (index < 0 ? UNKNOWN : (LETTERS[index] ?? index + 1))
const markOf = (value: unknown) => JUDGMENT_MARKS[String(value)] ?? UNKNOWN
const blankOf = (index: number, text: unknown, show: QuestionVariant['blank']) =>
  numberedBy(`${BLANK_MARKERS[index] ?? index + 1}.`) + show(String(text ?? ''))

const joined = <Item>(items: Item[] | undefined, write: (item: Item, index: number) => string) => (items ?? []).map(write).join('')

/** A paragraph that may hold paragraphs, which a `<p>` can't. */
const block = (html: string, name?: string) => `<div${name ? ` class="${name}"` : ''}>${html}</div>`

function answerItem(html: string | number, grade?: StudentAnswerItem['isTrue']) {
  const marked = /^[01]$/.test(String(grade)) ? ` answer-item-${grade}` : ''
  return `<span class="answer-item${marked}">${html}</span>`
}

/** The options of a choice, or the sub-questions with theirs. */
function optionsHtml(question: PaperQuestion, variant: QuestionVariant): string {
  const layout = variant.layoutOf(question)
  if (layout === 'choice') {
    const options = joined(question.answer, ({ answer }, index) =>
      block(
        injectQuestionNumber(answer, numberedBy(`<span class="quetion-option-item-label">${letterOf(index)}</span>.`), ''),
        'quetion-option-item',
      ),
    )
    return block(options, 'quetion-option')
  }
  if (layout !== 'composite') return ''
  return joined(
    question.sonQuestionList,
    (part, index) => block(injectQuestionNumber(part.title, numberedBy(`(${index + 1})`), '')) + optionsHtml(part, variant),
  )
}

/** What the student answered, each item marked as the server graded it. */
function givenAnswerHtml(question: PaperQuestion, variant: QuestionVariant, label: AnswerLabel): string {
  const items = question.studentAnswer ?? []
  switch (variant.layoutOf(question)) {
    case 'choice':
      return joined(items, ({ answerId, isTrue }) =>
        answerItem(letterOf((question[label] ?? []).findIndex((option) => option.answerId === answerId)), isTrue),
      )
    case 'judgment':
      return joined(items.slice(0, 1), ({ answer, isTrue }) => answerItem(markOf(answer), isTrue))
    case 'fill-in':
      return joined(items, ({ answer, isTrue }, index) => answerItem(blankOf(index, answer, variant.blank), isTrue))
    case 'composite':
      return joined(question.sonQuestionList, (part, index) =>
        part.studentAnswer?.length ? `（${index + 1}）${givenAnswerHtml(part, variant, label)}` : answerItem(`（${index + 1}）未作答`, 0),
      )
    default:
      return ''
  }
}

function rightAnswerHtml(question: PaperQuestion, variant: QuestionVariant, label: AnswerLabel): string {
  const entries = question[label] ?? []
  switch (variant.layoutOf(question)) {
    case 'choice':
      return joined(entries, ({ isTrue }, index) => (Number(isTrue) === 1 ? answerItem(letterOf(index)) : ''))
    case 'judgment':
      return joined(entries.slice(0, 1), ({ isTrue }) => answerItem(markOf(isTrue)))
    case 'fill-in':
      return joined(entries, ({ answer }, index) => answerItem(blankOf(index, answer, variant.rightBlank)))
    case 'composite':
      return joined(question.sonQuestionList, (part, index) => `（${index + 1}）${rightAnswerHtml(part, variant, label)}`)
    default:
      return ''
  }
}

function explanationHtml(question: PaperQuestion, variant: QuestionVariant) {
  if (!variant.layoutOf(question)) return ''
  const parts = variant.gathersAnalyses(question) ? question.sonQuestionList : []
  return (question.parse ?? '') + joined(parts, ({ parse }) => (parse ? block(parse) : ''))
}

/** A part that was left unanswered is shown in red, but is no wrong answer. */
function hasWrongItem(question: PaperQuestion, variant: QuestionVariant): boolean {
  const layout = variant.layoutOf(question)
  if (layout === 'composite') return !!question.sonQuestionList?.some((part) => hasWrongItem(part, variant))
  return !!layout && !!question.studentAnswer?.some(({ isTrue }) => !Number(isTrue))
}

/** All that is shown of a question. One without a title shows nothing. */
export function setMathDom(given: PaperQuestion, number: number, variant: QuestionVariant, label: AnswerLabel) {
  const question = given.title ? given : { questionId: given.questionId }
  const isTrue = !hasWrongItem(question, variant)
  return {
    isTrue,
    renderedTitle: question.title ? variant.convert(injectQuestionNumber(question.title, numberedBy(`${number}.`), '')) : '',
    renderedChildrenQuestion: variant.convert(optionsHtml(question, variant)),
    renderedParse: variant.convert(explanationHtml(question, variant).replace('【解析】', '')),
    renderedTrueAnswer: inkPictures(rightAnswerHtml(question, variant, label), INK.right),
    renderedStudentAnswer: inkPictures(givenAnswerHtml(question, variant, label), isTrue ? INK.right : INK.wrong),
  }
}
