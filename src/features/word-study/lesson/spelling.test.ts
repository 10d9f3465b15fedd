import { expect, test } from 'vitest'
import { emptySlots, isFull, isSpelledRight, place, slotTextSize, takeOut } from './spelling'

test.each([
  [['Ice', 'cream'], 'ice-cream', true],
  [['Mr', 's'], 'Mrs.', true],
  [['so', '...', 'that'], 'so … (that)', true],
  [['ice', 'cream'], 'icecreams', false],
  [['cream', 'ice'], 'ice cream', false],
])('slots holding %j for "%s": %s', (chunks, word, right) => {
  const slots = chunks.map((_, index) => index)
  expect(isSpelledRight(slots, chunks, word)).toBe(right)
})

const banana = ['ba', 'na', 'na']
const placed = (...chunks: number[]) => chunks.reduce(place, emptySlots(banana))

test('a chunk goes into the first free slot, once', () => {
  expect(placed(2, 2, 0)).toEqual([2, 0, undefined])
  expect(isFull(placed(2, 0, 1))).toBe(true)
  expect(place(takeOut(placed(0, 1, 2), 0, banana), 0)).toEqual([0, 1, 2])
})

test.each([
  { slot: 0, then: [undefined, 0, 2] },
  { slot: 2, then: [2, 0, undefined] },
])('of two chunks with one text the first is free again: slot $slot', ({ slot, then }) => {
  const slots = takeOut(placed(2, 0, 1), slot, banana)
  expect(slots).toEqual(then)
  expect(isFull(place(slots, 1))).toBe(true)
})

test('of two chunks with the same text either one completes the word', () => {
  expect(isSpelledRight(placed(0, 2, 1), banana, 'banana')).toBe(true)
})

test('a word without chunks is never full', () => {
  expect(isFull(emptySlots([]))).toBe(false)
})

test.each([
  [['cat'], 68],
  [['a'.repeat(12)], 50],
  [['a', 'b'.repeat(22)], 32],
])('%j is written at %d', (chunks, size) => {
  expect(slotTextSize(chunks)).toBe(size)
})
