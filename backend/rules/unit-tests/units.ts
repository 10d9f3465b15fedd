import type { Unit } from '../../content'
import { Refusal } from '../../refusal'
import { bookOf } from '../progress'
import { wordsOfUnit } from '../units'

export function unitIn({ bookId, unitId }: { bookId?: unknown; unitId?: unknown }) {
  const unit = bookOf(bookId).units.find(({ id }) => id === Number(unitId))
  if (!unit) throw new Refusal('没有找到这个单元')
  return unit
}

/** Several levels of a unit may teach the same word. */
export const distinctWordsOf = (unit: Unit) => [...new Set(wordsOfUnit(unit))]
