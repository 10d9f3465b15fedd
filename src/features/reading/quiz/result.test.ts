/*
 * Checks how answered questions become a quiz result, and how the figures, the time and the
 * accuracy ring are derived from it, including incomplete or out-of-range values.
 */
import { expect, test } from 'vitest'
import type { AiReadingArticle } from '@/api/aiReading'
import { buildAccuracyRingOption } from './accuracyRing'
import { withAnswer, withoutAnswer } from './answers'
import { figuresOf, formatTimeLimited, resultOf } from './result'

/**
 * Option 1 gets `isCorrect` 0 and option 2 gets 1, which agrees with `answerOrder: 2` below.
 */
const options = [1, 2].map((order) => ({ order, content: `option ${order}`, isCorrect: order - 1 }))
const open = withoutAnswer({ id: 1, title: '', options, answerOrder: 2, parse: '' })
const [wrong, right] = options.map((option) => withAnswer(open, option))
const ARTICLE = { id: 7 } as AiReadingArticle

test('an unanswered question is submitted empty and counts as wrong; a second round on the same day earns no coins', () => {
  const result = resultOf(ARTICLE, [right!, wrong!, open], 125, true)
  expect(result.aiQuestionDTOList[2]).toEqual({ questionId: 1, order: '', userAnswer: '', isCorrect: '' })
  // The copy for the review replaces the empty texts with option 1 and 0, while the submitted
  // record above keeps them empty.
  expect(result.questionsData[2]).toMatchObject({ userAnswerTxt: 1, isCorrect: 0 })
  expect(result.truenub).toBe(1)
  expect(figuresOf(result)).toEqual({ minutes: 2, seconds: 5, right: 1, accuracy: 33 })
  expect(resultOf(ARTICLE, [right!], 1, false)).toMatchObject({ truenub: 0, isfristtruenub: false })
})

// With nothing stored, 0 of 5 assumed questions are right; empty lists avoid a division by 0;
// without submitted records, `questionsData` gives the count: 1 of 2.
test.each([
  [{}, 0],
  [{ aiQuestionDTOList: [], questionsData: [] }, 0],
  [{ questionsData: [right!, wrong!] }, 50],
])('the accuracy of an incomplete stored result: %#', (result, accuracy) => expect(figuresOf(result).accuracy).toBe(accuracy))

// 6000 seconds are 100 minutes, which are cut to 99, and the remaining seconds are 0.
test.each([
  [125, '02:05'],
  [6000, '99:00'],
])('%i seconds are %s', (seconds, text) => expect(formatTimeLimited(seconds)).toBe(text))

test.each([
  ['60', 60],
  [140, 100],
  [-3, 0],
  ['many', 0],
])('the ring for %j is filled to %i percent', (percent, value) => {
  expect(buildAccuracyRingOption(percent)).toMatchObject({ series: [{ data: [{ value }] }] })
})
