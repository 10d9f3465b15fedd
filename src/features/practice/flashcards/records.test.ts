/*
 * Checks the flashcard helpers that clean up server answers, page parameters and stored records.
 * They are called directly with literal values, so no case needs a page, a request or stored data.
 * Most cases cover missing, malformed or out-of-range input.
 */
import { expect, test } from 'vitest'
import type { DictionaryWord } from '@/api/dictionaryWord'
import { lettersOf } from './letters'
import { audibleAccent, formatPhonetic, getWordDefinitionText, resolveCategoryName } from './records'
import { startOfStudy, toValidSettings } from './stored'
import { completePage } from './useCardList'

const words = (count: number) => Array.from({ length: count }, (_, id) => ({ id }) as DictionaryWord)

// The page asks for category 12 each time. A stored name counts only if its record has that id;
// otherwise the decoded parameter is used. "100% fun" holds a malformed escape and must come back
// unchanged.
test.for([
  ['of the tapped category', { id: 12, name: ' 水果 ' }, '蔬菜', '水果'],
  ['another category was tapped', { id: 13, name: '蔬菜' }, '水果', '水果'],
  ['without Chinese characters', undefined, 'Food & drinks', 'Food & drinks'],
  ['encoded twice', undefined, '%E6%B0%B4%E6%9E%9C', '水果'],
  ['not encoded', undefined, '100% fun', '100% fun'],
  ['unknown', undefined, undefined, ''],
] as const)('the name of a category: %s', ([, stored, parameter, name]) => {
  expect(resolveCategoryName(12, stored, parameter)).toBe(name)
})

test('phonetics get brackets, meanings follow the part of speech, and letters are sorted into vowels and others', () => {
  expect(['ˈæpl', '/ˈæpl/', '[ˈæpl]', ' ', undefined].map(formatPhonetic)).toEqual(['[ˈæpl]', '/ˈæpl/', '[ˈæpl]', '', ''])
  expect(getWordDefinitionText({ partOfSpeech: 'n.', definition: '苹果' })).toBe('n.苹果')
  expect(getWordDefinitionText({ definition: '苹果' })).toBe('苹果')
  // Capital vowels count as vowels, and "y" counts as "other".
  expect(lettersOf('Ice y').map(({ kind }) => kind)).toEqual(['vowel', 'other', 'vowel', 'space', 'other'])
})

test('a word without a recording in the preferred accent is played in the other one', () => {
  // The blank British address must count as no recording, or the American one would not be chosen.
  const american = { usAudioUrl: 'us.mp3', ukAudioUrl: ' ' } as DictionaryWord
  expect(audibleAccent(american, 'uk')).toBe('us')
  expect(audibleAccent({ ...american, ukAudioUrl: 'uk.mp3' }, 'uk')).toBe('uk')
  expect(audibleAccent({} as DictionaryWord, 'us')).toBeUndefined()
})

// An index in the address is clamped to 0–4, so 9 gives 4. If it is missing or not a number, the
// stored index 2 applies.
test.for([
  [{ index: '9' }, 4],
  [{ index: '-3' }, 0],
  [{}, 2],
  [{ index: 'x' }, 2],
] as const)('a study of 5 words opened with %j starts at %i', ([query, index]) => {
  expect(startOfStudy({ list: words(5), index: 2 }, query).index).toBe(index)
})

test('the category in the address takes precedence over the stored one, and without a stored record the study is empty', () => {
  expect(startOfStudy({ list: words(1), categoryId: 12 }, { id: '13' }).categoryId).toBe(13)
  expect(startOfStudy({ list: words(1), categoryId: 12 }, {}).categoryId).toBe(12)
  // With an empty list the upper limit is -1, so index 3 first becomes -1 and is then raised to 0.
  expect(startOfStudy(undefined, { index: '3' })).toEqual({ list: [], index: 0, categoryId: 0, pageNum: 1, listFinished: false, total: 0 })
})

test('invalid settings are replaced by the defaults', () => {
  const defaults = { switchMode: 'manual', playTimes: 2, voiceEvalEnabled: false }
  // Each setting is checked separately and without conversion: the string "3" and the number 1 are
  // rejected, while "auto" survives.
  expect(toValidSettings({ switchMode: 'auto', playTimes: '3', voiceEvalEnabled: 1 })).toEqual({ ...defaults, switchMode: 'auto' })
  expect(toValidSettings('auto')).toEqual(defaults)
})

// Each answer is for page 2, with 60 as the earlier total. A full page of 20 leaves `totalPage` at
// 0, while 19 words or no answer make page 2 the last.
test.for([
  [
    { list: words(20), total: 45 },
    { total: 45, totalPage: 0 },
  ],
  [
    { list: words(19), total: 45 },
    { total: 45, totalPage: 2 },
  ],
  [
    { list: words(20), totalPage: 3 },
    { total: 60, totalPage: 3 },
  ],
  [null, { total: 60, totalPage: 2 }],
] as const)('numbers that the server omits are added', ([answer, expected]) => {
  expect(completePage(answer as Parameters<typeof completePage>[0], 2, 60)).toMatchObject(expected)
})
