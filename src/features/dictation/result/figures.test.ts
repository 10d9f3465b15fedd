/*
 * Joins each label with its value, so that one string checks which figures appear, in which order
 * and how the time is written.
 */
import { expect, test } from 'vitest'
import { figuresOf } from './figures'

// 307 seconds are 5 × 60 + 7. Of 3725, the 5 seconds beyond 62 minutes are dropped.
test.each([
  [{ businessType: 2, number: 10, trueNumber: 7, useTime: 307 }, '正确单词7 错误单词3 单词量10 总用时05:07'],
  [{ businessType: 2, number: 4 }, '正确单词0 错误单词4 单词量4 总用时00:00'],
  [{ businessType: 0, type: 1, number: 10, useTime: 3725 }, '听写顺序顺序听词 单词量10 总用时62分钟'],
  [{}, '听写顺序乱序听词 单词量0 总用时00:00'],
] as const)('%j', (record, shown) => {
  const figures = figuresOf(record).map(({ label, value }) => label + value)
  expect(figures.join(' ')).toBe(shown)
})
