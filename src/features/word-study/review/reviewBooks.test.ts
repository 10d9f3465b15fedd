/*
 * Checks four pure helpers that name, choose, adopt and date the books of a review, with plain
 * objects and no server. The current time is passed in instead of read from the clock, so the
 * results don't depend on the day of the run.
 */
import { expect, test } from 'vitest'
import type { ReviewBook } from '@/api/userWordGroupReview'
import { bookToShow, isDue, reviewBookDisplayLabel, toCurrentBook } from './reviewBooks'

const book = (bookId: number, more: Partial<ReviewBook> = {}) =>
  ({ bookId, editionName: '彩虹版', gradeName: '三年级', ...more }) as ReviewBook

test('the name of a book consists of edition and grade, or else of its id', () => {
  expect(reviewBookDisplayLabel(book(7, { editionName: ' 彩虹版 ' }))).toBe('彩虹版三年级')
  expect(reviewBookDisplayLabel(book(7, { editionName: ' ', gradeName: undefined }))).toBe('书本 ID 7')
  expect([reviewBookDisplayLabel({}), reviewBookDisplayLabel(undefined)]).toEqual(['', ''])
})

test('the current book is shown if it has reviews, or else the first book', () => {
  const books = [book(1), book(2)]
  expect(bookToShow(books, { bookId: 2 })).toBe(books[1])
  expect(bookToShow(books, { bookId: 9 })).toBe(books[0])
  expect(bookToShow([], { bookId: 2 })).toBeUndefined()
})

test('the picked book replaces the current one; fields that it lacks stay', () => {
  // `unitId` stays because the merge doesn't write it, while the missing grade becomes '' instead
  // of keeping 一年级.
  const merged = toCurrentBook({ bookId: 1, unitId: 5, gradeName: '一年级' }, book(2, { gradeName: undefined }))
  expect(merged).toMatchObject({ bookId: 2, unitId: 5, editionName: '彩虹版', gradeName: '' })
})

test.each([
  ['2026-03-08', true],
  ['2026-03-08 23:59:59', true],
  ['2026-03-07', false],
  ['2026-03-09', false],
])('whether the review of %s is due on 8 March', (planReviewTime, due) => {
  // Months count from 0, so 2 is March. At 21:30 and at 0:01 the answer is the same, so even the
  // review planned for 23:59:59 is due from midnight on.
  expect(isDue({ planReviewTime }, new Date(2026, 2, 8, 21, 30))).toBe(due)
  expect(isDue({ planReviewTime }, new Date(2026, 2, 8, 0, 1))).toBe(due)
})
