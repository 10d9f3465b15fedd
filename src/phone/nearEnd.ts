import { nextTick } from 'vue'

/**
 * Watches boxes that scroll: call the answer on each of their scroll events. `reached` hears that a box has come
 * within `distance` pixels of its end; once, until it has scrolled away or changed its height. With `true` it tells
 * that it has added rows: should they end here, too, it hears of that end at once.
 */
export function nearEnd(reached: () => unknown, distance = 50) {
  /** The height at which each box stands at its end. */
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
