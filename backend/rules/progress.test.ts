/*
 * Checks 1-based paging with seven levels per page; index -1, no level, gives zeros.
 */
import { expect, test } from 'vitest'
import { pagePositionOf } from './progress'

test.each([
  [0, 1, 1],
  [6, 1, 7],
  [7, 2, 1],
  [15, 3, 2],
  [-1, 0, 0],
])('the level with index %i is on page %i at position %i', (index, page, position) =>
  expect(pagePositionOf(index, 7)).toEqual({ page, position }),
)
