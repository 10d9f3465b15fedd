/*
 * Checks which levels of a six-level book are open, and how level indexes are split into map
 * segments.
 */
import { expect, test } from 'vitest'
import type { SentenceLevel } from '@/api/sentence'
import { displayChunks, isLevelUnlocked } from './levels'

/**
 * Unit ids run from 10 to 15, so a `unitIdNow` of 14 means index 4. The changes are keyed by
 * index, not by `order`.
 */
const book = (changes: Record<number, Partial<SentenceLevel>>) =>
  Array.from({ length: 6 }, (_, index) => ({ unitId: 10 + index, order: index + 1, star: 0, isFinish: 0, ...changes[index] }))

// Index 0 is open in every row. A cleared level also opens the one after it: finishing index 2
// gives [0, 2, 3].
test.each([
  ['a new book', 4101, {}, [0]],
  ['the trial book', 600, {}, [0, 1, 2, 3, 4, 5]],
  ['the current level, but not the one after it', 4101, { 0: { orderNow: 3, unitIdNow: 14 } }, [0, 4]],
  ['the current level, if its id is text', 4101, { 0: { orderNow: 3, unitIdNow: '14' as never } }, [0, 4]],
  ['no level was opened yet', 4101, { 0: { orderNow: 0, unitIdNow: 14 } }, [0]],
  ['a finished level and the next', 4101, { 2: { isFinish: 1 } }, [0, 2, 3]],
  ['a star as text', 4101, { 3: { star: '1' } }, [0, 3, 4]],
])('unlocked levels: %s', (_, bookId, changes, open) => {
  const levels = book(changes)
  expect([...levels.keys()].filter((index) => isLevelUnlocked(levels, index, bookId))).toEqual(open)
})

test('the eighth level is in a second segment, above the first seven', () => {
  expect(displayChunks(8)).toEqual([[7], [0, 1, 2, 3, 4, 5, 6]])
  expect(displayChunks(0)).toEqual([])
})
