/*
 * Checks the colours generated for charts, the conversion between hexadecimal and RGB colours, and
 * the start angle of a ring with two slices.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { computedStartAngle } from './measures'
import { generateColors, hexToRgb, rgbToHex } from './palette'

afterEach(() => vi.restoreAllMocks())

test('the palette begins with its nine base colours, and no colour appears twice', () => {
  // Asking for 0 colours still returns the whole base palette.
  const base = generateColors(0)
  const many = generateColors(40)
  expect(base).toHaveLength(9)
  expect(many.slice(0, 9)).toEqual(base)
  expect(new Set(many).size).toBe(40)
  for (const color of many) expect(color).toMatch(/^#[\da-f]{6}$/)
})

test.each([
  ['#ff0000', '#ff9900'],
  ['#000080', '#9900ff'],
  ['#808080', '#c08d41'],
])('a colour similar to %s is %s', (model, variant) => {
  // A fixed random number makes the generated variant predictable.
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  expect(generateColors(2, [model])).toEqual([model, variant])
})

test('converts colours of six hexadecimal digits', () => {
  expect(['#5470C6', '#abc', '5470c6'].map(hexToRgb)).toEqual([[84, 112, 198], null, null])
  expect(rgbToHex(255, 0, 16)).toBe('#ff0010')
})

// For 3 and 1 the angle is 180 * 3 / 4 = 135. One missing or zero slice gives 0, two give -90.
test.each([
  [3, 1, 135],
  [2, 2, 90],
  [0, 5, 0],
  [5, undefined, 0],
  [0, 0, -90],
])('a ring of %s and %s starts at %s', (first, second, angle) => expect(computedStartAngle(first, second)).toBe(angle))
