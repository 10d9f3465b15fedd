/*
 * Turns Chinese meanings into audio paths and back into the text to speak, then checks the
 * phonemes that the Mandarin voice gives for it.
 */
import { expect, test } from 'vitest'
import { categories } from '../content'
import { phonemesOf } from './mandarin'
import { meaningAudioOf, utteranceAt } from './speech'

const spokenTextOf = (paraphrase: string) => utteranceAt(decodeURIComponent(meaningAudioOf(paraphrase)))!.content

test.each([
  ['n. 苹果', 'phiŋkuo'],
  ['n. 银行', 'jinχɑŋ'],
  ['n. 雨 v. 下雨', 'jy ɕiɑjy'],
])('"%s" is read as %s, without its part of speech', (paraphrase, sounds) => {
  const clauses = phonemesOf(spokenTextOf(paraphrase)).trim().split('\n')
  // Underscores, spaces, stress marks, digits and "ɜ" are removed, so only the remaining sounds
  // count. One space separates the clauses.
  expect(clauses.map((clause) => clause.replace(/[_ ˈˌ\dɜ]/g, '')).join(' ')).toBe(sounds)
})

test('every meaning is read in Mandarin, no part of it in English', { timeout: 60000 }, () => {
  const meanings = categories.flatMap(({ words }) => words.map(({ paraphrase }) => spokenTextOf(paraphrase)))
  expect(meanings.filter((meaning) => phonemesOf(meaning).includes('(en)'))).toEqual([])
})
