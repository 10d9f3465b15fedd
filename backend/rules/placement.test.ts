import { expect, test } from 'vitest'
import { MOST_WORDS, placementOf } from './placement'

const STAGES = 18

/** A child who knows every word up to a stage and none above it; the answers at the places `odd` go the other way. */
function take(known: number, odd: number[] = []) {
  const answers: boolean[] = []
  let state = placementOf(answers, STAGES)
  while (!state.finished) {
    const knows = state.stage <= known
    answers.push(odd.includes(answers.length) ? !knows : knows)
    state = placementOf(answers, STAGES)
  }
  return { reached: state.reached, words: answers.length }
}

test.each([-1, 0, 2, 7, 12, 17])('a child who knows the words up to stage %i is placed there', (known) => {
  const { reached, words } = take(known)
  expect(reached).toBe(known)
  expect(words).toBeLessThanOrEqual(MOST_WORDS)
})

test.each([
  ['four slips on the way up', 12, [2, 7, 12, 17]],
  ['two lucky guesses at the start', -1, [0, 1]],
])('%s do not change the place', (_, known, odd) => {
  expect(take(known, odd).reached).toBe(known)
})
