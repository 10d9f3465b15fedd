export interface Word {
  id: number
  name: string
  /** The spelling in chunks, "win/dow"; empty for a word that is learned whole. */
  chunks: string
  /** The British and the American transcription: "wɪndəʊ". */
  british: string
  american: string
  /** The two transcriptions, split like `chunks`: "wɪn/dəʊ". */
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
  /** Position of the group's unit in the book, beginning with 1. */
  uindex: number
  /** Position of the group in its unit, beginning with 1. */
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
