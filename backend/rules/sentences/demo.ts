import { sentenceTextsOf } from '../../content/sentences'
import type { Parent } from '../../state'
import { daysAgo } from '../ledger'
import { bookOf } from '../progress'
import { finishSentenceLevel, openSentenceLevel } from './levels'

/** How many days ago each of the current book's first levels was finished, and with how many stars. */
const FINISHED = [
  [9, 3],
  [6, 2],
  [3, 3],
] as const

export function demoSentences(parent: Parent) {
  const texts = sentenceTextsOf(bookOf(parent.bookId))
  for (const [index, [ago, star]] of FINISHED.entries()) {
    const text = texts[index]!
    finishSentenceLevel(parent, text, { star, trueNUm: text.sentences.length, useTime: 240 }, daysAgo(ago))
  }
  openSentenceLevel(parent, texts[FINISHED.length]!)
}
