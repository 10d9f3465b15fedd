import type { WordPronunciation } from '@/api/wordGroupRecord'

/** A word of the board with what came of reading it. */
export interface SpokenWord extends WordPronunciation {
  /** The last score; none before the first. */
  overall?: number
  /** Readings that were not good enough. */
  misses: number
  /** Its card has left the board. */
  cleared: boolean
}

const GOOD_SCORE = 90
const ATTEMPTS = 3

export const toRead = (word: WordPronunciation): SpokenWord => ({ ...word, misses: 0, cleared: false })

export const isGood = (score: number | undefined) => score !== undefined && score >= GOOD_SCORE
export const attemptsLeft = ({ misses }: SpokenWord) => Math.max(ATTEMPTS - misses, 0)

/** Read well, or out of attempts. */
export const isDone = (word: SpokenWord) => isGood(word.overall) || !attemptsLeft(word)

/** What a score changes on the word that was read. */
export const scored = ({ misses }: SpokenWord, overall: number) => ({ overall, misses: misses + (isGood(overall) ? 0 : 1) })

/** The speech service knows these two sounds by another text. */
export const refTextOf = ({ name }: WordPronunciation) => (name === 'v' || name === 'ʒ' ? 'xx' : name)
