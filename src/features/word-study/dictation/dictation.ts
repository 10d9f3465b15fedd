import { applyKey, type Typing } from '@/shared/keyboard/typing'

/** The state of a dictation: the child hears a list of words, one by one, and types them. */
export interface Dictation {
  /** The index of the current word. */
  index: number
  /** 'right' or 'wrong' after the answer was checked. 'analysis': the child reads about the word before typing it again. */
  step: 'writing' | 'right' | 'wrong' | 'analysis'
  answer: Typing
  /** The number of wrong answers to all words. */
  errors: number
  /** For each word that was answered: whether the first answer was right. */
  firstTries: readonly boolean[]
}

const NOTHING: Typing = { text: '', cursor: 0 }

export const startDictation = (): Dictation => ({ index: 0, step: 'writing', answer: NOTHING, errors: 0, firstTries: [] })

/**
 * Makes answers comparable: case and outer spaces don't matter. Characters that the keyboard lacks equal those that it has, or the child
 * could not finish the word: "café…" → "cafe...", "（" → "(".
 */
const normalise = (text: string | null | undefined) =>
  (text ?? '')
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .replace(/[‘’]/g, "'")
    .replace(/[“”]/g, '"')
    .replace(/[‐-―]/g, '-')
    .toLowerCase()
    .trim()

export function check(dictation: Dictation, name: string | null | undefined): Dictation {
  const { index, answer, errors, firstTries } = dictation
  const right = normalise(answer.text) === normalise(name)
  return {
    ...dictation,
    step: right ? 'right' : 'wrong',
    errors: errors + Number(!right),
    firstTries: firstTries.length > index ? firstTries : [...firstTries, right],
  }
}

export const nextWord = (dictation: Dictation): Dictation => ({
  ...dictation,
  index: dictation.index + 1,
  step: 'writing',
  answer: NOTHING,
})

export const openAnalysis = (dictation: Dictation): Dictation => ({ ...dictation, step: 'analysis', answer: NOTHING })

/** Lets the child answer the same word again. The text stays. */
export const writeAgain = (dictation: Dictation): Dictation => ({ ...dictation, step: 'writing' })

export const typeKey = (dictation: Dictation, code: string): Dictation => ({ ...dictation, answer: applyKey(dictation.answer, code) })

export const moveCursor = (dictation: Dictation, cursor: number): Dictation => ({ ...dictation, answer: { ...dictation.answer, cursor } })

/** Returns the percentage of finished words. */
export const progressOf = ({ index }: Dictation, count: number) => Math.floor((index / Math.max(count, 1)) * 100)

/** Returns the stars for the number of wrong answers in the whole dictation. */
export function starsFor(errors: number) {
  if (errors === 0) return 3
  return errors <= 3 ? 2 : 1
}

/** Returns the coins: one for each word whose first answer was right. */
export const coinsFor = ({ firstTries }: Dictation) => firstTries.filter(Boolean).length
