/** Scrolls a row sideways until one of its parts stands in the middle, as far as the row allows. */
export function centreIn(strip: HTMLElement | null, selector: string) {
  const part = strip?.querySelector(selector)?.getBoundingClientRect()
  if (!strip || !part?.width) return
  const { left, width } = strip.getBoundingClientRect()
  strip.scrollBy({ left: Math.round(part.left + part.width / 2 - (left + width / 2)), behavior: 'smooth' })
}
