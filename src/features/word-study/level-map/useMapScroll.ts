import { computed, nextTick, onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { onWindowResize } from '@/phone/device'
import { usePage } from '@/phone/pages'
import { getSystemInfoCompat, getWindowWidthPx } from '@/shared/screen/system'
import { computeLayout, findRenderedRange, findScrollOffset, VIRTUAL_OVERSCAN } from './layout'

const NAV_BAR_HEIGHT = 44
/** While the child scrolls, the rendered range is updated at most once in this time. */
const FRAME_DURATION = 16

/**
 * Tracks the scrolling of `area`, and computes which segments to render. `levelCounts` returns the number of levels in each segment,
 * beginning with the topmost.
 */
export function useMapScroll(area: Readonly<Ref<HTMLElement | null>>, levelCounts: () => number[]) {
  const page = usePage()
  const { windowHeight, statusBarHeight } = getSystemInfoCompat()
  const size = shallowRef({ windowWidth: getWindowWidthPx(), windowHeight })
  onScopeDispose(onWindowResize((changed) => (size.value = changed)))
  /** Computed, as measuring the element would force another layout while the page opens. */
  const viewHeight = () => size.value.windowHeight - statusBarHeight - NAV_BAR_HEIGHT

  /** The scroll offset. Undefined until `show` was called: before, no segment is rendered. */
  const offset = shallowRef<number>()
  /** At first, only the visible segments are rendered. Their neighbours follow one by one, so that the map appears sooner. */
  const overscan = shallowRef(0)

  const layout = computed(() => computeLayout(levelCounts(), size.value.windowWidth))
  const renderedRange = computed<{ start: number; end: number }>((before) => {
    if (offset.value === undefined) return { start: 0, end: 0 }
    const now = findRenderedRange(layout.value, offset.value, viewHeight(), overscan.value)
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

  let scheduled = false
  /** Reads the offset a little later: inside the scroll event, that could force a layout. */
  function onVirtualScroll() {
    if (scheduled || offset.value === undefined) return
    scheduled = true
    page.after(FRAME_DURATION, () => {
      scheduled = false
      offset.value = area.value?.scrollTop ?? 0
    })
  }

  /** Scrolls to a level, without animation. */
  async function show(segment: number, index: number) {
    offset.value = findScrollOffset(layout.value, segment, index, viewHeight())
    await nextTick()
    area.value?.scrollTo({ top: offset.value, behavior: 'instant' })
    page.after(FRAME_DURATION, renderNeighbours)
  }

  function renderNeighbours() {
    if (overscan.value >= VIRTUAL_OVERSCAN) return
    overscan.value++
    page.after(FRAME_DURATION, renderNeighbours)
  }

  return { layout, renderedRange, onVirtualScroll, show }
}
