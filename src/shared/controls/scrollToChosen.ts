import { watch, type ShallowRef } from 'vue'

const CHOSEN = '[aria-current=true], [aria-pressed=true], [aria-checked=true]'

/**
 * Scrolls a list to its chosen row when the list appears. Does nothing if several rows are chosen. If the rows are loaded later, `isReady`
 * must return whether they are there.
 */
export function useScrollToChosen(list: Readonly<ShallowRef<HTMLElement | null>>, isReady = () => true) {
  let scrolledList: HTMLElement | undefined

  function showChosen(element: HTMLElement) {
    const [chosen, secondChosen] = element.querySelectorAll(CHOSEN)
    if (!chosen || secondChosen) return
    const [row, { top, height }] = [chosen.getBoundingClientRect(), element.getBoundingClientRect()]
    const distanceFromMiddle = row.top + row.height / 2 - (top + height / 2)
    if (Math.abs(distanceFromMiddle) > height / 2) element.scrollTop += distanceFromMiddle
  }

  watch(
    () => (isReady() && list.value) || undefined,
    (element) => {
      // Only once for each list: later, the user may have scrolled it.
      if (element && element !== scrolledList) showChosen((scrolledList = element))
    },
    { flush: 'post' },
  )
}

/** Scrolls a row sideways to bring the child that matches `selector` into its middle. */
export function scrollToCentre(row: HTMLElement | null, selector: string) {
  const child = row?.querySelector(selector)?.getBoundingClientRect()
  if (!row || !child?.width) return
  const { left, width } = row.getBoundingClientRect()
  row.scrollBy({ left: Math.round(child.left + child.width / 2 - (left + width / 2)), behavior: 'smooth' })
}
