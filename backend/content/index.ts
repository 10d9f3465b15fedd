/*
 * What there is to learn: words and the textbooks made of them. Files of words and books stand
 * beside this one; everything else asks here.
 */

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

export const categories: Category[] = []
export const books: Book[] = []

export const wordById = (id: number): Word | undefined => categories.flatMap(({ words }) => words).find((word) => word.id === id)
export const bookById = (id: number) => books.find((book) => book.id === id)
export const groupsOf = (book: Book) => book.units.flatMap(({ groups }) => groups)
export const groupById = (id: number) => books.flatMap(groupsOf).find((group) => group.id === id)
