import type { WordPronunciation } from '@/api/wordGroupRecord'

/** A word of the game, with the result of reading it aloud. */
export interface SpokenWord extends WordPronunciation {
  /** The last score. */
  overall?: number
  failedAttempts: number
  /** Whether its card was removed from the board. */
  cleared: boolean
}

const MIN_GOOD_SCORE = 90
const MAX_ATTEMPTS = 3

export const toSpokenWord = (word: WordPronunciation): SpokenWord => ({ ...word, failedAttempts: 0, cleared: false })

export const isGood = (score: number | undefined) => score !== undefined && score >= MIN_GOOD_SCORE
export const attemptsLeft = ({ failedAttempts }: SpokenWord) => Math.max(MAX_ATTEMPTS - failedAttempts, 0)

/** Whether the word was read well, or has no attempts left. */
export const isDone = (word: SpokenWord) => isGood(word.overall) || !attemptsLeft(word)

/** Returns the fields of the word that change with a new score. */
export const resultOf = ({ failedAttempts }: SpokenWord, overall: number) => ({
  overall,
  failedAttempts: failedAttempts + (isGood(overall) ? 0 : 1),
})

/** Returns the text that the speech service is to score. It expects "xx" for the single sounds "v" and "ʒ". */
export const refTextOf = ({ name }: WordPronunciation) => (name === 'v' || name === 'ʒ' ? 'xx' : name)
