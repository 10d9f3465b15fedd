export interface Word {
  id: number
  name: string
  /** The spelling in chunks, "win/dow"; empty for a word that is learned whole. */
  chunks: string
  /** Phonetic transcription, "wɪndəʊ", and the same split like `chunks`, "wɪn/dəʊ". */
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
  /** 1-based position of the unit in its book, and of the group in its unit. */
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
