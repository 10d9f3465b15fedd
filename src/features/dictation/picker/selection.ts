import type { DictationUnit } from '@/api/dictation'

/** The units and words that are marked for a dictation. */
interface Selection {
  /** The ids of the marked words, by unit id. A marked unit that has no words is here with an empty list. */
  marks: ReadonlyMap<number, readonly number[]>
  /** Whether "全选" is ticked. It stays ticked when more units load, although these are not marked. */
  isAllMarked: boolean
}

export const EMPTY_SELECTION: Selection = { marks: new Map(), isAllMarked: false }

const wordIdsOf = ({ wordDetailVOList }: DictationUnit) => (wordDetailVOList ?? []).map(({ wordId }) => wordId)

export const isWordMarked = ({ marks }: Pick<Selection, 'marks'>, { unitId }: DictationUnit, wordId: number) =>
  !!marks.get(unitId)?.includes(wordId)

export const isUnitMarked = (selection: Pick<Selection, 'marks'>, unit: DictationUnit) =>
  selection.marks.has(unit.unitId) && wordIdsOf(unit).every((wordId) => isWordMarked(selection, unit, wordId))

const toSelection = (marks: Selection['marks'], units: DictationUnit[]): Selection => ({
  marks,
  isAllMarked: units.length > 0 && units.every((unit) => wordIdsOf(unit).length > 0 && isUnitMarked({ marks }, unit)),
})

export function toggleUnitSelection(selection: Selection, units: DictationUnit[], unit: DictationUnit) {
  const marks = new Map(selection.marks)
  if (isUnitMarked(selection, unit)) marks.delete(unit.unitId)
  else marks.set(unit.unitId, wordIdsOf(unit))
  return toSelection(marks, units)
}

export function toggleItemSelection(selection: Selection, units: DictationUnit[], unit: DictationUnit, wordId: number) {
  const marked = wordIdsOf(unit).filter((id) => isWordMarked(selection, unit, id) !== (id === wordId))
  return toSelection(new Map(selection.marks).set(unit.unitId, marked), units)
}

export const toggleSelectAll = (selection: Selection, units: DictationUnit[]) =>
  selection.isAllMarked ? EMPTY_SELECTION : toSelection(new Map(units.map((unit) => [unit.unitId, wordIdsOf(unit)])), units)

/** Returns the units that have marked words. Their order is that of the list, not that in which they were tapped. */
export const selectedUnits = ({ marks }: Selection, units: DictationUnit[]) =>
  units.map(({ unitId }) => ({ unitId, wordIds: [...(marks.get(unitId) ?? [])] })).filter(({ wordIds }) => wordIds.length)
