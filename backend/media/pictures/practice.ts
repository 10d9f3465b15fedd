import type { Pictures } from '../draw'

/** Pictures of games, flashcards and the vocabulary test. */
export const practice: Pictures = {}
