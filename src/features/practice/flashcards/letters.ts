const VOWEL_SET = new Set('aeiouAEIOU')

/** The letters of a word as they are written on the card. */
export const lettersOf = (word: string) =>
  [...word].map((text) => ({ text, kind: text === ' ' ? 'space' : VOWEL_SET.has(text) ? 'vowel' : 'other' }))

/** How large a word is written, in design units: long words smaller, and none beyond the card's edge. */
export function writingOf(word: string) {
  const { length } = word
  const isLong = length > 14
  return { size: Math.min(isLong ? 64 : 96, Math.floor(1050 / Math.max(1, length))), isExtraLong: length > 22 }
}
