/*
 * Checks how the speech service's scores become stars, colours and scores for single words. Words
 * start at 0, and each result is laid over the scores of the previous reading.
 */
import { expect, test } from 'vitest'
import { calculateStarCount, resultOf, unscoredWords, updatePronunciationScores, verdictOf } from './scoring'

// The values lie on both sides of each limit: 20 is still one star, 21 already two.
test('the number of stars and the colour of a word depend on the score', () => {
  expect([0, 20, 21, 40, 41, 60, 61, 80, 81].map(calculateStarCount)).toEqual([1, 1, 2, 2, 3, 3, 4, 4, 5])
  expect([0, 1, 30, 31].map(verdictOf)).toEqual(['missed', 'wrong', 'wrong', 'right'])
})

// The comma stays part of "Hello," when words are compared, so it keeps 0, while "Tom!" matches.
// Both scores for "the" go to the first one, where 40 replaces 80.
test.each<[string, [string, number][], number[]]>([
  [
    'Hello, Tom!',
    [
      ['hello', 90],
      ['tom', 80],
    ],
    [0, 80],
  ],
  [
    'The cat saw the dog',
    [
      ['the', 80],
      ['Cat', 70],
      ['the', 40],
    ],
    [40, 70, 0, 0, 0],
  ],
])('the words of "%s" get their scores', (text, details, scores) => {
  const words = updatePronunciationScores(
    unscoredWords(text),
    details.map(([lab, score]) => ({ lab, score })),
  )
  expect(words.map(({ score }) => score)).toEqual(scores)
})

test('a second reading changes only the words that were heard; a result without a score has one star', () => {
  const first = resultOf(
    {
      overall: 70,
      details: [
        { lab: 'a', score: 50 },
        { lab: 'cat', score: 60 },
      ],
    },
    unscoredWords('A cat.'),
  )
  // The second result lacks "a", which keeps its 50.
  const second = resultOf({ details: [{ lab: 'cat', score: 90 }] }, first.pronunciation)
  expect(second.pronunciation.map(({ score }) => score)).toEqual([50, 90])
  expect(second).toMatchObject({ starCount: 1, dimensionData: { overall: 0, integrity: 0, accuracy: 0, fluency: 0 } })
})
