/*
 * Checks how a key code changes the text and the cursor, and which characters each row of keys
 * holds.
 */
import { expect, test } from 'vitest'
import { applyKey, KEY, keyRows } from './typing'

// Deleting at cursor 2 in "apple" removes the first "p" and moves the cursor to 1.
test.each([
  ['a letter is inserted at the cursor', 'aple', 1, 'p', 'apple', 2],
  ['a space is inserted at the cursor', 'icecream', 3, KEY.space, 'ice cream', 4],
  ['delete removes the character before the cursor', 'apple', 2, KEY.delete, 'aple', 1],
  ['delete does nothing at the start', 'apple', 0, KEY.delete, 'apple', 0],
  ['the key for upper case types nothing', 'a', 1, KEY.upper, 'a', 1],
])('%s', (_, text, cursor, code, after, index) => {
  expect(applyKey({ text, cursor }, code)).toEqual({ text: after, cursor: index })
})

test('the keys in upper case, and the symbols', () => {
  expect(keyRows({ upper: true }).map((row) => row.join(''))).toEqual(['QWERTYUIOP', 'ASDFGHJKL', 'ZXCVBNM'])
  // Symbols win over upper case when both are set.
  expect(keyRows({ upper: true, symbols: true }).map((row) => row.join(''))).toEqual(['1234567890', `-/:;_&"'~`, ',()?!.@'])
})
