import { computed, shallowRef, watch } from 'vue'
import type { DictationUnit } from '@/api/dictation'
import { selectTestTypeStatus, type UnitTestStatus } from '@/api/unitTest'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useBookUnits } from '@/shared/units/useUnits'

export const isClosed = (unit: DictationUnit) => !unit.status

/** Which unit is to be tested: the one that is tapped, or the one that the page was opened for. */
export function useUnitToTest(targetUnitId: number) {
  /** Its `unitId`: each show brings the units anew. */
  const marked = shallowRef<number>()
  const popData = shallowRef<UnitTestStatus>({})
  const showsTests = shallowRef(false)

  const shelf = useBookUnits(() => (marked.value = undefined))
  /** A unit without words can be marked, but not tested. */
  const unitId = computed(() => shelf.units.items.find((unit) => unit.unitId === marked.value && unit.wordDetailVOList?.length)?.unitId)
  // The three tests on offer are never those of another unit.
  watch(marked, () => (showsTests.value = false), { flush: 'sync' })

  function toggleUnitSelection(unit: DictationUnit) {
    marked.value = isClosed(unit) ? undefined : unit.unitId
  }

  let latest = 0
  /** Gives whether the status is there, and still that of the marked unit. */
  async function readStatus(unitId: number) {
    const mine = ++latest
    const isWanted = () => mine === latest && marked.value === unitId
    try {
      const status = await selectTestTypeStatus({ bookId: shelf.book.bookId!, unitId })
      if (isWanted()) popData.value = status ?? {}
      return isWanted()
    } catch (error) {
      console.error('the status of the unit could not be read', error)
      return false
    }
  }

  async function startDictation() {
    if (!unitId.value) return toast('请选择单元')
    if (await readStatus(unitId.value)) showsTests.value = true
  }
  usePage().onShow(() => {
    if (showsTests.value && unitId.value) void readStatus(unitId.value)
  })

  /** Page after page until it is found, closed or not: the level map sends children here. */
  function seekTarget() {
    const { items, state, more } = shelf.units
    const target = items.find((unit) => unit.unitId === targetUnitId)
    if (target || state === 'end' || state === 'empty') stopSeeking()
    if (!target) return void (state === 'more' && more())
    marked.value = target.unitId
    if (unitId.value) void startDictation()
  }
  const stopSeeking = watch(() => [shelf.units.items, shelf.units.state], seekTarget)
  if (!targetUnitId) stopSeeking()

  return { shelf, marked, unitId, popData, showsTests, toggleUnitSelection, startDictation }
}
