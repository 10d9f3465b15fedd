/*
 * Checks the codes for phonetic texts and the scoring message that contains them.
 */
import { expect, test } from 'vitest'
import { evalStartMessage } from '@/shared/speech/evaluation'
import { disposePhoneticPronHadle, refTextOf, withPronunciation } from './phonemes'

// Only the Cyrillic schwa U+04D9 forms a pair with "ʊ"; with U+0259, each character gets its own
// code. An unknown character ends the list but keeps the codes before it.
test.each<[string, string[]]>([
  ['', []],
  ['d', ['d', 'ax']],
  ['l', ['l', 'ax']],
  ['dʒ', ['jh']],
  ['dr', ['d r']],
  ['i:', ['iy']],
  ['i', ['ih']],
  ['ɪə', ['ia']],
  ['juː', ['y uw']],
  ['tʃiː', ['ch', 'iy']],
  ['ʊ\u0259', ['uh', 'ax']],
  ['ʊ\u04d9', ['ua']],
  ['eɪx', ['ey']],
  ['xeɪ', []],
  ['constructor', []],
])('"%s" has the codes %j', (text, codes) => expect(disposePhoneticPronHadle(text)).toEqual(codes))

// The slashes around the symbol must be gone before the lookup, or no code would be found.
test.each([
  ['v', 'xx', 'v'],
  ['ʒ', 'xx', 'zh'],
  ['iː', 'iː', 'iy'],
])('"%s" is sent as "%s" with the code "%s"', (name, refText, code) => {
  const { request } = withPronunciation(evalStartMessage(refTextOf({ name })), { phonetic: `/${name}/` })
  expect(request).toMatchObject({ coreType: 'en.word.score', refText, wordlist: [{ word: refText, pron: [[code]] }], gop_adjust: 0.2 })
})
