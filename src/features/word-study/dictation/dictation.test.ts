/*
 * Exercises the dictation's state functions without a page or timers. As they return a new state
 * instead of changing the old one, the tests chain them, feeding the result of one step into the
 * next.
 */
import { describe, expect, test } from 'vitest'
import { KEY } from '@/shared/keyboard/typing'
import {
  check,
  coinsFor,
  moveCursor,
  nextWord,
  openAnalysis,
  progressOf,
  starsFor,
  startDictation,
  typeKey,
  writeAgain,
  type Dictation,
} from './dictation'

/**
 * Types letter by letter as the keyboard does; a space has a key code of its own.
 */
const write = (dictation: Dictation, text: string) =>
  [...text].reduce((present, letter) => typeKey(present, letter === ' ' ? KEY.space : letter), dictation)

// Outer spaces are ignored but inner ones count, which makes "icecream" wrong.
test.each([
  ['Apple', 'apple', 'right'],
  ['apple ', 'apple', 'right'],
  ["o'clock", 'o’clock', 'right'],
  ['(ice) cream', '（ice） cream', 'right'],
  ['cafe - "hot"...', 'Café – “hot”…', 'right'],
  ['icecream', 'ice cream', 'wrong'],
  ['appel', 'apple', 'wrong'],
  ['', 'apple', 'wrong'],
])('"%s" for "%s" is %s', (text, name, step) => {
  expect(check(write(startDictation(), text), name).step).toBe(step)
})

// Both "dgo" raise `errors` to 2. The first also stores false for word 0, and the later "dog"
// can't replace it. `openAnalysis` empties the answer before each new attempt.
test('a word earns a coin only if the first answer is right, and every wrong answer counts as an error', () => {
  let dictation = startDictation()
  for (const text of ['dgo', 'dgo', 'dog']) dictation = check(write(writeAgain(openAnalysis(dictation)), text), 'dog')
  expect(dictation).toMatchObject({ step: 'right', errors: 2, firstTries: [false] })

  dictation = check(write(nextWord(dictation), 'cat'), 'cat')
  expect(dictation).toMatchObject({ index: 1, errors: 2, firstTries: [false, true] })
  expect(coinsFor(dictation)).toBe(1)
})

test('a right answer that is checked again earns no second coin', () => {
  const right = check(write(startDictation(), 'cat'), 'cat')
  expect(check(writeAgain(right), 'cat')).toEqual(right)
})

// Cursor 1 lies between "w" and "t". Deleting at cursor 0 has nothing to its left to remove.
test('letters are inserted and deleted at the cursor', () => {
  const dictation = moveCursor(write(startDictation(), 'wtr'), 1)
  expect(write(dictation, 'a').answer).toEqual({ text: 'watr', cursor: 2 })
  expect(typeKey(moveCursor(dictation, 0), KEY.delete).answer.text).toBe('wtr')
})

describe('figures', () => {
  test.each([
    [0, 3],
    [1, 2],
    [3, 2],
    [4, 1],
  ])('%i errors: %i stars', (errors, stars) => expect(starsFor(errors)).toBe(stars))

  // The current word isn't counted as finished, so the last of five shows 80. A count of 0 must
  // not divide by zero.
  test('the progress is the share of finished words', () => {
    const places = [0, 1, 2, 3, 4].map((index) => progressOf({ ...startDictation(), index }, 5))
    expect(places).toEqual([0, 20, 40, 60, 80])
    expect(progressOf(startDictation(), 0)).toBe(0)
  })
})
