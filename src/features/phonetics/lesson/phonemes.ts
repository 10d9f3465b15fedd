import type { PhoneticItem } from '@/api/phonetic'
import type { EvalStartMessage } from '@/shared/speech/evaluation'

/* How the speech service is told what a symbol sounds like. */

/** Said alone, these two come with a light vowel. */
const phoneticConfigMenu = new Map([
  ['d', ['d', 'ax']],
  ['l', ['l', 'ax']],
])

/**
 * Symbols and the service's codes for them; each stands after the longer ones that begin with it. Look-alikes are
 * entries of their own: U+04D9 is the Cyrillic schwa, U+0261 the script g.
 */
// prettier-ignore
const phoneticMenu: [symbol: string, codes: string][] = [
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

/** The codes of a phonetic text, up to the first sign that has none. */
export function disposePhoneticPronHadle(text: string): string[] {
  const ready = phoneticConfigMenu.get(text)
  if (ready) return [...ready]
  const list: string[] = []
  for (let rest = text; rest;) {
    const entry = phoneticMenu.find(([symbol]) => rest.startsWith(symbol))
    if (!entry) break
    list.push(entry[1])
    rest = rest.slice(entry[0].length)
  }
  return list
}

/** Two symbols go under a made-up word, so that only their codes tell how they sound. */
export const refTextOf = ({ name }: Pick<PhoneticItem, 'name'>) => (name === 'v' || name === 'ʒ' ? 'xx' : name)

/** The start message of a symbol: the usual one, with the symbol's pronunciation. */
export function withPronunciation(usual: EvalStartMessage, { phonetic }: Pick<PhoneticItem, 'phonetic'>): EvalStartMessage {
  const pron = [disposePhoneticPronHadle((phonetic ?? '').replaceAll('/', ''))]
  return { ...usual, request: { ...usual.request, wordlist: [{ word: usual.request.refText, pron }], gop_adjust: 0.2 } }
}
