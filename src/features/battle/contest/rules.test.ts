/*
 * Checks with tables of inputs and results how answers earn points, how the score bar is divided
 * and which recording of a word is chosen.
 */
import { expect, test } from 'vitest'
import { pointsFor, scorePercent, wordAudioOf } from './rules'

test.each([
  [1, 2000, 10],
  [1, 2100, 9],
  [1, 5000, 9],
  [1, 10000, 8],
  [1, 10001, 0],
  [0, 500, 0],
])('an option with flag %i earns after %i ms %i points', (flag, costTime, points) => expect(pointsFor({ flag }, costTime)).toBe(points))

// The two shares needn't add up to 100: at 30 to 0 the loser still gets the minimum of 5. 10 of 19
// points are 52.6 per cent, rounded to 53.
test.each([
  [0, 0, [50, 50]],
  [30, 0, [100, 5]],
  [10, 9, [53, 47]],
])('a score of %i to %i divides the bar into %j per cent', (own, other, shares) =>
  expect([scorePercent(own, other), scorePercent(other, own)]).toEqual(shares),
)

const british = { type: 1, url: 'british' }

// A recording of the whole word wins over a part, even in the other accent.
test.each([
  [{ wordAmericanSplitAudioVOList: [{ audioPath: 'path' }], wordAudioVoList: [british, { type: 2, url: 'american' }] }, 'american'],
  [{ wordAmericanSplitAudioVOList: [{ audioPath: 'path', url: 'url' }] }, 'path'],
  [{ wordAmericanSplitAudioVOList: [{ url: 'url' }] }, 'url'],
  [{ wordAudioVoList: [british] }, 'british'],
  [{}, undefined],
])('the American recording among %j is %s', (recordings, address) => {
  expect(wordAudioOf({ wordId: 1, wordName: 'cat', wordParaphrases: '猫', ...recordings }, 2)).toBe(address)
})
