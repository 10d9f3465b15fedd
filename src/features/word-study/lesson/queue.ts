import type { WordPronunciation } from '@/api/wordGroupRecord'
import { identityOf } from '@/shared/study/mistakes'

/** The words of one visit. The first of those that wait is the one on screen. */
export interface WordQueue {
  waiting: readonly WordPronunciation[]
  /** Identities of the words that are done, in the order they were done. */
  done: readonly (number | string)[]
  total: number
}

/** A word answered wrong returns as the third of those that wait. */
const RETURNS_AT = 2

export const startQueue = (words: readonly WordPronunciation[]): WordQueue => ({ waiting: words, done: [], total: words.length })

/** Takes the current word off the queue: done for good, or to come back after a wrong answer. */
export function finishWord({ waiting, done, total }: WordQueue, answeredWrong: boolean): WordQueue {
  const [word, ...rest] = waiting
  if (!word) return { waiting, done, total }
  if (answeredWrong) return { waiting: [...rest.slice(0, RETURNS_AT), word, ...rest.slice(RETURNS_AT)], done, total }
  return { waiting: rest, done: [...new Set([...done, identityOf(word)])], total }
}

/** The place of the current word among all, and how much of the way that is. */
export function progressOf({ waiting, total }: WordQueue) {
  const index = Math.min(total - waiting.length + 1, total)
  return { position: index, total, percent: total ? (index / total) * 100 : 0 }
}
