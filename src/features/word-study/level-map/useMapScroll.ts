import { computed, nextTick, onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { onWindowResize } from '@/phone/device'
import { usePage } from '@/phone/pages'
import { getSystemInfoCompat, getWindowWidthPx } from '@/shared/screen/system'
import { drawnSegments, layOut, offsetShowing, VIRTUAL_OVERSCAN } from './layout'

const BAR = 44
/** Scrolling moves the drawn window at most this often. */
const FRAME = 16

/** Follows the scrolling of `area` and tells which segments stand in it. `levelCounts`: the levels of each segment, top one first. */
export function useMapScroll(area: Readonly<Ref<HTMLElement | null>>, levelCounts: () => number[]) {
  const page = usePage()
  const { windowHeight, statusBarHeight } = getSystemInfoCompat()
  const size = shallowRef({ windowWidth: getWindowWidthPx(), windowHeight })
  onScopeDispose(onWindowResize((changed) => (size.value = changed)))
  /** Computed, too: measuring the area would lay out the page once more while it opens. */
  const viewHeight = () => size.value.windowHeight - statusBarHeight - BAR

  /** Unknown until a level was brought into view: nothing is drawn before, so nothing is drawn in vain. */
  const offset = shallowRef<number>()
  /** At first only what is in view; the surroundings follow in the next frames. */
  const overscan = shallowRef(0)

  const layout = computed(() => layOut(levelCounts(), size.value.windowWidth))
  const drawn = computed<{ start: number; end: number }>((before) => {
    if (offset.value === undefined) return { start: 0, end: 0 }
    const now = drawnSegments(layout.value, offset.value, viewHeight(), overscan.value)
    return before?.start === now.start && before.end === now.end ? before : now
  })

  watch(
    () => levelCounts().length,
    (segments) => {
      if (segments) return
      offset.value = undefined
      overscan.value = 0
    },
  )

  /** The offset is read when the page is at rest, so a scroll event never waits for a layout. */
  let scheduled = false
  function onVirtualScroll() {
    if (scheduled || offset.value === undefined) return
    scheduled = true
    page.after(FRAME, () => {
      scheduled = false
      offset.value = area.value?.scrollTop ?? 0
    })
  }

  /** Brings a level into view at once. */
  async function show(segment: number, index: number) {
    offset.value = offsetShowing(layout.value, segment, index, viewHeight())
    await nextTick()
    area.value?.scrollTo({ top: offset.value, behavior: 'instant' })
    page.after(FRAME, drawSurroundings)
  }

  function drawSurroundings() {
    if (overscan.value >= VIRTUAL_OVERSCAN) return
    overscan.value++
    page.after(FRAME, drawSurroundings)
  }

  return { layout, drawn, onVirtualScroll, show }
}
