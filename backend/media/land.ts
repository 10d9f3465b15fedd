import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { feature } from 'topojson-client'
import type { GeometryCollection, Topology } from 'topojson-specification'
import type { Land } from '@/phone/map/records'

/* The land on the map: the coasts of East Asia, without borders. */

type Point = [lat: number, lng: number]

/** Degrees. Farther north, the coast of Siberia crosses the 180th meridian, and its outline would run across the whole map. */
const FRAME = { south: -12, west: 60, north: 62, east: 150 }
/** Degrees. Points that are closer to the previous one are left out. */
const MIN_DISTANCE = 0.12

const clampAndRound = (value: number, min: number, max: number) => Math.round(Math.min(Math.max(value, min), max) * 100) / 100

/** Moves a point outside the frame to its edge. The land inside keeps its shape. */
const moveIntoFrame = ([lng, lat]: number[]): Point => [
  clampAndRound(lat!, FRAME.south, FRAME.north),
  clampAndRound(lng!, FRAME.west, FRAME.east),
]

function simplify(coast: Point[]) {
  const kept: Point[] = []
  for (const point of coast) {
    const [before, last] = [kept.at(-2), kept.at(-1)]
    if (last && Math.hypot(point[0] - last[0], point[1] - last[1]) < MIN_DISTANCE) continue
    // Of several points along an edge of the frame, only the first and the last are needed.
    const isOnStraightLine = before && last && [0, 1].some((axis) => before[axis] === last[axis] && last[axis] === point[axis])
    if (isOnStraightLine) kept.pop()
    kept.push(point)
  }
  return kept
}

const isInside = ([lat, lng]: Point) => lat > FRAME.south && lat < FRAME.north && lng > FRAME.west && lng < FRAME.east

function readLand(): Land {
  const file = createRequire(import.meta.url).resolve('world-atlas/land-50m.json')
  const world = JSON.parse(readFileSync(file, 'utf8')) as Topology<{ land: GeometryCollection }>
  const coasts = feature(world, world.objects.land)
    .features.flatMap(({ geometry }) => (geometry.type === 'MultiPolygon' ? geometry.coordinates.flat() : []))
    .map((coast) => simplify(coast.map(moveIntoFrame)))
    .filter((coast) => coast.length > 2 && coast.some(isInside))
  return { ...FRAME, coasts }
}

let cache: Land | undefined
export const loadLand = () => (cache ??= readLand())
