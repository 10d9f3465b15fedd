import type { PhoneticItem } from '@/api/phonetic'
import type { EvalStartMessage } from '@/shared/speech/evaluation'

/* Translates phonetic symbols into the codes that the speech service uses for sounds. */

/** Consonants that are spoken with a weak vowel when they stand alone. */
const SINGLE_CONSONANT_CODES = new Map([
  ['d', ['d', 'ax']],
  ['l', ['l', 'ax']],
])

/**
 * Symbols and their codes. The first match counts, so "i" comes after "iː". Characters that look alike have an entry each: U+04D9 is the
 * Cyrillic schwa, U+0261 the script g.
 */
// prettier-ignore
const SYMBOL_CODES: [symbol: string, codes: string][] = [
  ['juː', 'y uw'], ['uː', 'uw'], ['u:', 'uw'], ['ɑː', 'aa'], ['ɑ:', 'aa'], ['aː', 'aa'],
  ['ɔː', 'ao'], ['ɔ:', 'ao'], ['iː', 'iy'], ['i:', 'iy'], ['ɜː', 'er'], ['ɜ:', 'er'],
  ['ei', 'ey'], ['eɪ', 'ey'], ['ai', 'ay'], ['aɪ', 'ay'], ['ɔi', 'oy'], ['ɔɪ', 'oy'],
  ['au', 'aw'], ['aʊ', 'aw'], ['\u04d9u', 'ow'], ['əʊ', 'ow'], ['oʊ', 'ow'],
  ['i\u04d9', 'ia'], ['ɪə', 'ia'], ['ɛ\u04d9', 'ea'], ['eə', 'ea'], ['u\u04d9', 'ua'], ['ʊ\u04d9', 'ua'],
  ['ɪr', 'ih r'], ['ir', 'ih r'], ['Ir', 'ih r'], ['ɛr', 'eh r'], ['ʊr', 'uh r'],
  ['ts', 't s'], ['dz', 'd z'], ['tʃ', 'ch'], ['tr', 't r'], ['dʒ', 'jh'], ['dr', 'd r'],
  ['i', 'ih'], ['ɪ', 'ih'], ['I', 'ih'], ['\u04d9', 'ax'], ['ə', 'ax'], ['ɔ', 'oh'], ['ɒ', 'oh'],
  ['u', 'uh'], ['ʊ', 'uh'], ['ʌ', 'ah'], ['e', 'eh'], ['ɛ', 'eh'], ['æ', 'ae'],
  ['p', 'p'], ['k', 'k'], ['m', 'm'], ['s', 's'], ['f', 'f'], ['ʃ', 'sh'], ['b', 'b'],
  ['\u0261', 'g'], ['g', 'g'], ['n', 'n'], ['z', 'z'], ['v', 'v'], ['ʒ', 'zh'],
  ['t', 't'], ['l', 'l'], ['ŋ', 'ng'], ['θ', 'th'], ['w', 'w'], ['d', 'd'],
  ['r', 'r'], ['h', 'hh'], ['ð', 'dh'], ['j', 'y'], ['o', 'ow'],
]

/** Returns the codes of a phonetic text, up to the first character without a code. */
export function disposePhoneticPronHadle(text: string): string[] {
  const ready = SINGLE_CONSONANT_CODES.get(text)
  if (ready) return [...ready]
  const list: string[] = []
  for (let rest = text; rest;) {
    const entry = SYMBOL_CODES.find(([symbol]) => rest.startsWith(symbol))
    if (!entry) break
    list.push(entry[1])
    rest = rest.slice(entry[0].length)
  }
  return list
}

/** Returns the text to score. "v" and "ʒ" are replaced by a made-up word, so that the service goes by their codes alone. */
export const refTextOf = ({ name }: Pick<PhoneticItem, 'name'>) => (name === 'v' || name === 'ʒ' ? 'xx' : name)

/** Adds the pronunciation of a symbol to the message that begins a scoring. */
export function withPronunciation(message: EvalStartMessage, { phonetic }: Pick<PhoneticItem, 'phonetic'>): EvalStartMessage {
  const pron = [disposePhoneticPronHadle((phonetic ?? '').replaceAll('/', ''))]
  return { ...message, request: { ...message.request, wordlist: [{ word: message.request.refText, pron }], gop_adjust: 0.2 } }
}
