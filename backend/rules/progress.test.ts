import { expect, test } from 'vitest'
import { slotOf } from './progress'

test.each([
  [0, 1, 1],
  [6, 1, 7],
  [7, 2, 1],
  [15, 3, 2],
  [-1, 0, 0],
])('level %i stands on page %i in slot %i', (index, page, position) => expect(slotOf(index, 7)).toEqual({ page, position }))
