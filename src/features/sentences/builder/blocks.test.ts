/*
 * Checks how a sentence is cut into blocks, how placed words are judged and how mistakes become
 * stars.
 */
import { expect, test } from 'vitest'
import { countWrongSlots, firstEmptySlot, shuffleWords, starsFor } from './blocks'

// Characters that are neither word nor listed punctuation separate words and vanish: the hyphen,
// the quotes and the "é", which leaves "caf".
test.each([
  ['Hello, Tom! How are you?', 'Hello|, Tom|! How| are| you|?'],
  ['I don’t know a well-known "café".', "I| don't| know| a| well| known| caf|."],
  ['... and then? !', '|... and| then|?!'],
  [null, ''],
])('%s is divided into words with their punctuation', (content, entries) => {
  const { oldlist, newlist } = shuffleWords(content)
  expect(oldlist.map(({ text, punct }) => `${text}|${punct}`).join(' ')).toBe(entries)
  expect([...newlist].sort((one, other) => one.originalIndex - other.originalIndex)).toEqual(oldlist.filter(({ text }) => text))
})

test('equal words can be exchanged, but not a capital letter; the first empty slot is filled next', () => {
  const { oldlist } = shuffleWords('! The the the')
  // The skipped first block holds only "!". It is no slot, so its empty place counts neither as
  // wrong nor as next.
  const [, capital, first, second] = oldlist
  expect(countWrongSlots(oldlist, [undefined, capital, second, first])).toBe(0)
  expect(countWrongSlots(oldlist, [undefined, first, capital, second])).toBe(2)
  expect(firstEmptySlot(oldlist, [undefined, capital, undefined, second])).toBe(first)
})

// Both limits are inclusive: 50 / 5 = 10 still earns three stars, and 200 / 5 = 40 still earns
// two.
test.each([
  [50, 3],
  [51, 2],
  [200, 2],
  [201, 1],
])('%i wrong slots in five sentences give %i stars', (wrong, stars) => expect(starsFor(wrong, 5)).toBe(stars))
