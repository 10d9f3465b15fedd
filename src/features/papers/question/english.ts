/*
 * Defines how English questions are laid out and rendered, with answers shown as typed text and no
 * formulas.
 */
import type { PaperQuestion } from '@/api/papers'
import type { Layout, QuestionVariant } from './questionHtml'
import { typedTextToHtml } from './typed'

const LAYOUTS: Record<string, Layout> = { 1: 'choice', 2: 'choice', 3: 'fill-in', 4: 'judgment', 5: 'fill-in', 子母题目: 'composite' }

/**
 * Sub-questions take precedence, so even answer type 1 becomes a composite. An unlisted type gives
 * undefined.
 */
const layoutOf = ({ answerType, sonQuestionList }: PaperQuestion) => (sonQuestionList?.length ? 'composite' : LAYOUTS[String(answerType)])

export const english: QuestionVariant = {
  layoutOf,
  hasSubAnalyses: (question) => layoutOf(question) === 'composite',
  renderStudentBlank: typedTextToHtml,
  renderRightBlank: typedTextToHtml,
  renderFormulas: (html) => html,
}
