/*
 * Checks the scoring rules of the sound game: how scores use up attempts, when a word is done, and
 * which text is sent for scoring.
 */
import { expect, test } from 'vitest'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { attemptsLeft, isDone, isGood, refTextOf, resultOf, toSpokenWord } from './reading'

test.each([
  { scores: [], left: 3, done: false },
  { scores: [90], left: 3, done: true },
  { scores: [89], left: 2, done: false },
  { scores: [0, 60], left: 1, done: false },
  { scores: [89, 89, 89], left: 0, done: true },
  { scores: [20, 30, 95], left: 1, done: true },
])('after $scores there are $left attempts left', ({ scores, left, done }) => {
  const word = toSpokenWord({ name: 'cat' } as WordPronunciation)
  // Merging each result into the same word adds up the failures: 0 and 60 are two, which leaves 1
  // of 3 attempts.
  for (const score of scores) Object.assign(word, resultOf(word, score))
  expect(attemptsLeft(word)).toBe(left)
  expect(isDone(word)).toBe(done)
  // Only the last score counts here; without scores, `overall` stays undefined.
  expect(isGood(word.overall)).toBe(scores.at(-1) !== undefined && scores.at(-1)! >= 90)
})

test('the sounds "v" and "ʒ" have the reference text "xx"', () => {
  expect(['v', 'ʒ', 'van'].map((name) => refTextOf({ name } as WordPronunciation))).toEqual(['xx', 'xx', 'van'])
})
