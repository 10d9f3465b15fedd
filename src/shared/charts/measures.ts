import { rpxToPx } from '@/shared/screen/system'

/** Charts know no design units: every size in their records goes through this. */
export const rpxTopx = (rpx: number | string) => rpxToPx(Number(rpx))

/** Where a ring of two slices starts, in degrees, so that their labels stand at its right and at its left. */
export function computedStartAngle(first?: number | null, second?: number | null) {
  if (!first && !second) return -90
  if (!first || !second) return 0
  return (180 * first) / (first + second)
}
