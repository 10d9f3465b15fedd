/*
 * Checks how marks on units and words affect each other, by passing the selection that one toggle
 * returns to the next and comparing the results, which works because a toggle leaves its input
 * unchanged.
 */
import { expect, test } from 'vitest'
import type { DictationUnit, DictationUnitWord } from '@/api/dictation'
import { EMPTY_SELECTION, isUnitMarked, selectedUnits, toggleItemSelection, toggleSelectAll, toggleUnitSelection } from './selection'

const unit = (unitId: number, wordIds?: number[]): DictationUnit => ({
  unitId,
  unitName: '',
  wordDetailVOList: wordIds?.map((wordId) => ({ wordId }) as DictationUnitWord),
})
/**
 * Word 12 is in both units, so marks must be kept per unit. `wordless` has no word list at all,
 * which counts as an empty one.
 */
const [first, second, wordless] = [unit(1, [11, 12]), unit(2, [12, 21, 22]), unit(3)]
const units = [first, second]

test('a unit is marked as long as all its words are', () => {
  const whole = toggleUnitSelection(EMPTY_SELECTION, units, first)
  const part = toggleItemSelection(whole, units, first, 12)
  const again = toggleItemSelection(part, units, first, 12)
  expect([whole, part, again].map((selection) => isUnitMarked(selection, first))).toEqual([true, false, true])
})

test('units and words are sent in the order of the list, and a word of two units can be marked in only one of them', () => {
  // Tapped in the order 22, 21, unit 1, but expected in the order of the list. Word 12 is marked
  // through unit 1 only, so unit 2 is sent without it.
  let selection = toggleItemSelection(EMPTY_SELECTION, units, second, 22)
  selection = toggleItemSelection(selection, units, second, 21)
  selection = toggleUnitSelection(selection, units, first)
  expect(selectedUnits(selection, units)).toEqual([
    { unitId: 1, wordIds: [11, 12] },
    { unitId: 2, wordIds: [21, 22] },
  ])
})

test('"select all" marks everything, and a second tap unmarks it', () => {
  const all = toggleSelectAll(EMPTY_SELECTION, units)
  expect(all.isAllMarked).toBe(true)
  expect(toggleItemSelection(all, units, first, 11).isAllMarked).toBe(false)
  expect(selectedUnits(toggleSelectAll(all, units), units)).toEqual([])
})

test('a unit without words can be marked, but is not sent, and "select all" stays unticked', () => {
  const listed = [first, wordless]
  // The first call marks both units, but `isAllMarked` stays false because of `wordless`. The
  // second call therefore marks them again instead of clearing them.
  const selection = toggleSelectAll(toggleSelectAll(EMPTY_SELECTION, listed), listed)
  expect(selection.isAllMarked).toBe(false)
  expect(isUnitMarked(selection, wordless)).toBe(true)
  expect(selectedUnits(selection, listed)).toEqual([{ unitId: 1, wordIds: [11, 12] }])
})
