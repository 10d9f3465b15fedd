import type { WordPronunciation } from '@/api/wordGroupRecord'
import { wordIdOf } from '@/shared/study/mistakes'

/** The words of a lesson. */
export interface WordQueue {
  /** The words that are not done yet. The first one is on the screen. */
  remaining: readonly WordPronunciation[]
  /** The ids of the finished words, in the order in which the child finished them. */
  done: readonly (number | string)[]
  total: number
}

/** How many other words come before a word that was answered wrong is repeated. */
const WORDS_BEFORE_RETRY = 2

export const startQueue = (words: readonly WordPronunciation[]): WordQueue => ({ remaining: words, done: [], total: words.length })

/** Removes the current word from the queue, or moves it further back after a wrong answer. */
export function finishWord({ remaining, done, total }: WordQueue, answeredWrong: boolean): WordQueue {
  const [word, ...rest] = remaining
  if (!word) return { remaining, done, total }
  if (answeredWrong) return { remaining: [...rest.slice(0, WORDS_BEFORE_RETRY), word, ...rest.slice(WORDS_BEFORE_RETRY)], done, total }
  return { remaining: rest, done: [...new Set([...done, wordIdOf(word)])], total }
}

/** Returns the position of the current word, counted from 1, and the progress in per cent. */
export function progressOf({ remaining, total }: WordQueue) {
  const position = Math.min(total - remaining.length + 1, total)
  return { position, total, percent: total ? (position / total) * 100 : 0 }
}
