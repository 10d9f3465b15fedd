import { expect, test } from 'vitest'
import { KEY, keyRows, press } from './typing'

test.each([
  ['a letter goes in at the cursor', 'aple', 1, 'p', 'apple', 2],
  ['a space', 'icecream', 3, KEY.space, 'ice cream', 4],
  ['delete takes the character before the cursor', 'apple', 2, KEY.delete, 'aple', 1],
  ['delete at the start', 'apple', 0, KEY.delete, 'apple', 0],
  ['a command types nothing', 'a', 1, KEY.upper, 'a', 1],
])('%s', (_, text, cursor, code, after, index) => {
  expect(press({ text, cursor }, code)).toEqual({ text: after, cursor: index })
})

test('the rows of each set of keys', () => {
  expect(keyRows({ upper: true }).map((row) => row.join(''))).toEqual(['QWERTYUIOP', 'ASDFGHJKL', 'ZXCVBNM'])
  expect(keyRows({ upper: true, symbols: true }).map((row) => row.join(''))).toEqual(['1234567890', `-/:;_&"'~`, ',()?!.@'])
})
