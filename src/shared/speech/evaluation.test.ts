/*
 * Pins the score rules at their boundaries and the completeness check of the signature, with plain
 * calls and no mocks.
 */
import { expect, test } from 'vitest'
import { completeSignature, evalAppOf, fallbackEvalScore, liftEvalScore } from './evaluation'

test.each([
  [0, 0],
  [59, 59],
  [60, 90],
  [69, 99],
  [70, 100],
  [89, 100],
  [90, 90],
  [100, 100],
])('an `overall` of %i is shown as the score %i', (overall, score) => expect(liftEvalScore(overall)).toBe(score))

test('a made-up score is between 60 and 80', () => {
  // The injected 0 and 0.9999 cover both ends of `Math.random`: floor(0.9999 * 21) is 20, and 60 +
  // 20 gives 80.
  expect(fallbackEvalScore(() => 0)).toBe(60)
  expect(fallbackEvalScore(() => 0.9999)).toBe(80)
})

test('a signature without user or `sig` is not sent', () => {
  const signature = { sig: 's', timestamp: '1' }
  expect(evalAppOf(completeSignature(signature, 7))).toMatchObject({ sig: 's', timestamp: '1', alg: 'sha256', userId: '7' })
  expect(evalAppOf(completeSignature(signature, undefined))).toBeUndefined()
  expect(evalAppOf(completeSignature({ ...signature, sig: '' }, 7))).toBeUndefined()
})
