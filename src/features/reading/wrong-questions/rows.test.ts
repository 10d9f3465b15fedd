/*
 * Checks that the status label and the clear buttons of a row agree.
 */
import { expect, test } from 'vitest'
import { clearStatusOf, getClearButtons } from './rows'

/**
 * Without `readingCategoryList`, the first button stays disabled even at status 0; the second
 * needs just one category, even without questions.
 */
const ARTICLE = { id: 7, englishTitle: '', englishContent: '', sentenceCategoryList: [{ categoryType: 2, questionList: [] }] }

test.each([
  [0, '可清理', [false, true]],
  ['0', '可清理', [false, true]],
  [1, '已清理', [false, false]],
  [2, '不可清理', [false, false]],
])('an article with only sentence questions and status %j is %s', (clearStatus, label, enabled) => {
  const row = { ...ARTICLE, clearStatus: clearStatus as number }
  expect(clearStatusOf(row).label).toBe(label)
  expect(getClearButtons(row).map((button) => button.enabled)).toEqual(enabled)
})
