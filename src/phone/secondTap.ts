/** Two taps within this time, and within `DOUBLE_TAP_DISTANCE` pixels, are a double tap. */
export const DOUBLE_TAP = 350
const DOUBLE_TAP_DISTANCE = 24

let last = { time: -Infinity, x: 0, y: 0, control: null as Element | null }

/** Returns the button, link or label around the element that was hit, or else that element. */
const controlOf = (hit: Element | null) => hit?.closest('button, a, label') ?? hit

/**
 * Whether a tap is the second one of a double tap and hits something else than the first one, because the screen has changed between
 * them: a card was closed, another page has opened, or the next word with its answers is shown.
 */
export function isStray({ timeStamp, clientX, clientY, target }: MouseEvent) {
  const { time, x, y, control } = last
  const isSecond = timeStamp - time < DOUBLE_TAP && Math.hypot(clientX - x, clientY - y) < DOUBLE_TAP_DISTANCE
  // If the first control is still there, the user has tapped two neighbouring ones, such as two keys of a keyboard.
  return isSecond && controlOf(target as Element) !== control && controlOf(document.elementFromPoint(x, y)) !== control
}

/** Ignores a stray second tap. */
export function dropSecondTap(tap: MouseEvent) {
  // `detail` is 0 if a keyboard or a screen reader has pressed the button.
  if (!tap.detail) return
  const { timeStamp: time, clientX: x, clientY: y } = tap
  const drops = isStray(tap)
  // After a dropped tap, compare a third quick tap with the first one, too.
  last = { time, x, y, control: drops ? last.control : controlOf(tap.target as Element) }
  if (!drops) return
  tap.stopPropagation()
  tap.preventDefault()
}
