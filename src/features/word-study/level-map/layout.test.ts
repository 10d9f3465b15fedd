/*
 * Checks the geometry of the map at a window width of 375 px, where 1 vw is 3.75 px. Segments are
 * counted from the top, but the places in a segment are measured from its lower edge, so expected
 * positions are subtracted from the next prefix height.
 */
import { expect, test } from 'vitest'
import { PLACES } from '@/shared/level-map/places'
import { BUTTONS_HEIGHT, computeLayout, findRenderedRange, findScrollOffset, findStartIndexByOffset } from './layout'

/** 15 levels: the top segment holds one, the others seven. */
const book = computeLayout([1, 7, 7], 375)

test('the last segment of the book is at the top of the map', () => {
  // One level takes 315 px and seven take 1100 px: 315 + 1100 = 1415, and 1415 + 1100 = 2515.
  expect(book.groupPrefixHeights.map(Math.round)).toEqual([0, 315, 1415, 2515])
  expect(book.groupPrefixCounts).toEqual([0, 1, 8, 15])
})

// An offset on a border belongs to the segment below it, and one past the end gives the last
// segment.
test.each([
  [0, 0],
  [314, 0],
  [315, 1],
  [1414, 1],
  [3000, 2],
])('at %i px is the segment with index %i', (offset, segment) => {
  expect(findStartIndexByOffset(book.groupPrefixHeights, offset)).toBe(segment)
})

test('of a thousand levels, only those near the visible ones are rendered', () => {
  // 6 + 142 × 7 = 1000 levels, in 143 segments.
  const long = computeLayout([6, ...Array<number>(142).fill(7)], 375)
  for (const offset of [0, 5000, 80000, long.groupPrefixHeights.at(-1)! - 603]) {
    const { start, end } = findRenderedRange(long, offset, 603)
    expect(end - start).toBeLessThanOrEqual(7)
    expect(long.groupPrefixHeights[start]).toBeLessThanOrEqual(offset)
    expect(long.groupPrefixHeights[end]).toBeGreaterThanOrEqual(offset + 603)
  }
  // The average height of about 838 px would allow five segments, but the book has just three.
  expect(findRenderedRange(book, 0, 603)).toEqual({ start: 0, end: 3 })
  expect(findRenderedRange(computeLayout([], 375), 0, 603)).toEqual({ start: 0, end: 0 })
})

test('a level in the middle of the book is scrolled to the middle of the view', () => {
  // This is level 4, counted from 0, too far from both ends to snap to one. 155 / 15 vw is half
  // the height of a level, so the offset is 1415 - 503.75 - 301.5 = 609.75.
  expect(findScrollOffset(book, 1, 3, 603)).toBeCloseTo(1415 - (124 + 155 / 15) * 3.75 - 301.5, 1)
})

test.each([
  [[1], 603],
  [[3], 756],
  [[4], 603],
  [[1, 7, 7], 603],
  [[7, 7], 603],
  [[2, 7], 756],
])('with %j levels in the segments, each level is visible after scrolling to it', (counts, viewHeight) => {
  const layout = computeLayout(counts, 375)
  const foot = 150 / 2 + BUTTONS_HEIGHT
  // The view is taken to scroll up to `foot`, 195 px, past the lower end of the map. Larger
  // offsets are cut to this limit.
  const farthest = Math.max(layout.groupPrefixHeights.at(-1)! + foot - viewHeight, 0)
  for (const [segment, levels] of counts.entries())
    for (let index = 0; index < levels; index++) {
      const lower = layout.groupPrefixHeights[segment + 1]! - PLACES[index]!.bottom * 3.75
      const offset = Math.min(findScrollOffset(layout, segment, index, viewHeight), farthest)
      expect(lower - 155 / 2, `top of place ${index} in segment ${segment}`).toBeGreaterThanOrEqual(offset)
      // The buttons cover the lowest 120 px, so in a view of 603 px the level must end within the
      // first 483.
      expect(lower, `bottom of place ${index} in segment ${segment}`).toBeLessThanOrEqual(offset + viewHeight - BUTTONS_HEIGHT)
    }
})
