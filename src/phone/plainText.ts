const CONTROLS = 'a, button, input, textarea, [tabindex]'

/** Those of a fixed bar stay where they are. */
function scrollsWith(area: HTMLElement, control: Element) {
  for (let part = control; part !== area; part = part.parentElement!) if (getComputedStyle(part).position === 'fixed') return false
  return true
}

/**
 * The keyboard scrolls whatever the focus is in, and plain text has nowhere to put it: its scrolling area is a stop
 * of the Tab key itself. Where something can be pressed, that would be one stop too many.
 */
export function offerStop(area: HTMLElement) {
  const isPlain = ![...area.querySelectorAll(CONTROLS)].some((control) => scrollsWith(area, control))
  area.tabIndex = isPlain ? 0 : -1
}
