import { PLACES } from '@/shared/level-map/places'
import { PAGE_SIZE } from '../levels'

/*
 * Computes the positions on the map. The map is a stack of segments of up to seven levels, with the first levels of the book at the
 * bottom. All heights are known, in "vw" or in pixels, so nothing has to be measured while the child scrolls.
 */

/** In "vw", as `FULL_SEGMENT`. */
const LEVEL_HEIGHT = 155 / 7.5
const FULL_SEGMENT = PLACES[PAGE_SIZE - 1]!.height

/** So many segments are rendered above and below the visible ones, to be ready when the child scrolls. */
export const VIRTUAL_OVERSCAN = 2
/** The height of the buttons that cover the lower end of the map, in pixels. */
export const BUTTONS_HEIGHT = 120

const convertVwToPx = (vw: number, windowWidth: number) => (vw / 100) * windowWidth

/** Returns the height of a segment with so many levels. An empty one is as high as a full one. */
export const getGroupHeightVw = (levels: number) => PLACES[Math.min(levels || PAGE_SIZE, PAGE_SIZE) - 1]!.height

function runningSum(values: number[]) {
  const sums = [0]
  for (const value of values) sums.push(sums.at(-1)! + value)
  return sums
}

interface MapLayout {
  windowWidth: number
  /** The upper edge of each segment, from the top of the map. The last value is the height of the map. */
  groupPrefixHeights: number[]
  /** The number of levels above each segment. The last value is the number of all levels. */
  groupPrefixCounts: number[]
}

/** Computes the layout from the number of levels in each segment, beginning with the topmost. */
export const computeLayout = (levelCounts: number[], windowWidth: number): MapLayout => ({
  windowWidth,
  groupPrefixHeights: runningSum(levelCounts.map((levels) => convertVwToPx(getGroupHeightVw(levels), windowWidth))),
  groupPrefixCounts: runningSum(levelCounts),
})

/** Returns the index of the segment at `offset`, by binary search. */
export function findStartIndexByOffset(groupPrefixHeights: number[], offset: number) {
  let low = 0
  let high = Math.max(groupPrefixHeights.length - 2, 0)
  while (low < high) {
    const middle = (low + high) >> 1
    if (groupPrefixHeights[middle + 1]! > offset) high = middle
    else low = middle + 1
  }
  return low
}

/** Returns the range of segments to render at a scroll offset, without `end`: the visible ones, and `overscan` more on each side. */
export function findRenderedRange(layout: MapLayout, offset: number, viewHeight: number, overscan = VIRTUAL_OVERSCAN) {
  const { groupPrefixHeights, windowWidth } = layout
  const segments = groupPrefixHeights.length - 1
  const fullSegment = convertVwToPx(FULL_SEGMENT, windowWidth)
  const average = segments ? groupPrefixHeights[segments]! / segments : fullSegment
  const visible = Math.max(1, Math.ceil(viewHeight / Math.max(average, 1)) + 2 * overscan)
  const start = Math.max(0, findStartIndexByOffset(groupPrefixHeights, offset) - overscan)
  let end = Math.min(segments, start + visible)
  while (end < segments && groupPrefixHeights[end]! < offset + viewHeight + overscan * fullSegment) end++
  return { start, end }
}

/**
 * Returns the scroll offset that brings a level to the middle of the view. For the three levels nearest to each end of the map,
 * returns that end if the level is visible there.
 */
export function findScrollOffset(layout: MapLayout, segment: number, indexInSegment: number, viewHeight: number) {
  const { groupPrefixHeights, groupPrefixCounts, windowWidth } = layout
  const half = convertVwToPx(LEVEL_HEIGHT / 2, windowWidth)
  const centre = groupPrefixHeights[segment + 1]! - convertVwToPx(PLACES[indexInSegment]!.bottom, windowWidth) - half
  const isVisibleAt = (offset: number) => centre - half >= offset && centre + half <= offset + viewHeight - BUTTONS_HEIGHT

  const index = groupPrefixCounts[segment]! + indexInSegment
  if (index <= 2 && isVisibleAt(0)) return 0
  const end = Math.max(groupPrefixHeights.at(-1)! - viewHeight, 0)
  if (index >= groupPrefixCounts.at(-1)! - 3 && isVisibleAt(end)) return end
  return Math.max(centre - viewHeight / 2, 0)
}
