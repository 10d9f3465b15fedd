import { books, type Book, type Unit } from './index'

/* The sentence levels: one for each unit of a textbook, made of what the unit's words are used in. */

export interface Sentence {
  id: number
  english: string
  chinese: string
}

/** It has the id and the name of its unit. */
export interface SentenceText {
  id: number
  bookId: number
  name: string
  sentences: Sentence[]
}

const MOST_SENTENCES = 6
/** Signs that the blocks of the game don't show. */
const LOST_IN_BLOCKS = /[-"“”]/

const lengthOf = ({ english }: Sentence) => english.split(' ').length

/** Examples from all over the unit, the short ones first. */
function textOf({ id, bookId, name, groups }: Unit): SentenceText {
  const examples = groups
    .flatMap(({ words }) => words)
    .map((word) => ({ id: word.id, english: word.example, chinese: word.exampleTranslation }))
    .filter(({ english }) => !LOST_IN_BLOCKS.test(english))
  const count = Math.min(examples.length, MOST_SENTENCES)
  const chosen = Array.from({ length: count }, (_, index) => examples[Math.floor((index * examples.length) / count)]!)
  return { id, bookId, name, sentences: chosen.toSorted((one, other) => lengthOf(one) - lengthOf(other)) }
}

const textsByBook = new Map(books.map(({ id, units }) => [id, units.map(textOf)]))

export const sentenceTextsOf = ({ id }: Book) => textsByBook.get(id) ?? []
