/*
 * What there is to learn: words and the textbooks made of them. Files of words and books stand
 * beside this one; everything else asks here.
 */
import { makeBooks, makeLongBook } from './books'
import { readCategories } from './words'

export interface Word {
  id: number
  name: string
  /** The spelling in chunks, "win/dow"; empty for a word that is learned whole. */
  chunks: string
  /** Phonetic transcription without slashes, and the same in chunks that go with `chunks`. */
  british: string
  american: string
  britishChunks: string
  americanChunks: string
  paraphrase: string
  /** Name of its coloured drawing. */
  icon: string
  example: string
  exampleTranslation: string
}

export interface Category {
  id: number
  name: string
  englishName: string
  icon: string
  words: Word[]
}

export interface WordGroup {
  id: number
  unitId: number
  bookId: number
  /** 1-based place of the unit in its book, and of the group in its unit. */
  uindex: number
  rindex: number
  words: Word[]
}

export interface Unit {
  id: number
  bookId: number
  name: string
  groups: WordGroup[]
}

export interface Book {
  id: number
  name: string
  subjectId: number
  subjectName: string
  gradeId: number
  gradeName: string
  editionId: number
  editionName: string
  units: Unit[]
}

/** The pieces a word is spelled from; a few words are cut by "\", as older content is. */
export const chunksOf = ({ chunks }: Word) => (chunks ? chunks.split(/[/\\]/) : [])

const byId = <Item extends { id: number }>(items: Item[]) => new Map(items.map((item) => [item.id, item]))

export const categories: Category[] = readCategories()

/** The textbooks that can be chosen. */
export const books: Book[] = makeBooks(categories)
/** A thousand levels, for measuring; no list offers it. */
export const longBook: Book = makeLongBook(categories)

export const groupsOf = (book: Book) => book.units.flatMap(({ groups }) => groups)

const wordsById = byId(categories.flatMap(({ words }) => words))
const booksById = byId([...books, longBook])
const groupsById = byId([...booksById.values()].flatMap(groupsOf))

export const wordById = (id: number): Word | undefined => wordsById.get(id)
export const bookById = (id: number): Book | undefined => booksById.get(id)
export const groupById = (id: number): WordGroup | undefined => groupsById.get(id)
