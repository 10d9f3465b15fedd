/*
 * Checks when a unit test stands before a level, how a position moves on, and which stored values
 * are rejected.
 */
import { expect, test } from 'vitest'
import type { WordLevel } from '@/api/wordGroupRecord'
import { needsUnitTest, nextPositionOf, readLevelPosition } from './levels'

const level = (unitId: number, status: number) => ({ unitId, status }) as WordLevel

test.each([
  ['the first level of all', level(1, 0), undefined, false],
  ['a level of the same unit', level(1, 0), level(1, 0), false],
  ['the next unit, its test not passed', level(2, 0), level(1, 2), true],
  ['the next unit, its test passed', level(2, 0), level(1, 3), false],
])('whether a unit test is needed before %s', (_, next, previous, isNeeded) => {
  expect(needsUnitTest(next, previous)).toBe(isNeeded)
})

/**
 * One step before the end of a page of 7: the first move gives index 7, the second wraps to page
 * 3, index 1.
 */
const stored = { bookid: 4101, pageNum: 2, index: 6, pageTotal: 7 }

test('the next position is on the next page after the last level of a page', () => {
  const last = nextPositionOf(stored)
  expect(last).toEqual({ ...stored, index: 7 })
  expect(nextPositionOf(last)).toEqual({ ...stored, pageNum: 3, index: 1 })
})

// Missing fields turn into NaN, and 0 and 1.5 are not positive integers. Only `pageTotal` has a
// fallback.
test.each([undefined, 'text', {}, { ...stored, index: 0 }, { ...stored, pageNum: 1.5 }])('%j is not a valid position', (value) => {
  expect(readLevelPosition(value)).toBeUndefined()
})
