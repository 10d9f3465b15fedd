/**
 * Phonetic symbols and their ARPAbet codes, in which the speech program takes sounds. Longer symbols come first: "eə" must be found
 * before "e".
 */
const CODES: [symbols: string, codes: string][] = [
  ['aɪə', 'ay ax'],
  ['aʊə', 'aw ax'],
  ['ɜːr', 'er'],
  ['ər', 'er'],
  ['tʃ', 'ch'],
  ['dʒ', 'jh'],
  ['aɪ', 'ay'],
  ['aʊ', 'aw'],
  ['ɔɪ', 'oy'],
  ['eɪ', 'ey'],
  ['əʊ', 'ow'],
  ['oʊ', 'ow'],
  ['ɪə', 'ih ax'],
  ['eə', 'eh ax'],
  ['ʊə', 'uh ax'],
  ['ɜː', 'er'],
  ['ɑː', 'aa'],
  ['ɔː', 'ao'],
  ['iː', 'iy'],
  ['uː', 'uw'],
  ['i', 'iy'],
  ['u', 'uw'],
  ['ɪ', 'ih'],
  ['ʊ', 'uh'],
  ['e', 'eh'],
  ['æ', 'ae'],
  ['ʌ', 'ah'],
  ['ɒ', 'ao'],
  ['ə', 'ax'],
  ['ŋ', 'ng'],
  ['θ', 'th'],
  ['ð', 'dh'],
  ['ʃ', 'sh'],
  ['ʒ', 'zh'],
  ['j', 'y'],
  ['h', 'hh'],
  ...[...'bdfgklmnprstvwz'].map((letter): [string, string] => [letter, letter]),
]

const VOWEL = /^[aeiou]/

/**
 * Returns the ARPAbet codes of phonetic symbols: "tʃeə" → ["ch", "eh", "ax"]. Consonants without a vowel get an "ax" (/ə/), as they
 * could hardly be heard otherwise.
 */
export function toArpabet(symbols: string): string[] {
  const codes: string[] = []
  for (let index = 0; index < symbols.length;) {
    const [symbol, code] = CODES.find(([start]) => symbols.startsWith(start, index)) ?? [symbols[index]!, '']
    if (code) codes.push(...code.split(' '))
    index += symbol.length
  }
  if (codes.some((code) => VOWEL.test(code))) return codes
  // The "ax" is added before a final l, m or n, as in "apple" and "cousin", and otherwise at the end.
  const last = codes.at(-1)!
  return codes.length > 1 && /^[lmn]$/.test(last) ? [...codes.slice(0, -1), 'ax', last] : [...codes, 'ax']
}
