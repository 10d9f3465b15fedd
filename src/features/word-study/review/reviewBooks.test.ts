import { expect, test } from 'vitest'
import type { ReviewBook } from '@/api/userWordGroupReview'
import { asCurrentBook, bookToShow, isDue, reviewBookDisplayLabel } from './reviewBooks'

const book = (bookId: number, more: Partial<ReviewBook> = {}) =>
  ({ bookId, editionName: '彩虹版', gradeName: '三年级', ...more }) as ReviewBook

test('a book is called by what is known of it', () => {
  expect(reviewBookDisplayLabel(book(7, { editionName: ' 彩虹版 ' }))).toBe('彩虹版三年级')
  expect(reviewBookDisplayLabel(book(7, { editionName: ' ', gradeName: undefined }))).toBe('书本 ID 7')
  expect([reviewBookDisplayLabel({}), reviewBookDisplayLabel(undefined)]).toEqual(['', ''])
})

test('the current book comes first when it has reviews', () => {
  const books = [book(1), book(2)]
  expect(bookToShow(books, { bookId: 2 })).toBe(books[1])
  expect(bookToShow(books, { bookId: 9 })).toBe(books[0])
  expect(bookToShow([], { bookId: 2 })).toBeUndefined()
})

test('a picked book keeps what only the stored one knows', () => {
  const merged = asCurrentBook({ bookId: 1, unitId: 5, gradeName: '一年级' }, book(2, { gradeName: undefined }))
  expect(merged).toMatchObject({ bookId: 2, unitId: 5, editionName: '彩虹版', gradeName: '' })
})

test.each([
  ['2026-03-08', true],
  ['2026-03-08 23:59:59', true],
  ['2026-03-07', false],
  ['2026-03-09', false],
])('on the evening of 8 March the review of %s', (planReviewTime, due) => {
  expect(isDue({ planReviewTime }, new Date(2026, 2, 8, 21, 30))).toBe(due)
  expect(isDue({ planReviewTime }, new Date(2026, 2, 8, 0, 1))).toBe(due)
})
