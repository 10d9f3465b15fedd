import type { Pictures } from '../draw'
import { flashcards } from './flashcards'
import { games } from './games'
import { vocabulary } from './vocabulary'

/** Pictures of games, flashcards and the vocabulary test. */
export const practice: Pictures = {
  ...flashcards,
  ...games,
  ...vocabulary,
}
