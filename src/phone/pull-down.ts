import { shallowRef } from 'vue'

const PULL_TO_REFRESH = 60
const LONGEST_PULL = 90
/** So far a hand may slip during a click. */
const SLIP = 10

/** Lets a finger or the mouse pull a scrolling area down at its top; a long enough pull refreshes it, until `refresh` settles. */
export function usePullDown(area: () => HTMLElement | null, refresh: () => Promise<unknown>) {
  const pull = shallowRef(0)
  const refreshing = shallowRef(false)
  let start: PointerEvent | undefined

  const begin = (touch: PointerEvent) => {
    if (touch.isPrimary && !refreshing.value && area()?.scrollTop === 0) start = touch
  }

  const move = ({ clientX, clientY, pointerId, isPrimary, buttons }: PointerEvent) => {
    // The mouse was let go outside.
    if (!buttons) start = undefined
    if (!start || !isPrimary) return
    const way = clientY - start.clientY
    if (!pull.value && way <= Math.abs(clientX - start.clientX)) return
    pull.value = Math.min(LONGEST_PULL, Math.max(0, way / 2))
    // The rows move away from under the pointer, which must not lose them. From now on no row gets the click.
    if (way > SLIP) area()?.setPointerCapture(pointerId)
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

  /** Unless it is told otherwise, the browser takes a moving finger for itself, to scroll. */
  const holdStill = (event: TouchEvent) => {
    if (start && pull.value && event.cancelable) event.preventDefault()
  }

  const on = { pointerdown: begin, pointermove: move, pointerup: end, pointercancel: end, touchmove: holdStill }
  return { pull, refreshing, on }
}
