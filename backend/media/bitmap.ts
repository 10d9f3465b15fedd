import { renderAsync } from '@resvg/resvg-js'

type Bytes = Uint8Array<ArrayBuffer>

/** Drawings are 750 wide for the whole screen, sharp phones 1170 pixels. */
const PIXELS = 1170 / 750

const OPTIONS = { fitTo: { mode: 'zoom', value: PIXELS }, font: { loadSystemFonts: false } } as const

const kept = new Map<string, Promise<Bytes>>()

/**
 * A drawing as PNG. A browser paints an SVG itself, and anew each time: a page full of them opens
 * late and stutters while it scrolls.
 */
export function bitmapOf(path: string, drawing: string) {
  const bitmap = kept.get(path) ?? renderAsync(drawing, OPTIONS).then((picture) => new Uint8Array(picture.asPng()))
  kept.set(path, bitmap)
  return bitmap
}
