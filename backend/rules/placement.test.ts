import { expect, test } from 'vitest'
import { MAX_WORDS, placementOf } from './placement'

const STAGES = 18

/** Takes the test as a child who knows exactly the words up to stage `known`. The answers with an index in `flipped` are reversed. */
function takeTest(known: number, flipped: number[] = []) {
  const answers: boolean[] = []
  let state = placementOf(answers, STAGES)
  while (!state.finished) {
    const knows = state.stage <= known
    answers.push(flipped.includes(answers.length) ? !knows : knows)
    state = placementOf(answers, STAGES)
  }
  return { reached: state.reached, words: answers.length }
}

test.each([-1, 0, 2, 7, 12, 17])('a child who knows the words up to stage %i is placed there', (known) => {
  const { reached, words } = takeTest(known)
  expect(reached).toBe(known)
  expect(words).toBeLessThanOrEqual(MAX_WORDS)
})

test.each([
  ['four wrong answers to known words', 12, [2, 7, 12, 17]],
  ['two right guesses at the start', -1, [0, 1]],
])('%s do not change the result', (_, known, flipped) => {
  expect(takeTest(known, flipped).reached).toBe(known)
})
