import { renderAsync } from '@resvg/resvg-js'

type Bytes = Uint8Array<ArrayBuffer>

/** Drawings are 750 wide for the whole screen, sharp phones 1170 pixels. */
const PIXELS = 1170 / 750

const kept = new Map<string, Promise<Bytes>>()

/**
 * A drawing as PNG. What a page shows dozens of times while it scrolls comes like this: a browser
 * paints an SVG anew each time, and the page stutters.
 */
export function bitmapOf(path: string, draw: () => string) {
  const bitmap =
    kept.get(path) ?? renderAsync(draw(), { fitTo: { mode: 'zoom', value: PIXELS } }).then((picture) => new Uint8Array(picture.asPng()))
  kept.set(path, bitmap)
  return bitmap
}
