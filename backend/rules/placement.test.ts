// @vitest-environment node
import { expect, test } from 'vitest'
import { MOST_WORDS, placementOf } from './placement'

const STAGES = 18

/** A child who knows every word up to a stage and none above it. */
function take(known: number) {
  const answers: boolean[] = []
  let state = placementOf(answers, STAGES)
  while (!state.finished) {
    answers.push(state.stage <= known)
    state = placementOf(answers, STAGES)
  }
  return { reached: state.reached, words: answers.length }
}

test.each([-1, 0, 2, 7, 12, 17])('a child who knows the words up to stage %i is placed there', (known) => {
  const { reached, words } = take(known)
  expect(reached).toBe(known)
  expect(words).toBeLessThanOrEqual(MOST_WORDS)
})
