/** Phonetic symbols and what the speaker calls these sounds; longer ones stand first. */
const PHONES: [symbols: string, phones: string][] = [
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

/** The sounds of a chunk in the speaker's words. Consonants alone get the light vowel that makes them heard. */
export function phonesOf(symbols: string): string[] {
  const phones: string[] = []
  for (let index = 0; index < symbols.length;) {
    const [symbol, sounds] = PHONES.find(([start]) => symbols.startsWith(start, index)) ?? [symbols[index]!, '']
    if (sounds) phones.push(...sounds.split(' '))
    index += symbol.length
  }
  if (phones.some((phone) => VOWEL.test(phone))) return phones
  // "pl" of "apple" and "zn" of "cousin" carry it before their last sound, "st" behind.
  const last = phones.at(-1)!
  return phones.length > 1 && /^[lmn]$/.test(last) ? [...phones.slice(0, -1), 'ax', last] : [...phones, 'ax']
}
