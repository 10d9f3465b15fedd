/*
 * Checks the wall of medals and the page of a single medal. The first two tests share one list of
 * four levels, and the last one uses the fixed table behind badgeOf.
 */
import { expect, test } from 'vitest'
import { badgeOf, badgePicture, medalWall } from './medals'

const userMedalVOList = [
  { name: '一', status: 1 },
  { name: '二', unlockValue: 100, status: 1, sort: 5 },
  { name: '三', unlockValue: 500, status: 2 },
  { name: '', unlockValue: 500 },
]

// Between 100 and 500, 450 words would give 112.5, which is capped at 100. Levels three and four
// both start at 500, so the divisor becomes 1 and one word fills the bar. An unknown name counts
// as level 1 with an empty bar.
test.each([
  ['二', 300, 2, 75],
  ['二', 450, 2, 100],
  ['一', null, 1, 0],
  ['三', 1, 3, 100],
  ['', 0, 4, 100],
  ['别的', 300, 1, 0],
])('medal "%s" with %s words is level %i, its bar at %i', (name, num, userLevel, progressPercent) => {
  expect(medalWall({ name, num, userMedalVOList })).toMatchObject({ userLevel, progressPercent })
})

test('the grid leaves out the lowest level, and numbers levels without a number by their position', () => {
  expect(medalWall({ userMedalVOList }).badgeList).toMatchObject([
    { level: 5, picture: badgePicture('model-4-active') },
    { level: 3, picture: badgePicture('model-2') },
    { level: 4, name: '勋章4' },
  ])
  expect(medalWall(null)).toMatchObject({ userLevel: 1, words: 0, progressPercent: 0, badgeList: [] })
})

// An unknown count is replaced by 75 for the words still needed: 100 - 75 = 25. Level 11 is
// outside the table, so it takes the first entry's name but keeps its number.
test.each([
  [undefined, undefined, { level: 1, name: '启蒙学童', isUnlocked: true, wordsNeeded: 25 }],
  ['2', 99, { name: '英勇小将', isUnlocked: false, wordsNeeded: 401 }],
  ['2', 600, { isUnlocked: true, wordsNeeded: 0 }],
  ['10', 0, { name: '传奇荣耀', isUnlocked: false, wordsNeeded: 0 }],
  ['11', 0, { level: 11, name: '启蒙学童', isUnlocked: true, wordsNeeded: 0 }],
])('the badge of level %s with %s words', (level, wordsLearned, badge) => {
  expect(badgeOf(level, { wordsLearned })).toMatchObject(badge)
})
