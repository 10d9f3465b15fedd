import type { WrongQuestionArticle } from '@/api/aiReading'

/** Returns the categories of the wrong questions: first the reading questions, then those about sentences. */
export const categoriesOf = ({ readingCategoryList, sentenceCategoryList }: WrongQuestionArticle) => [
  ...(readingCategoryList ?? []),
  ...(sentenceCategoryList ?? []),
]

/** The server may send the status as text. */
const hasStatus = ({ clearStatus }: WrongQuestionArticle, status: 0 | 1) => String(clearStatus) === String(status)

export const canBeCleared = (row: WrongQuestionArticle) => hasStatus(row, 0)

export function clearStatusOf(row: WrongQuestionArticle) {
  if (canBeCleared(row)) return { label: '可清理', look: 'open' }
  return hasStatus(row, 1) ? { label: '已清理', look: 'cleared' } : { label: '不可清理', look: 'closed' }
}

export function getClearButtons(row: WrongQuestionArticle) {
  const button = (label: string, mode: string, categories?: unknown[]) => ({
    label,
    enabled: canBeCleared(row) && !!categories?.length,
    url: `/pkg-study/reading-comprehension/index?mode=${mode}&id=${row.id}&wrongQuestion=1`,
  })
  return [
    button('清理阅读练习', 'readingQuestions', row.readingCategoryList),
    button('清理句型分析', 'sentenceQuestions', row.sentenceCategoryList),
  ]
}
