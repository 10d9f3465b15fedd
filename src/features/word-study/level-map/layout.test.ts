import { expect, test } from 'vitest'
import { PLACES } from '@/shared/level-map/places'
import { COVERED, drawnSegments, findStartIndexByOffset, layOut, offsetShowing } from './layout'

/** 15 levels: the top segment holds one, the others seven. */
const book = layOut([1, 7, 7], 375)

test('segments stand on each other, the last page on top', () => {
  expect(book.groupPrefixHeights.map(Math.round)).toEqual([0, 315, 1415, 2515])
  expect(book.groupPrefixCounts).toEqual([0, 1, 8, 15])
})

test.each([
  [0, 0],
  [314, 0],
  [315, 1],
  [1414, 1],
  [3000, 2],
])('the segment at %i px is number %i', (offset, segment) => {
  expect(findStartIndexByOffset(book.groupPrefixHeights, offset)).toBe(segment)
})

test('of a thousand levels only the neighbourhood of the view is drawn', () => {
  const long = layOut([6, ...Array<number>(142).fill(7)], 375)
  for (const offset of [0, 5000, 80000, long.groupPrefixHeights.at(-1)! - 603]) {
    const { start, end } = drawnSegments(long, offset, 603)
    expect(end - start).toBeLessThanOrEqual(7)
    expect(long.groupPrefixHeights[start]).toBeLessThanOrEqual(offset)
    expect(long.groupPrefixHeights[end]).toBeGreaterThanOrEqual(offset + 603)
  }
  expect(drawnSegments(book, 0, 603)).toEqual({ start: 0, end: 3 })
  expect(drawnSegments(layOut([], 375), 0, 603)).toEqual({ start: 0, end: 0 })
})

test('a level in the midst of the book comes to the middle of the view', () => {
  expect(offsetShowing(book, 1, 3, 603)).toBeCloseTo(1415 - (124 + 155 / 15) * 3.75 - 301.5, 1)
})

test.each([
  [[1], 603],
  [[3], 756],
  [[4], 603],
  [[1, 7, 7], 603],
  [[7, 7], 603],
  [[2, 7], 756],
])('every level of a book %j is in view when it is the current one', (counts, viewHeight) => {
  const layout = layOut(counts, 375)
  const foot = 150 / 2 + COVERED
  const farthest = Math.max(layout.groupPrefixHeights.at(-1)! + foot - viewHeight, 0)
  for (const [segment, levels] of counts.entries())
    for (let index = 0; index < levels; index++) {
      const lower = layout.groupPrefixHeights[segment + 1]! - PLACES[index]!.bottom * 3.75
      const offset = Math.min(offsetShowing(layout, segment, index, viewHeight), farthest)
      expect(lower - 155 / 2, `top of place ${index} in segment ${segment}`).toBeGreaterThanOrEqual(offset)
      expect(lower, `bottom of place ${index} in segment ${segment}`).toBeLessThanOrEqual(offset + viewHeight - COVERED)
    }
})
