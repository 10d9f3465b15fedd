import { computed, shallowRef, watch } from 'vue'
import type { DictationUnit } from '@/api/dictation'
import { selectTestTypeStatus, type UnitTestStatus } from '@/api/unitTest'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useBookUnits } from '@/shared/units/useUnits'

export const isLocked = (unit: DictationUnit) => !unit.status

/**
 * Selects the unit to test when the child taps it. If the level map has opened the page for a certain unit, `targetUnitId`, this unit is
 * selected at once.
 */
export function useUnitToTest(targetUnitId: number) {
  /** The unit whose box is ticked. */
  const markedUnitId = shallowRef<number>()
  const popData = shallowRef<UnitTestStatus>({})
  const showsTests = shallowRef(false)

  const bookUnits = useBookUnits(() => (markedUnitId.value = undefined))
  /** Undefined if the marked unit has no words. */
  const testableUnitId = computed(
    () => bookUnits.units.items.find((unit) => unit.unitId === markedUnitId.value && unit.wordDetailVOList?.length)?.unitId,
  )
  // Close the popup when another unit is marked, as it shows the tests of the previous one.
  watch(markedUnitId, () => (showsTests.value = false), { flush: 'sync' })

  function toggleUnitSelection(unit: DictationUnit) {
    markedUnitId.value = isLocked(unit) ? undefined : unit.unitId
  }

  let latestRequest = 0
  /** Loads which tests of the unit the child has passed. Returns false if that fails, or if another unit was marked in the meantime. */
  async function loadStatus(unitId: number) {
    const request = ++latestRequest
    const isCurrent = () => request === latestRequest && markedUnitId.value === unitId
    try {
      const status = await selectTestTypeStatus({ bookId: bookUnits.book.bookId!, unitId })
      if (isCurrent()) popData.value = status ?? {}
      return isCurrent()
    } catch (error) {
      console.error('the status of the unit could not be read', error)
      return false
    }
  }

  async function startDictation() {
    if (!testableUnitId.value) return toast('请选择单元')
    if (await loadStatus(testableUnitId.value)) showsTests.value = true
  }
  usePage().onShow(() => {
    if (showsTests.value && testableUnitId.value) void loadStatus(testableUnitId.value)
  })

  /** Loads page after page until the target unit is found. Marks it even if it is locked, as the child has come to test it. */
  function seekTarget() {
    const { items, state, more } = bookUnits.units
    const target = items.find((unit) => unit.unitId === targetUnitId)
    if (target || state === 'end' || state === 'empty') stopSeeking()
    if (!target) return void (state === 'more' && more())
    markedUnitId.value = target.unitId
    if (testableUnitId.value) void startDictation()
  }
  const stopSeeking = watch(() => [bookUnits.units.items, bookUnits.units.state], seekTarget)
  if (!targetUnitId) stopSeeking()

  return { bookUnits, markedUnitId, testableUnitId, popData, showsTests, toggleUnitSelection, startDictation }
}
