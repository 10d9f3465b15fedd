/* A map is a stack of segments of up to seven levels. Lengths are in percent of the window's width. */

/** Lower left corner of each place in a segment, and the height of a segment that ends with it. */
export const PLACES = [
  { left: 40, bottom: 14, height: 84 },
  { left: 25, bottom: 63, height: 133 },
  { left: 54, bottom: 111, height: 181 },
  { left: 4, bottom: 124, height: 194 },
  { left: 36, bottom: 161, height: 231 },
  { left: 30, bottom: 209, height: 279 },
  { left: 24, bottom: 257, height: (220 * 100) / 75 },
] as const

/** The style that puts a stone on a place of its segment; the last place for one beyond it. */
export function getLevelStyle(index: number) {
  const { left, bottom } = PLACES[Math.min(index, PLACES.length - 1)]!
  return { left: `${left}vw`, bottom: `${bottom}vw` }
}
