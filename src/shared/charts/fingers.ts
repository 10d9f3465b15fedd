/**
 * Calls `leave` when a finger on the chart begins to scroll the page, or touches something outside the chart. The chart library doesn't
 * notice that: to it, a finger is a mouse that never leaves the chart, and the tooltip would stay open. While a finger scrolls, its events
 * are not passed to the chart. `signal` removes the listeners.
 */
export function watchFingers(chart: HTMLElement, leave: () => void, signal: AbortSignal) {
  let isScrolling = false
  const listenerOptions = { capture: true, signal }

  function handleTouch({ target }: Event) {
    isScrolling = false
    if (!chart.contains(target as Node)) leave()
  }
  function handleScroll() {
    isScrolling = true
    leave()
  }
  const stopWhileScrolling = (event: Event) => isScrolling && event.stopPropagation()

  document.addEventListener('pointerdown', handleTouch, listenerOptions)
  // The browser sends this event when it begins to scroll.
  chart.addEventListener('pointercancel', handleScroll, listenerOptions)
  for (const name of ['touchmove', 'touchend']) chart.addEventListener(name, stopWhileScrolling, listenerOptions)
}
