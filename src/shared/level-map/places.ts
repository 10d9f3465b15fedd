/* A map consists of segments with up to seven levels, one above the other. Lengths are in "vw". */

/** The position of each level, from the lower left corner of its segment. `height`: the height of a segment that ends with this level. */
export const PLACES = [
  { left: 40, bottom: 14, height: 84 },
  { left: 25, bottom: 63, height: 133 },
  { left: 54, bottom: 111, height: 181 },
  { left: 4, bottom: 124, height: 194 },
  { left: 36, bottom: 161, height: 231 },
  { left: 30, bottom: 209, height: 279 },
  { left: 24, bottom: 257, height: (220 * 100) / 75 },
] as const

/** Returns the CSS position of the level with this index in its segment. */
export function getLevelStyle(index: number) {
  const { left, bottom } = PLACES[Math.min(index, PLACES.length - 1)]!
  return { left: `${left}vw`, bottom: `${bottom}vw` }
}
