/** A rectangle in pixels. `x` and `y` are its centre. */
export interface Box {
  x: number
  y: number
  width: number
  height: number
}

const GAP = 2
const STEP = 8
const FARTHEST = 168

const steps = Array.from({ length: (2 * FARTHEST) / STEP + 1 }, (_, index) => index * STEP - FARTHEST)
/** Offsets to try for a label, the nearest first. As labels are wide, a sideways pixel counts a third. */
const AROUND = steps
  .flatMap((x) => steps.map((y) => ({ x, y })))
  .sort((one, other) => Math.hypot(one.x / 3, one.y) - Math.hypot(other.x / 3, other.y))

const touch = (one: Box, other: Box) =>
  Math.abs(one.x - other.x) < (one.width + other.width) / 2 + GAP && Math.abs(one.y - other.y) < (one.height + other.height) / 2 + GAP

/**
 * Moves labels that would cover a marker or an earlier label to the nearest free position. A label without such a position stays where
 * it is. Label and marker have the same index.
 */
export function spreadLabels(labels: Box[], markers: Box[]) {
  const placed: Box[] = []
  for (const [index, label] of labels.entries()) {
    const [own, taken] = [markers[index]!, [...markers, ...placed]]
    const places = [label, ...AROUND.map(({ x, y }) => ({ ...label, x: own.x + x, y: own.y + y }))]
    placed.push(places.find((place) => !taken.some((box) => touch(place, box))) ?? label)
  }
  return placed
}
