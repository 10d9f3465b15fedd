import { expect, test } from 'vitest'
import type { WordLevel } from '@/api/wordGroupRecord'
import { followingPosition, needsUnitTest, readLevelPosition } from './levels'

const level = (unitId: number, status: number) => ({ unitId, status }) as WordLevel

test.each([
  ['the first level of all', level(1, 0), undefined, false],
  ['a level of the same unit', level(1, 0), level(1, 0), false],
  ['the next unit, its test not passed', level(2, 0), level(1, 2), true],
  ['the next unit, its test passed', level(2, 0), level(1, 3), false],
])('%s: a unit test comes first or not', (_, next, previous, first) => {
  expect(needsUnitTest(next, previous)).toBe(first)
})

const stored = { bookid: 4101, pageNum: 2, index: 6, pageTotal: 7 }

test('the position goes on level by level and over the end of a page', () => {
  const last = followingPosition(stored)
  expect(last).toEqual({ ...stored, index: 7 })
  expect(followingPosition(last)).toEqual({ ...stored, pageNum: 3, index: 1 })
})

test.each([undefined, 'text', {}, { ...stored, index: 0 }, { ...stored, pageNum: 1.5 }])('%j is no position', (value) => {
  expect(readLevelPosition(value)).toBeUndefined()
})
