const CONTROLS = 'a, button, input, textarea, [tabindex]'

/** Whether the control scrolls with the area. Those in a fixed bar don't. */
function scrollsWith(area: HTMLElement, control: Element) {
  for (let part = control; part !== area; part = part.parentElement!) if (getComputedStyle(part).position === 'fixed') return false
  return true
}

/**
 * Makes the scrolling area reachable by the Tab key if it holds only text, so that it can be scrolled with the arrow keys. An area with
 * buttons or links doesn't need this: the keys work when one of them has the focus.
 */
export function makeTextFocusable(area: HTMLElement) {
  const isPlain = ![...area.querySelectorAll(CONTROLS)].some((control) => scrollsWith(area, control))
  area.tabIndex = isPlain ? 0 : -1
}
