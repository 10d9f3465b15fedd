import { nextTick } from 'vue'

/**
 * Returns a handler for the scroll events of boxes. It calls `reached` when a box is scrolled to within `distance` pixels of its end,
 * and again only after the box was scrolled away from there or has changed its height. If `reached` returns `true`, it has added rows.
 * When the new end is in sight, too, `reached` is called again at once.
 */
export function nearEnd(reached: () => unknown, distance = 50) {
  /** The height of each box when `reached` was called for it. */
  const ends = new WeakMap<Element, number>()

  return async function look(target: EventTarget | null, anew = false): Promise<void> {
    const box = target as Element
    const { scrollHeight, scrollTop, clientHeight } = box
    const isHidden = !clientHeight
    if (isHidden || scrollHeight - scrollTop - clientHeight > distance) return void ends.delete(box)
    const isKnown = ends.get(box) === scrollHeight
    ends.set(box, scrollHeight)
    if ((isKnown && !anew) || (await reached()) !== true) return
    await nextTick()
    await look(box, true)
  }
}
