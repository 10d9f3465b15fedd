/*
 * Checks how split strings, symbols and recordings are matched up by index into the chunks of a
 * word, for either accent.
 */
import { expect, test } from 'vitest'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { analysedChunks, chunksOf, pronunciationOf } from './pronunciation'

// A slash takes precedence, so the backslash in "a/b\c" stays in its chunk. Blank pieces, as
// around "/ice/ /cream/", are dropped.
test.each([
  ['win/dow', ['win', 'dow']],
  ['win\\dow', ['win', 'dow']],
  ['a/b\\c', ['a', 'b\\c']],
  ['/ice/ /cream/', ['ice', 'cream']],
  ['cat', ['cat']],
  ['', []],
  [undefined, []],
])('"%s" has the chunks %j', (split, chunks) => {
  expect(chunksOf(split)).toEqual(chunks)
})

/**
 * Has a recording of the whole word only in British (type 1), and no path for the second American
 * chunk, which must stay as '' so that "a2" keeps index 2.
 */
const tomato = {
  name: 'tomato',
  wordSplit: 'to/ma/to',
  phoneticBritish: 'təˈmɑːtəʊ',
  phoneticAmerican: 'təˈmeɪtoʊ',
  phoneticBritishSplit: 'tə/mɑː/təʊ',
  phoneticAmericanSplit: 'tə/meɪ/toʊ',
  wordAudioVoList: [{ type: 1, url: 'british.mp3' }],
  wordBritishSplitAudioVOList: [{ audioPath: 'b0' }, { audioPath: 'b1' }, { audioPath: 'b2' }],
  wordAmericanSplitAudioVOList: [{ audioPath: 'a0' }, { audioPath: '' }, { audioPath: 'a2' }],
} as WordPronunciation

test('the symbols and recordings of a word depend on the accent', () => {
  expect(pronunciationOf(tomato, 1)).toMatchObject({
    accent: '英',
    phonetic: 'təˈmɑːtəʊ',
    audio: 'british.mp3',
    chunkAudios: ['b0', 'b1', 'b2'],
  })
  expect(pronunciationOf(tomato, 2)).toMatchObject({ accent: '美', phonetic: 'təˈmeɪtoʊ', chunkAudios: ['a0', '', 'a2'] })
  expect(pronunciationOf(tomato, 2).parts[1]).toEqual({ chunk: 'ma', phonetic: 'meɪ' })
})

test('the chunks after a blank chunk have their own symbols and recordings', () => {
  // All three lists have a blank at index 1. Removing it from the chunks before they are matched
  // would give "cream" the blank symbol and recording.
  const word = { wordSplit: 'ice/ /cream', phoneticBritishSplit: 'aɪs/ /kriːm' } as WordPronunciation
  expect(analysedChunks(word, ['a0', '', 'a2'])).toEqual([
    { text: 'ice', sound: 'aɪs', audio: 'a0' },
    { text: 'cream', sound: 'kriːm', audio: 'a2' },
  ])
})

test('a silent chunk has no symbols, and the others keep theirs', () => {
  // The leading slash gives an empty first symbol, which pairs with "k" and keeps "n" at index 1.
  const { parts } = pronunciationOf({ wordSplit: 'k/n/igh/t', phoneticBritishSplit: '/n/aɪ/t' } as WordPronunciation, 1)
  expect(parts.map(({ chunk, phonetic }) => chunk + phonetic)).toEqual(['k', 'nn', 'ighaɪ', 'tt'])
})

test('a word can have recordings in the other accent only', () => {
  expect(pronunciationOf(tomato, 2)).toMatchObject({ isSpoken: true, audio: '' })
})

test('a record with only a name has no recordings and no chunks', () => {
  const pronunciation = pronunciationOf({ name: 'tomato' } as WordPronunciation, 1)
  expect(pronunciation).toMatchObject({ isSpoken: false, audio: '', phonetic: '', chunks: [], chunkAudios: [], parts: [] })
})
