/*
 * Checks how a word is split into rows, sized to the row width, and searched for its vowels and
 * chunks.
 */
import { expect, test } from 'vitest'
import { letterSize, lettersOfChunk, rowsOf } from './letters'

const texts = (name: string) => rowsOf(name, '').map((row) => row.map(({ text }) => text).join(''))

// Sizes start at 72 up to 14 characters and at 48 above that, and shrink only if a row is too
// wide. The 26 characters of "look forward to seeing you" need two rows of about 13, so the break
// is the space at index 12.
test.each([
  { name: 'cat', rows: ['cat'], size: 72 },
  { name: 'butterfly fish', rows: ['butterfly fish'], size: 72 },
  { name: 'internationalization', rows: ['internationalization'], size: 48 },
  { name: 'look forward to seeing you', rows: ['look forward', 'to seeing you'], size: 48 },
  {
    name: 'be on the way home from school with all of your friends',
    rows: ['be on the way home', 'from school with', 'all of your friends'],
    size: 48,
  },
  { name: 'mmmmwwwwmmmm', rows: ['mmmmwwwwmmmm'], size: 59 },
  { name: 'a'.repeat(30), rows: ['a'.repeat(30)], size: 35 },
])('"$name" is written in $rows.length rows, at size $size', ({ name, rows, size }) => {
  expect(texts(name)).toEqual(rows)
  expect(letterSize(name, rowsOf(name, ''))).toBe(size)
})

test('vowels are found by their index in the whole word, in any row', () => {
  // The space at a break is in no row but still counts, so the second row starts at 13.
  const vowels = rowsOf('look forward to seeing you', '1,2,24')
    .flat()
    .filter(({ isVowel }) => isVowel)
  expect(vowels.map(({ text, index }) => text + index)).toEqual(['o1', 'o2', 'o24'])
  expect(rowsOf('cat', null)[0]!.some(({ isVowel }) => isVowel)).toBe(false)
})

// Each search starts at the end of the previous chunk, which finds the second "na" at 4. "k" isn't
// in "cat", so it takes up index 0 by its length alone.
test.each([
  { name: 'banana', chunks: ['ba', 'na', 'na'], chunk: 2, letters: 'na', at: 4 },
  { name: 'ice-cream', chunks: ['ice', 'cream'], chunk: 1, letters: 'cream', at: 4 },
  { name: 'See you', chunks: ['see ', 'you'], chunk: 1, letters: 'you', at: 4 },
  { name: 'cat', chunks: ['k', 'at'], chunk: 1, letters: 'at', at: 1 },
])('chunk $chunk of "$name" is "$letters"', ({ name, chunks, chunk, letters, at }) => {
  const [start, end] = lettersOfChunk(name, chunks, chunk)
  expect([start, name.slice(start, end)]).toEqual([at, letters])
})
