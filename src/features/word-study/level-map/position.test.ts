/*
 * Checks how a flat list of levels is split into pages, how the server's position becomes a level
 * or a list of pages to reload, and when a level is unlocked. Positions pass through
 * `readPosition` first, so the cases can leave out fields and rely on its defaults.
 */
import { expect, test } from 'vitest'
import type { WordLevel } from '@/api/wordGroupRecord'
import { canPassLevel } from './gate'
import { divideIntoPages, levelAt, pagesToReload, readPosition } from './position'

/**
 * `groupId` doubles as the number of the level in the book, so 8 is the first level of page 2.
 */
const level = (groupId: number, more: Partial<WordLevel> = {}): WordLevel => ({
  groupId,
  unitId: 1,
  bookId: 4101,
  uindex: 1,
  rindex: groupId,
  star: 0,
  isFinish: 0,
  status: 0,
  ...more,
})
const pages = divideIntoPages(Array.from({ length: 15 }, (_, index) => level(index + 1)))

test('the levels are divided into pages of seven', () => {
  expect(pages.map(({ pageNum, list }) => [pageNum, list.length, list[0]!.groupId, list[0]!.pageNum])).toEqual([
    [1, 7, 1, 1],
    [2, 7, 8, 2],
    [3, 1, 15, 3],
  ])
})

// Position 3 on page 2 is level 7 + 3 = 10. Position 9 is past the end of that page and falls back
// to its last level, 14, while page 8 doesn't exist and gives no level.
test.each([
  [{ wordGroupPage: 2, wordGroupPosition: 3 }, 10],
  [{ wordGroupPage: 2, wordGroupPosition: 9 }, 14],
  [{ wordGroupPage: 0, wordGroupPosition: 0 }, 1],
  [null, 1],
  [{ wordGroupPage: 8, wordGroupPosition: 1 }, undefined],
])('the position %j is level %s', (answer, groupId) => {
  expect(levelAt(pages, readPosition(answer))?.groupId).toBe(groupId)
})

test.each([
  ['nothing changed', [2, 3], [2, 3], 3, [3]],
  ['a level on another page changed', [2, 3], [2, 4], 3, [2, 3]],
  ['the changed level stands on the current page', [0, 0], [3, 1], 3, [3]],
  ['no level changed yet', [0, 0], [0, 0], 1, [1]],
])(
  'pages to reload when the map is shown again: %s',
  (_, [beforePage, beforePosition], [syncPage, syncPosition], wordGroupPage, reloaded) => {
    // `before` gets the default `wordGroupPage` of 1, which has no effect: of the old position,
    // only the sync fields are compared.
    const before = readPosition({ syncPage: beforePage, syncPosition: beforePosition })
    // If the changed page is also the current one, the set merges them: [3, 3] becomes [3]. A
    // `syncPage` of 0 never counts as a change.
    expect(pagesToReload(before, readPosition({ syncPage, syncPosition, wordGroupPage }))).toEqual(reloaded)
  },
)

// Stars count here, not `isFinish`: a previous level that is finished but has no stars leaves the
// next one locked.
test.each([
  ['that is the first of the book', level(1), undefined, false, true],
  ['after a level with stars', level(2), level(1, { star: 1 }), false, true],
  ['after a level without stars', level(3), level(2, { isFinish: 1 }), false, false],
  ['with stars of its own', level(3, { star: 2 }), level(2), false, true],
  ['that is the current one', level(3), level(2), true, true],
  ['in a trial book', level(3, { bookId: 4231 }), level(2), false, true],
])('whether a level %s is unlocked', (_, tapped, previous, isCurrent, isUnlocked) => {
  expect(canPassLevel(tapped, previous, isCurrent)).toBe(isUnlocked)
})
