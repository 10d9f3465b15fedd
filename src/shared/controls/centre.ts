import { watch, type ShallowRef } from 'vue'

const CHOSEN = '[aria-current=true], [aria-pressed=true], [aria-checked=true]'

/** A list that scrolls opens with its chosen row in sight. `isReady` tells whether the row is there, if it comes later than the list. */
export function useChosenInSight(list: Readonly<ShallowRef<HTMLElement | null>>, isReady = () => true) {
  let opened: HTMLElement | undefined

  function showChosen(area: HTMLElement) {
    const [chosen, another] = area.querySelectorAll(CHOSEN)
    if (!chosen || another) return
    const [row, { top, height }] = [chosen.getBoundingClientRect(), area.getBoundingClientRect()]
    const fromMiddle = row.top + row.height / 2 - (top + height / 2)
    if (Math.abs(fromMiddle) > height / 2) area.scrollTop += fromMiddle
  }

  watch(
    () => (isReady() && list.value) || undefined,
    (area) => {
      // From then on it stays where the user scrolls it.
      if (area && area !== opened) showChosen((opened = area))
    },
    { flush: 'post' },
  )
}

/** Scrolls a row sideways until one of its parts stands in the middle, as far as the row allows. */
export function centreIn(strip: HTMLElement | null, selector: string) {
  const part = strip?.querySelector(selector)?.getBoundingClientRect()
  if (!strip || !part?.width) return
  const { left, width } = strip.getBoundingClientRect()
  strip.scrollBy({ left: Math.round(part.left + part.width / 2 - (left + width / 2)), behavior: 'smooth' })
}
