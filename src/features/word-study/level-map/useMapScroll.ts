import { computed, nextTick, onMounted, onScopeDispose, shallowRef, type Ref } from 'vue'
import { onWindowResize } from '@/phone/device'
import { usePage } from '@/phone/pages'
import { getSystemInfoCompat, getWindowWidthPx } from '@/shared/system'
import { drawnSegments, layOut, offsetShowing } from './layout'

const BAR = 44
/** Scrolling moves the drawn window at most this often. */
const FRAME = 16

/** Follows the scrolling of `area` and tells which segments stand in it. `levelCounts`: the levels of each segment, top one first. */
export function useMapScroll(area: Readonly<Ref<HTMLElement | null>>, levelCounts: () => number[]) {
  const page = usePage()
  const { windowHeight, statusBarHeight } = getSystemInfoCompat()
  const windowWidth = shallowRef(getWindowWidthPx())
  onScopeDispose(onWindowResize((size) => (windowWidth.value = size.windowWidth)))

  const offset = shallowRef(0)
  const clientHeight = shallowRef(0)
  const viewHeight = () => clientHeight.value || windowHeight - statusBarHeight - BAR

  const layout = computed(() => layOut(levelCounts(), windowWidth.value))
  const drawn = computed<{ start: number; end: number }>((before) => {
    const now = drawnSegments(layout.value, offset.value, viewHeight())
    return before?.start === now.start && before.end === now.end ? before : now
  })

  onMounted(() => (clientHeight.value = area.value?.clientHeight ?? 0))

  /** The offset is read when the page is at rest, so a scroll event never waits for a layout. */
  let scheduled = false
  function onVirtualScroll() {
    if (scheduled) return
    scheduled = true
    page.after(FRAME, () => {
      scheduled = false
      offset.value = area.value?.scrollTop ?? 0
    })
  }

  /** Brings a level into view at once. */
  async function show(segment: number, place: number) {
    offset.value = offsetShowing(layout.value, segment, place, viewHeight())
    await nextTick()
    area.value?.scrollTo({ top: offset.value, behavior: 'instant' })
  }

  return { layout, drawn, onVirtualScroll, show }
}
