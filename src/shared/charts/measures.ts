import { rpxToPx } from '@/shared/screen/system'

/** Converts design units to pixels: the options of a chart don't accept design units. */
export const rpxTopx = (rpx: number | string) => rpxToPx(Number(rpx))

/** Returns the start angle of a ring with two slices, in degrees, so that one label is to its right and the other to its left. */
export function computedStartAngle(first?: number | null, second?: number | null) {
  if (!first && !second) return -90
  if (!first || !second) return 0
  return (180 * first) / (first + second)
}
