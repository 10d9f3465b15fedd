/*
 * Checks how the chunks of a word move in and out of slots, and how the joined chunks are compared
 * with the word. Slots hold chunk indexes, not texts, so the two equal chunks of "banana" stay
 * distinct until the spelling is compared.
 */
import { expect, test } from 'vitest'
import { emptySlots, isFull, isSpelledRight, place, slotTextSize, takeOut } from './spelling'

test.each([
  [['Ice', 'cream'], 'ice-cream', true],
  [['Mr', 's'], 'Mrs.', true],
  [['so', '...', 'that'], 'so … (that)', true],
  [['ice', 'cream'], 'icecreams', false],
  [['cream', 'ice'], 'ice cream', false],
])('%j as the spelling of "%s": %s', (chunks, word, right) => {
  // Slot n holds chunk n, so the chunks are joined in the order given.
  const slots = chunks.map((_, index) => index)
  expect(isSpelledRight(slots, chunks, word)).toBe(right)
})

const banana = ['ba', 'na', 'na']
/**
 * Places chunks by index from left to right: placed(2, 0) gives [2, 0, undefined].
 */
const placed = (...chunks: number[]) => chunks.reduce(place, emptySlots(banana))

test('a chunk is placed in the first free slot, and only once', () => {
  expect(placed(2, 2, 0)).toEqual([2, 0, undefined])
  expect(isFull(placed(2, 0, 1))).toBe(true)
  expect(place(takeOut(placed(0, 1, 2), 0, banana), 0)).toEqual([0, 1, 2])
})

test.each([
  { slot: 0, then: [undefined, 0, 2] },
  { slot: 2, then: [2, 0, undefined] },
])('if one of two equal chunks is removed from slot $slot, the first of them is free again', ({ slot, then }) => {
  // For slot 0, chunk 2 is taken out of [2, 0, 1], but chunk 1 is the first "na". Slot 2 therefore
  // gets chunk 2 in exchange, and chunk 1 becomes free.
  const slots = takeOut(placed(2, 0, 1), slot, banana)
  expect(slots).toEqual(then)
  expect(isFull(place(slots, 1))).toBe(true)
})

test('equal chunks can be exchanged', () => {
  expect(isSpelledRight(placed(0, 2, 1), banana, 'banana')).toBe(true)
})

test('a word without chunks is never full', () => {
  expect(isFull(emptySlots([]))).toBe(false)
})

// 12 and 22 are the shortest lengths that get the smaller sizes. The longest chunk decides, not
// the sum.
test.each([
  [['cat'], 68],
  [['a'.repeat(12)], 50],
  [['a', 'b'.repeat(22)], 32],
])('the text size for %j is %d', (chunks, size) => {
  expect(slotTextSize(chunks)).toBe(size)
})
