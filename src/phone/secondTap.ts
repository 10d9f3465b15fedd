/** The halves of a double tap lie at most so many milliseconds and pixels apart. */
export const DOUBLE_TAP = 350
const FINGER = 24

let last = { time: -Infinity, x: 0, y: 0, control: null as Element | null }

/** What a tap works: the nearest button, link or label, or else the very element that it hit. */
const controlOf = (hit: Element | null) => hit?.closest('button, a, label') ?? hit

/**
 * The second half of a double tap reaches only what its first half touched. It is stray when something
 * else has come there: the page below a closed card, another page, the next word with its answers.
 */
export function isStray({ timeStamp, clientX, clientY, target }: MouseEvent) {
  const { time, x, y, control } = last
  const isSecond = timeStamp - time < DOUBLE_TAP && Math.hypot(clientX - x, clientY - y) < FINGER
  // Of two keys side by side both are meant: the first one is still where it was.
  return isSecond && controlOf(target as Element) !== control && controlOf(document.elementFromPoint(x, y)) !== control
}

export function dropSecondTap(tap: MouseEvent) {
  // Keyboards and screen readers press without a finger.
  if (!tap.detail) return
  const { timeStamp: time, clientX: x, clientY: y } = tap
  const drops = isStray(tap)
  // Of three quick taps the third is as blind as the second.
  last = { time, x, y, control: drops ? last.control : controlOf(tap.target as Element) }
  if (!drops) return
  tap.stopPropagation()
  tap.preventDefault()
}
