import { books, type Book, type Unit } from './index'

/* The levels of the sentence builder: one for each unit of a textbook, with example sentences of the unit's words. */

export interface Sentence {
  id: number
  english: string
  chinese: string
}

/** The sentences of one level. Its id and name are those of the unit. */
export interface SentenceText {
  id: number
  bookId: number
  name: string
  sentences: Sentence[]
}

const MAX_SENTENCES = 6
/** The game's blocks can't show these characters: sentences with them are left out. */
const HIDDEN_CHARACTERS = /[-"“”]/

const lengthOf = ({ english }: Sentence) => english.split(' ').length

/** Picks examples at regular intervals from the whole unit, and sorts them by length. */
function textOf({ id, bookId, name, groups }: Unit): SentenceText {
  const examples = groups
    .flatMap(({ words }) => words)
    .map((word) => ({ id: word.id, english: word.example, chinese: word.exampleTranslation }))
    .filter(({ english }) => !HIDDEN_CHARACTERS.test(english))
  const count = Math.min(examples.length, MAX_SENTENCES)
  const chosen = Array.from({ length: count }, (_, index) => examples[Math.floor((index * examples.length) / count)]!)
  return { id, bookId, name, sentences: chosen.toSorted((one, other) => lengthOf(one) - lengthOf(other)) }
}

const textsByBook = new Map(books.map(({ id, units }) => [id, units.map(textOf)]))

export const sentenceTextsOf = ({ id }: Book) => textsByBook.get(id) ?? []
