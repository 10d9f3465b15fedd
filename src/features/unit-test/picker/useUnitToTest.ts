import { computed, shallowRef, watch } from 'vue'
import type { DictationUnit } from '@/api/dictation'
import { selectTestTypeStatus, type UnitTestStatus } from '@/api/unitTest'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useBookUnits } from '@/shared/units/useUnits'

export const isClosed = (unit: DictationUnit) => !unit.status

/** Which unit is to be tested: the one that is tapped, or the one that the page was opened for. */
export function useUnitToTest(targetUnitId: number) {
  const marked = shallowRef<DictationUnit>()
  const popData = shallowRef<UnitTestStatus>({})
  const showsTests = shallowRef(false)
  /** A unit without words can be marked, but not tested. */
  const unitId = computed(() => (marked.value?.wordDetailVOList?.length ? marked.value.unitId : undefined))

  const unmark = () => (marked.value = undefined)
  usePage().onShow(unmark)
  const shelf = useBookUnits(unmark)
  // The three tests on offer are never those of another unit.
  watch(marked, () => (showsTests.value = false), { flush: 'sync' })

  function toggleUnitSelection(unit: DictationUnit) {
    marked.value = isClosed(unit) ? undefined : unit
  }

  let starts = 0
  async function startDictation() {
    if (!unitId.value) return toast('请选择单元')
    const mine = ++starts
    const asked = marked.value
    try {
      const status = await selectTestTypeStatus({ bookId: shelf.book.bookId!, unitId: unitId.value })
      if (mine !== starts || marked.value !== asked) return
      popData.value = status ?? {}
      showsTests.value = true
    } catch (error) {
      console.error('the status of the unit could not be read', error)
    }
  }

  /** Page after page until it is found, closed or not: the level map sends children here. */
  function seekTarget() {
    const { items, state, more } = shelf.units
    const target = items.find((unit) => unit.unitId === targetUnitId)
    if (target || state === 'end' || state === 'empty') stopSeeking()
    if (!target) return void (state === 'more' && more())
    marked.value = target
    if (unitId.value) void startDictation()
  }
  const stopSeeking = watch(() => [shelf.units.items, shelf.units.state], seekTarget)
  if (!targetUnitId) stopSeeking()

  return { shelf, marked, unitId, popData, showsTests, toggleUnitSelection, startDictation }
}
