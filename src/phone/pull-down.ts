import { shallowRef } from 'vue'

const PULL_TO_REFRESH = 60
const MAX_PULL = 90
/** A movement up to this many pixels still counts as a tap. */
const TAP_TOLERANCE = 10

/**
 * Pull to refresh: calls `refresh` when a scrolling area is pulled down far enough from its top. `refreshing` is true until the returned
 * promise settles, and `pull` is the height of the refresh sign in pixels.
 */
export function usePullDown(area: () => HTMLElement | null, refresh: () => Promise<unknown>) {
  const pull = shallowRef(0)
  const refreshing = shallowRef(false)
  let start: PointerEvent | undefined

  const begin = (touch: PointerEvent) => {
    if (touch.isPrimary && !refreshing.value && area()?.scrollTop === 0) start = touch
  }

  const move = ({ clientX, clientY, pointerId, isPrimary, buttons }: PointerEvent) => {
    // The mouse button was released outside the window.
    if (!buttons) start = undefined
    if (!start || !isPrimary) return
    const way = clientY - start.clientY
    if (!pull.value && way <= Math.abs(clientX - start.clientX)) return
    pull.value = Math.min(MAX_PULL, Math.max(0, way / 2))
    // Capture the pointer: the rows move away from under the finger, but the area must get all further events. This also prevents a
    // click on a row.
    if (way > TAP_TOLERANCE) area()?.setPointerCapture(pointerId)
  }

  const end = async ({ isPrimary }: PointerEvent) => {
    if (!start || !isPrimary) return
    start = undefined
    if (pull.value >= PULL_TO_REFRESH) {
      refreshing.value = true
      pull.value = PULL_TO_REFRESH
      await Promise.allSettled([refresh()])
      refreshing.value = false
    }
    pull.value = 0
  }

  /** Prevents the browser from scrolling during the pull. */
  const preventScroll = (event: TouchEvent) => {
    if (start && pull.value && event.cancelable) event.preventDefault()
  }

  const on = { pointerdown: begin, pointermove: move, pointerup: end, pointercancel: end, touchmove: preventScroll }
  return { pull, refreshing, on }
}
