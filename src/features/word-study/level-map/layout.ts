import { PLACES } from '@/shared/level-map/places'
import { PAGE_SIZE } from '../levels'

/*
 * Where the levels stand. The map is a stack of segments of up to seven levels, the book's first
 * ones at the bottom. Everything is computed from the heights of the segments, in percent of the
 * window's width ("vw") or in pixels, so nothing has to be measured while the child scrolls.
 */

const LEVEL_HEIGHT = 155 / 7.5
const FULL_SEGMENT = PLACES[PAGE_SIZE - 1]!.height

/** Segments drawn beyond the visible ones on each side while the child looks around. */
export const VIRTUAL_OVERSCAN = 2
/** The lower edge of the scroll area that the page's buttons cover. */
export const COVERED = 120

const convertVwToPx = (vw: number, windowWidth: number) => (vw / 100) * windowWidth

/** An empty segment is as high as a full one. */
export const getGroupHeightVw = (levels: number) => PLACES[Math.min(levels || PAGE_SIZE, PAGE_SIZE) - 1]!.height

function runningSum(values: number[]) {
  const sums = [0]
  for (const value of values) sums.push(sums.at(-1)! + value)
  return sums
}

interface MapLayout {
  windowWidth: number
  /** Top edge of each segment from the top one down; the last value is the height of all. */
  groupPrefixHeights: number[]
  /** Levels above each segment; the last value is the number of levels. */
  groupPrefixCounts: number[]
}

/** `levelCounts`: how many levels each segment holds, from the top one down. */
export const layOut = (levelCounts: number[], windowWidth: number): MapLayout => ({
  windowWidth,
  groupPrefixHeights: runningSum(levelCounts.map((levels) => convertVwToPx(getGroupHeightVw(levels), windowWidth))),
  groupPrefixCounts: runningSum(levelCounts),
})

/** The segment at `offset`, found by halving. */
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

/** Which segments are drawn, `end` not included, while the area is scrolled to `offset`; `overscan` of them beyond the view on each side. */
export function drawnSegments(layout: MapLayout, offset: number, viewHeight: number, overscan = VIRTUAL_OVERSCAN) {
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
 * How far to scroll so that a level is seen: to an end of the map when the level is among the
 * outermost three and in view from there, else the level to the middle.
 */
export function offsetShowing(layout: MapLayout, segment: number, place: number, viewHeight: number) {
  const { groupPrefixHeights, groupPrefixCounts, windowWidth } = layout
  const half = convertVwToPx(LEVEL_HEIGHT / 2, windowWidth)
  const centre = groupPrefixHeights[segment + 1]! - convertVwToPx(PLACES[place]!.bottom, windowWidth) - half
  const inView = (offset: number) => centre - half >= offset && centre + half <= offset + viewHeight - COVERED

  const index = groupPrefixCounts[segment]! + place
  if (index <= 2 && inView(0)) return 0
  const end = Math.max(groupPrefixHeights.at(-1)! - viewHeight, 0)
  if (index >= groupPrefixCounts.at(-1)! - 3 && inView(end)) return end
  return Math.max(centre - viewHeight / 2, 0)
}
