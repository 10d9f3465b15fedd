/*
 * Pins the error codes offered for each kind of item, in table order, where "9" follows "10".
 */
import { expect, test } from 'vitest'
import { errorTypesOf } from './errorTypes'

test('which errors can be reported for a word, a sentence and an article', () => {
  const codes = [1, 2, 4].map((kind) => errorTypesOf(kind).map(({ code }) => code))
  expect(codes).toEqual([
    ['1', '2', '3', '4', '5', '6', '9'],
    ['7', '8', '9'],
    ['4', '5', '7', '8', '10', '9'],
  ])
})
