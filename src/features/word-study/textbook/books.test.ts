/*
 * Checks with plain objects how the book lists are changed: the trial book, here 600, gives way to
 * its units in place, and a removed book takes its edition along if it was the last one there.
 */
import { expect, test } from 'vitest'
import type { ShelfEdition, TrialUnit } from '@/api/bookUnit'
import { withoutBook, withTrialUnits, type ListedBook } from './books'

const book = (bookId: number) =>
  ({ id: bookId, bookId, editionName: '彩虹版', gradeName: '体验课', icon: 'cover.png', type: 1 }) as ListedBook
const unit = (unitId: number, more: Partial<TrialUnit> = {}) => ({ unitId, bookId: 0, editionName: '', ...more }) as TrialUnit

test('the trial book is replaced by its units', () => {
  // Unit 61 has no grade and takes 体验课 from the book; unit 62 keeps its own. Both get `bookId` 600
  // instead of their 0.
  const listed = withTrialUnits([book(1), book(600), book(2)], [unit(61), unit(62, { gradeName: 'Unit 2' })])
  expect(listed.map(({ id, bookId, gradeName }) => [id, bookId, gradeName])).toEqual([
    [1, 1, '体验课'],
    [61, 600, '体验课'],
    [62, 600, 'Unit 2'],
    [2, 2, '体验课'],
  ])
  expect(listed[1]).toMatchObject({ editionName: '彩虹版', icon: 'cover.png', type: 1 })
  expect(withTrialUnits([book(600)], [])).toEqual([])
})

test('an edition without books is removed from the shelf', () => {
  // The index serves as `editionId`: edition 0 has books 1 and 2, edition 1 has only book 3.
  const shelf = [[1, 2], [3]].map((ids, editionId) => ({ editionId, bookVOList: ids.map(book) }) as unknown as ShelfEdition)
  const idsWithout = (bookId: number) => withoutBook(shelf, { bookId }).map(({ bookVOList }) => bookVOList.map(({ id }) => id))
  expect([2, 3].map(idsWithout)).toEqual([[[1], [3]], [[1, 2]]])
})
