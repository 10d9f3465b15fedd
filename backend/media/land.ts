import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { feature } from 'topojson-client'
import type { GeometryCollection, Topology } from 'topojson-specification'
import type { Land } from '@/phone/map/records'

/* The ground of the map: the coasts of East Asia, and no borders. */

type Point = [lat: number, lng: number]

/** North of this the coast of Siberia jumps over the date line, which `intoFrame` could not follow. */
const FRAME = { south: -12, west: 60, north: 62, east: 150 }
/** In degrees: what is finer is left out. */
const FINEST = 0.12

const clampAndRound = (value: number, least: number, most: number) => Math.round(Math.min(Math.max(value, least), most) * 100) / 100

/** What lies outside is pressed onto the frame, which leaves the shape inside as it is. */
const intoFrame = ([lng, lat]: number[]): Point => [
  clampAndRound(lat!, FRAME.south, FRAME.north),
  clampAndRound(lng!, FRAME.west, FRAME.east),
]

function simplified(coast: Point[]) {
  const kept: Point[] = []
  for (const point of coast) {
    const [before, last] = [kept.at(-2), kept.at(-1)]
    if (last && Math.hypot(point[0] - last[0], point[1] - last[1]) < FINEST) continue
    const goesStraightOn = before && last && [0, 1].some((axis) => before[axis] === last[axis] && last[axis] === point[axis])
    if (goesStraightOn) kept.pop()
    kept.push(point)
  }
  return kept
}

const isInside = ([lat, lng]: Point) => lat > FRAME.south && lat < FRAME.north && lng > FRAME.west && lng < FRAME.east

function cutOut(): Land {
  const file = createRequire(import.meta.url).resolve('world-atlas/land-50m.json')
  const world = JSON.parse(readFileSync(file, 'utf8')) as Topology<{ land: GeometryCollection }>
  const coasts = feature(world, world.objects.land)
    .features.flatMap(({ geometry }) => (geometry.type === 'MultiPolygon' ? geometry.coordinates.flat() : []))
    .map((coast) => simplified(coast.map(intoFrame)))
    .filter((coast) => coast.length > 2 && coast.some(isInside))
  return { ...FRAME, coasts }
}

let made: Land | undefined
export const land = () => (made ??= cutOut())
