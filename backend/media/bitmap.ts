import { renderAsync } from '@resvg/resvg-js'

type Bytes = Uint8Array<ArrayBuffer>

/** Pixels per unit of a drawing. The screen is 750 units wide, and 1170 pixels on a phone with a sharp display. */
const SCALE = 1170 / 750

const OPTIONS = { fitTo: { mode: 'zoom', value: SCALE }, font: { loadSystemFonts: false } } as const

const cache = new Map<string, Promise<Bytes>>()

/**
 * Returns an SVG drawing as PNG. Browsers render an SVG again each time they paint it: a page with many of them would open late and
 * stutter while it scrolls.
 */
export function bitmapOf(path: string, drawing: string) {
  const bitmap = cache.get(path) ?? renderAsync(drawing, OPTIONS).then((picture) => new Uint8Array(picture.asPng()))
  cache.set(path, bitmap)
  return bitmap
}
