import { shallowRef } from 'vue'

const PULL_TO_REFRESH = 60
const LONGEST_PULL = 90

/** Lets the finger (or mouse) pull a scrolling area down at its top; a long enough pull refreshes it, until `refresh` settles. */
export function usePullDown(area: () => HTMLElement | null, refresh: () => Promise<unknown>) {
  const pull = shallowRef(0)
  const refreshing = shallowRef(false)
  let from: number | undefined

  async function release() {
    const far = pull.value >= PULL_TO_REFRESH
    from = undefined
    if (!far) {
      pull.value = 0
      return
    }
    refreshing.value = true
    pull.value = PULL_TO_REFRESH
    await Promise.allSettled([refresh()])
    refreshing.value = false
    pull.value = 0
  }

  const y = (event: TouchEvent | MouseEvent) => ('touches' in event ? (event.touches[0]?.clientY ?? 0) : event.clientY)

  const begin = (event: TouchEvent | MouseEvent) => {
    if (!refreshing.value && area()?.scrollTop === 0) from = y(event)
  }
  const move = (event: TouchEvent | MouseEvent) => {
    if (from === undefined) return
    const way = y(event) - from
    if (way <= 0) return
    pull.value = Math.min(LONGEST_PULL, way / 2)
    if (event.cancelable) event.preventDefault()
  }
  const end = () => {
    if (from !== undefined) void release()
  }

  const on = {
    touchstart: begin,
    touchmove: move,
    touchend: end,
    touchcancel: end,
    mousedown: begin,
    mousemove: move,
    mouseup: end,
    mouseleave: end,
  }
  return { pull, refreshing, on }
}
