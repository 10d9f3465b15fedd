import type { DictationUnit, DictationUnitWord } from '@/api/dictation'
import type { Unit, Word } from '../content'
import { audioOf } from '../media/speech'
import type { Parent } from '../state'

/* Units and their words, in the format of the word pickers and result pages. */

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

/** Whether each level of a unit was studied. */
export function isStudied(parent: Parent, { bookId, groups }: Unit) {
  const levels = parent.books[bookId]?.groups ?? {}
  return groups.every(({ id }) => levels[id]?.isFinish || levels[id]?.star)
}
