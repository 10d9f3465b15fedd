import type { DictationUnit } from '@/api/dictation'

/** What is marked for a dictation. */
interface Selection {
  /** The marked words by unit. A unit without words is marked by standing here. */
  marks: ReadonlyMap<number, readonly number[]>
  /** Settled at each change: units that load later leave it as it is. */
  all: boolean
}

export const NOTHING: Selection = { marks: new Map(), all: false }

const wordIdsOf = ({ wordDetailVOList }: DictationUnit) => (wordDetailVOList ?? []).map(({ wordId }) => wordId)

export const isWordMarked = ({ marks }: Pick<Selection, 'marks'>, { unitId }: DictationUnit, wordId: number) =>
  !!marks.get(unitId)?.includes(wordId)

export const isUnitMarked = (selection: Pick<Selection, 'marks'>, unit: DictationUnit) =>
  selection.marks.has(unit.unitId) && wordIdsOf(unit).every((wordId) => isWordMarked(selection, unit, wordId))

const settled = (marks: Selection['marks'], units: DictationUnit[]): Selection => ({
  marks,
  all: units.length > 0 && units.every((unit) => wordIdsOf(unit).length > 0 && isUnitMarked({ marks }, unit)),
})

export function toggleUnitSelection(selection: Selection, units: DictationUnit[], unit: DictationUnit) {
  const marks = new Map(selection.marks)
  if (isUnitMarked(selection, unit)) marks.delete(unit.unitId)
  else marks.set(unit.unitId, wordIdsOf(unit))
  return settled(marks, units)
}

export function toggleItemSelection(selection: Selection, units: DictationUnit[], unit: DictationUnit, wordId: number) {
  const marked = wordIdsOf(unit).filter((id) => isWordMarked(selection, unit, id) !== (id === wordId))
  return settled(new Map(selection.marks).set(unit.unitId, marked), units)
}

export const toggleSelectAll = (selection: Selection, units: DictationUnit[]) =>
  selection.all ? NOTHING : settled(new Map(units.map((unit) => [unit.unitId, wordIdsOf(unit)])), units)

/** The units that have marked words, units and words in the order of the list. */
export const selectedUnits = ({ marks }: Selection, units: DictationUnit[]) =>
  units.map(({ unitId }) => ({ unitId, wordIds: [...(marks.get(unitId) ?? [])] })).filter(({ wordIds }) => wordIds.length)
