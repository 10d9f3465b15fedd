const VOWEL_SET = new Set('aeiouAEIOU')

/** Returns the letters of a word. The `kind` decides how the card shows them: vowels are red. */
export const lettersOf = (word: string) =>
  [...word].map((text) => ({ text, kind: text === ' ' ? 'space' : VOWEL_SET.has(text) ? 'vowel' : 'other' }))

/** Returns the font size, in design units, at which a word fits on the card. Behind an extra long word, the card draws one more line. */
export function writingOf(word: string) {
  const { length } = word
  const isLong = length > 14
  return { size: Math.min(isLong ? 64 : 96, Math.floor(1050 / Math.max(1, length))), isExtraLong: length > 22 }
}
