import type { DictationUnit, DictationUnitWord } from '@/api/dictation'
import type { Unit, Word } from '../content'
import { audioOf } from '../media/speech'
import type { Parent } from '../state'

/* Units and their words, as the pickers and the results list them. */

export const wordsOfUnit = ({ groups }: Unit) => groups.flatMap(({ words }) => words)

export const listedWord = ({ id, name, paraphrase }: Word): DictationUnitWord => ({
  wordId: id,
  wordName: name,
  paraphrase,
  englishAudioUrl: audioOf(name),
})

export const listedUnit = (unit: Unit, isLearned: boolean): DictationUnit => ({
  unitId: unit.id,
  unitName: unit.name,
  status: Number(isLearned),
  wordDetailVOList: wordsOfUnit(unit).map(listedWord),
})

/** A unit is open for testing once each of its levels is studied. */
export function isStudied(parent: Parent, { bookId, groups }: Unit) {
  const levels = parent.books[bookId]?.groups ?? {}
  return groups.every(({ id }) => levels[id]?.isFinish || levels[id]?.star)
}
