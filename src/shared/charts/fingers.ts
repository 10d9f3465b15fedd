/**
 * The library takes a finger for a mouse that never leaves. `leave` is called once a finger scrolls the page or touches
 * something else; what a scrolling finger does is kept from the chart. Ends with `signal`.
 */
export function watchFingers(chart: HTMLElement, leave: () => void, signal: AbortSignal) {
  let scrolls = false
  const early = { capture: true, signal }

  function touched({ target }: Event) {
    scrolls = false
    if (!chart.contains(target as Node)) leave()
  }
  function scrolled() {
    scrolls = true
    leave()
  }
  const withhold = (event: Event) => scrolls && event.stopPropagation()

  document.addEventListener('pointerdown', touched, early)
  chart.addEventListener('pointercancel', scrolled, early)
  for (const name of ['touchmove', 'touchend']) chart.addEventListener(name, withhold, early)
}
