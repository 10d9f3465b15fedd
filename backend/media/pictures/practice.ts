import type { Pictures } from '../draw'
import { games } from './games'

/** Pictures of games, flashcards and the vocabulary test. */
export const practice: Pictures = {
  ...games,
}
