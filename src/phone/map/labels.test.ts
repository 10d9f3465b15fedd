/*
 * Checks exact label positions; label and marker centres 26 pixels apart vertically, half of 28 +
 * 20 plus the gap of 2, just count as free.
 */
import { expect, test } from 'vitest'
import { spreadLabels } from './labels'

const marker = (x: number, y: number) => ({ x, y, width: 16, height: 20 })
const label = (x: number, y: number) => ({ x, y, width: 160, height: 28 })

test('labels with room stay; one that would cover another goes to the other side of its marker', () => {
  const spread = spreadLabels([label(0, -26), label(40, -26), label(400, -26)], [marker(0, 0), marker(40, 0), marker(400, 0)])
  expect(spread).toEqual([label(0, -26), label(40, 32), label(400, -26)])
})

test('a label gives way to a marker, unless there is no room at all', () => {
  // 96 pixels sideways count as 32, which ties with 32 down; the smaller x is tried first.
  expect(spreadLabels([label(0, -26)], [marker(0, 0), marker(30, -30)])).toEqual([label(-96, 0)])
  expect(spreadLabels([label(0, -26)], [{ x: 0, y: 0, width: 900, height: 900 }])).toEqual([label(0, -26)])
})
