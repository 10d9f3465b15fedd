/*
 * Composes the ground, pond, winding path, river, bridge and scattered decorations of a tall
 * picture that can be stacked on itself. The points in `PATH` drive both the visible curve and the
 * distance test that keeps decorations off it, so moving a point changes both. Scattering draws on
 * a seeded generator, and every accepted drawing narrows the room for later ones, so the order of
 * calls determines the result. `landscape` puts the layers together from back to front, defining
 * the `DECOR` drawings once and placing them by reference.
 */
import { svg } from '../draw'

/*
 * The landscape of the level map, with a path through the places where the map shows its levels. The map repeats the picture from bottom
 * to top, so its upper edge continues at its lower edge.
 */

const WIDTH = 750
/**
 * Also the period of the path: `pathPoint` shifts by exactly this amount for a neighbouring
 * picture. Points, landmarks, pond and river have fixed coordinates and do not scale with it.
 */
const HEIGHT = 2200

/**
 * The order matters beyond the labels: `pathLine` goes through the pair by index, with axis 0 for
 * x and 1 for y.
 */
type Point = [x: number, y: number]

/** Points of the path, from the first level upwards. Some lie between two levels, so that the path winds. */
const PATH: Point[] = [
  [382, 2030],
  [545, 1850],
  [270, 1662],
  [150, 1480],
  [487, 1302],
  [330, 1262],
  [112, 1205],
  [352, 927],
  [560, 760],
  [307, 567],
  [110, 390],
  [262, 207],
  [560, 30],
]

/** Returns a point of the path. A negative `index` lies in the picture below, and an `index` after the last point in the one above. */
const pathPoint = (index: number): Point => {
  // Rounding down, unlike `%` on a negative number, gives a usable array index below zero. With 13
  // points, index -3 gives picture -1 and array index 10, and index 13 gives picture 1 and array
  // index 0.
  const picture = Math.floor(index / PATH.length)
  const [x, y] = PATH[index - picture * PATH.length]!
  // Going up a picture lowers y by HEIGHT. Index -3 thus becomes (110, 390 + 2200) = (110, 2590),
  // below the lower edge, and index 13 becomes (382, 2030 - 2200) = (382, -170), above the upper
  // edge.
  return [x, y - picture * HEIGHT]
}

/**
 * Keeps one decimal, so 1776.44 becomes 1776.4. This shortens the path text at no visible cost.
 */
const round = (value: number) => Math.round(value * 10) / 10

/** Returns the path as a smooth line. Both ends lie outside the picture, so that the path has no gap where two pictures meet. */
function pathLine() {
  // The curve starts at (110, 2590), far enough below the edge that its round or flat line end
  // stays out of view. The loop carries it on to index 16, at (150, -720).
  let line = `M${pathPoint(-3).join(' ')}`
  for (let index = -3; index < PATH.length + 3; index++) {
    // A segment needs the neighbours of both its ends to know the direction in which the line
    // passes through them, hence four points for one curve.
    const [before, from, to, after] = [-1, 0, 1, 2].map((step) => pathPoint(index + step)) as [Point, Point, Point, Point]
    // Moves a fifth of the way between a point's two neighbours, forwards for the control point
    // after it and backwards for the one before it. Both lie on one straight line through the
    // point, so there is no kink. For (545, 1850), with neighbours (382, 2030) and (270, 1662),
    // the shift is (-22.4, -73.6): the control points are (567.4, 1923.6) before it and (522.6,
    // 1776.4) after it. A divisor below 5 would make the bends wider.
    const controlPoint = (end: Point, previous: Point, next: Point, direction: 1 | -1) =>
      end.map((value, axis) => round(value + (direction * (next[axis]! - previous[axis]!)) / 5))
    // The order is fixed by the SVG command C: first control point, second control point, end. The
    // start is implied by the end of the previous segment.
    line += `C${[...controlPoint(from, before, to, 1), ...controlPoint(to, from, after, -1), ...to].join(' ')}`
  }
  return line
}

/** Returns the distance between a point and the path, as if the path consisted of straight lines. */
function distanceToPath(x: number, y: number) {
  // Neighbouring points of the path must differ. A segment of length zero would divide 0 by 0
  // below, the NaN would pass through Math.min, and every comparison in `isFree` would fail,
  // leaving no scattered drawings.
  let nearest = Infinity
  // Covers the same segments as `pathLine`, so that near an edge the path of the adjoining picture
  // counts too.
  for (let index = -3; index < PATH.length + 3; index++) {
    const [[x1, y1], [x2, y2]] = [pathPoint(index), pathPoint(index + 1)]
    // Projects the point onto the segment: 0 is its start, 1 its end, 0.5 the middle. Clamping
    // matters for points beyond an end: a value of 1.4 becomes 1, so the distance is taken to the
    // end itself and not to the endless line through it.
    const along = Math.max(0, Math.min(1, ((x - x1) * (x2 - x1) + (y - y1) * (y2 - y1)) / ((x2 - x1) ** 2 + (y2 - y1) ** 2)))
    nearest = Math.min(nearest, Math.hypot(x - x1 - along * (x2 - x1), y - y1 - along * (y2 - y1)))
  }
  return nearest
}

/**
 * Centred on the origin, where a drawing touches the ground, so the y of a placed drawing is that
 * of its foot. Without `ry` the ellipse is flattened to rx / 3.2: a tree's 44 gives 13.75. Broad
 * buildings pass their own height.
 */
const shadow = (rx: number, ry = rx / 3.2) => `<ellipse rx="${rx}" ry="${ry}" fill="#3f7d2c" opacity=".22"/>`

/** Plants, buildings and animals, each standing at the origin. */
export const DECOR = {
  tree: `${shadow(44)}<path d="M-8 0c3-18 3-30 1-48h14c-2 18-2 30 1 48z" fill="#a9744a"/>
    <circle cx="-24" cy="-66" r="28" fill="#4fae4d"/><circle cx="26" cy="-64" r="27" fill="#46a247"/><circle cy="-90" r="36" fill="#5cbd57"/>
    <circle cx="-10" cy="-100" r="18" fill="#7bd06d"/><circle cx="-28" cy="-74" r="10" fill="#6fc765"/>`,
  blossom: `${shadow(40)}<path d="M-7 0c3-16 3-28 1-44h12c-2 16-2 28 1 44z" fill="#a9744a"/>
    <circle cx="-22" cy="-60" r="25" fill="#ff9fbd"/><circle cx="24" cy="-58" r="24" fill="#f98bae"/><circle cy="-82" r="32" fill="#ffb1ca"/>
    <circle cx="-9" cy="-92" r="15" fill="#ffd0df"/><circle cx="20" cy="-66" r="5" fill="#fff" opacity=".7"/><circle cx="-24" cy="-58" r="5" fill="#fff" opacity=".7"/>`,
  pine: `${shadow(34)}<path d="M-6 0v-20H6V0z" fill="#96643f"/>
    <path d="M0-74c14 22 28 38 42 50 4 5 1 10-6 10h-72c-7 0-10-5-6-10 14-12 28-28 42-50z" fill="#2f9468"/>
    <path d="M0-104c11 20 23 34 35 45 4 5 1 9-5 9h-60c-6 0-9-4-5-9 12-11 24-25 35-45z" fill="#3aa878"/>
    <path d="M0-130c9 17 17 28 26 37 4 5 1 9-5 9h-42c-6 0-9-4-5-9 9-9 17-20 26-37z" fill="#4cbd8b"/>`,
  bush: `${shadow(34)}<path d="M-36 0c-8-16 3-30 16-28 3-18 32-20 38-3 14-5 26 12 18 31z" fill="#4fae4d"/><path d="M-18-22c6-10 18-10 24-4" fill="none" stroke="#84d873" stroke-width="6" stroke-linecap="round"/>
    <circle cx="-14" cy="-10" r="4" fill="#ff6b5e"/><circle cx="8" cy="-16" r="4" fill="#ff6b5e"/><circle cx="20" cy="-7" r="4" fill="#ff6b5e"/>`,
  rock: `${shadow(26)}<path d="M-26 0c-3-16 6-28 20-30 17-3 32 10 30 30z" fill="#b7c3cf"/><path d="M-16-18c4-7 12-9 18-7" fill="none" stroke="#dfe7ee" stroke-width="6" stroke-linecap="round"/>`,
  mushroom: `${shadow(15)}<path d="M-7 0c-2-8 0-14 1-18H6c1 4 3 10 1 18z" fill="#fff3dc"/><path d="M-20-15c0-16 9-25 20-25s20 9 20 25c-10 5-30 5-40 0z" fill="#f4574a"/><circle cx="-8" cy="-26" r="4" fill="#fff"/><circle cx="7" cy="-30" r="3" fill="#fff"/><circle cx="9" cy="-20" r="3" fill="#fff"/>`,
  daisies: [
    [0, 0, '#fff'],
    [20, -12, '#ffe06b'],
    [-18, -16, '#ffb3cb'],
  ]
    .map(
      ([x, y, colour]) =>
        `<g transform="translate(${x} ${y})" fill="${colour}"><circle cy="-6" r="5"/><circle cx="6" cy="-1" r="5"/><circle cx="4" cy="6" r="5"/><circle cx="-4" cy="6" r="5"/><circle cx="-6" cy="-1" r="5"/><circle r="4" fill="#ff9f2e"/></g>`,
    )
    .join(''),
  grass: `<path d="M-12 0q-2-12-8-16M-4 0q0-14-2-22M5 0q2-12 8-18" fill="none" stroke="#7cc25a" stroke-width="5" stroke-linecap="round"/>`,
  house: `${shadow(86, 20)}<path d="M-62 0v-62H62V0z" fill="#fff4dd"/><path d="M0 0v-62h62V0z" fill="#f7e3bf"/>
    <path d="M-80-56 0-124l80 68c5 5 2 12-6 12H-74c-8 0-11-7-6-12z" fill="#f4694f"/><path d="M-80-56 0-124l12 10-62 70h-24c-8 0-11-7-6-12z" fill="#ff866b"/>
    <path d="M34-118h18v34L34-99z" fill="#c98f63"/><path d="M-16 0v-30a16 16 0 0 1 32 0V0z" fill="#a9683f"/><circle cx="9" cy="-18" r="3" fill="#ffd54a"/>
    <rect x="-50" y="-40" width="22" height="22" rx="5" fill="#8fd6ff" stroke="#fff" stroke-width="4"/><rect x="28" y="-40" width="22" height="22" rx="5" fill="#8fd6ff" stroke="#fff" stroke-width="4"/>`,
  mill: `${shadow(52, 15)}<path d="M-34 0l10-104h48L34 0z" fill="#fff8ea"/><path d="M0 0v-104h24L34 0z" fill="#f3e4c8"/><path d="M-32-100C-24-134 24-134 32-100z" fill="#3d9bf5"/>
    <path d="M-11 0v-24a11 11 0 0 1 22 0V0z" fill="#a9683f"/><g transform="translate(0 -100) rotate(24)">${[0, 90, 180, 270]
      .map(
        (turn) =>
          `<path transform="rotate(${turn})" d="M-3 0v-78h6V0zM3-74h20v52H3z" fill="#fff" stroke="#c9ad84" stroke-width="3" stroke-linejoin="round"/>`,
      )
      .join('')}<circle r="8" fill="#ffb13d"/></g>`,
  tent: `${shadow(62, 16)}<path d="M-62 0 0-84 62 0z" fill="#ffb13d"/><path d="M0-84 62 0H12z" fill="#f5962b"/><path d="M-18 0 0-84 14 0z" fill="#7a4a2b"/><path d="M0-84v-18" stroke="#a9744a" stroke-width="4"/><path d="M0-104l24 8-24 8z" fill="#017af6"/>`,
  sheep: `${shadow(30)}<path d="M-14-4v6M-2-4v6M14-4v6" stroke="#5b5560" stroke-width="5" stroke-linecap="round"/><g fill="#fff"><circle cx="-16" cy="-18" r="13"/><circle cx="-2" cy="-25" r="14"/><circle cx="14" cy="-18" r="13"/><circle cy="-13" r="13"/></g><ellipse cx="26" cy="-24" rx="10" ry="12" fill="#5b5560"/><circle cx="29" cy="-27" r="2.5" fill="#fff"/>`,
  balloon: `<path d="M-46-120a46 46 0 0 1 92 0c0 30-28 46-34 66h-24c-6-20-34-36-34-66z" fill="#ff7466"/><path d="M-20-120c0-26 8-46 20-46s20 20 20 46c0 30-8 46-10 66h-20c-2-20-10-36-10-66z" fill="#fff2d8"/>
    <path d="M-11-54l4 24M11-54l-4 24" stroke="#a9744a" stroke-width="3"/><rect x="-14" y="-32" width="28" height="22" rx="6" fill="#c98f63"/>`,
}
/**
 * Derived from the keys, so a misspelt name in `LANDMARKS` or `scatter` fails to compile. The keys
 * also become element ids in the picture and must differ from its other ids: light, deep, water
 * and river.
 */
type Decor = keyof typeof DECOR

/** A drawing and its place in the landscape. `radius` is the space around it that other drawings leave free. */
type Placed = [name: Decor, x: number, y: number, radius: number]

/** Drawings with a fixed place. Trees and flowers are scattered between them. */
const LANDMARKS: Placed[] = [
  ['house', 615, 1640, 100],
  ['tent', 110, 1930, 80],
  ['mill', 630, 1180, 90],
  ['sheep', 185, 1790, 40],
  ['sheep', 110, 1745, 40],
  ['balloon', 108, 800, 90],
  ['tent', 605, 530, 80],
  ['house', 125, 150, 100],
]
/**
 * Used both to draw the water and to keep decorations away from it. The ripples and lily pads in
 * `landscape` have coordinates of their own and must be moved along with it.
 */
const POND = { x: 600, y: 345, rx: 118, ry: 62 }

/** Returns a random generator that yields the same numbers for the same seed, so that the landscape is always the same. */
function createRandom(seed: number) {
  // The returned function keeps its state in the captured `seed`, so each generator has a sequence
  // of its own.
  return () => {
    // The product stays below 2 ** 53, so it is exact and the sequence does not depend on
    // rounding. The seed must not be 0 or a multiple of the modulus, because the sequence would
    // then stay at 0. Seed 11 first becomes 530981.
    seed = (seed * 48271) % 2147483647
    // With such a seed the result lies strictly between 0 and 1. `scatter` relies on it being
    // below 1 when it turns it into an array index.
    return seed / 2147483647
  }
}

/**
 * The upper bank, from left to right. It starts and ends 20 beyond the picture's sides, so the
 * sandy outline of the ends is out of sight, and it is 40 higher on the right.
 */
const riverBank = (y: number) => `M-20 ${y}C90 ${y - 50} 180 ${y + 26} 300 ${y}S560 ${y - 74} 770 ${y - 40}`
/**
 * Height of the upper bank at the left edge. `isFree` and the river's outline follow it, but
 * `ripples` has fixed coordinates.
 */
const RIVER_Y = 1068

function decorations() {
  // A new generator for each call makes repeated calls give the same decorations. Another seed
  // gives another arrangement.
  const random = createRandom(11)
  // A copy, because `scatter` adds to it; with the array itself, a second call would start from a
  // landscape that is already full. The landmarks come first, so scattered drawings must keep
  // clear of them.
  const placed: Placed[] = [...LANDMARKS]
  /** Whether a drawing at (x, y) would cover neither the path nor the river, the pond or another drawing. */
  const isFree = (x: number, y: number, radius: number, height: number) =>
    distanceToPath(x, y) > 56 + radius &&
    distanceToPath(x, y - height) > 62 + radius / 2 &&
    Math.abs(y - RIVER_Y - 10) > 70 &&
    Math.abs(y - height - RIVER_Y) > 40 &&
    Math.hypot((x - POND.x) / (POND.rx + radius), (y - height / 2 - POND.y) / (POND.ry + radius + height / 2)) > 1 &&
    placed.every(
      ([, otherX, otherY, otherRadius]) =>
        Math.hypot(x - otherX, (y - otherY - (y > otherY ? height / 2 : 0)) * 1.1) > radius + otherRadius * 0.9,
    )
  // `height` is how far the drawing is taken to rise above its foot. `isFree` uses it to keep the
  // crown, and not just the foot, off the path and the river.
  const scatter = (names: Decor[], radius: number, height: number, attempts: number) => {
    // Counts attempts, not drawings: places that are taken are skipped without a replacement, so
    // the loop ends even when no room is left.
    for (let attempt = 0; attempt < attempts; attempt++) {
      // Feet lie between y = 130 and 2180. The tallest of the scattered drawings, the pine, rises
      // 130, so its tip is not cut off at the upper edge, where the picture repeats.
      const [x, y] = [random() * WIDTH, 130 + random() * (HEIGHT - 150)]
      // A rejected place uses two random numbers and an accepted one three. Any change to sizes,
      // landmarks or the path can therefore shift all drawings that follow, not just those nearby.
      if (isFree(x, y, radius, height)) placed.push([names[Math.floor(random() * names.length)]!, round(x), round(y), radius])
    }
  }
  // Large drawings go first, while there is room, and smaller ones fill the gaps. A repeated name
  // is chosen more often: tree and pine have two chances in five each, blossom one. With radius 40
  // a foot must be more than 96 from the middle of the path, whose widest stroke reaches 50.
  scatter(['tree', 'pine', 'tree', 'blossom', 'pine'], 40, 80, 700)
  scatter(['bush', 'rock', 'bush', 'mushroom'], 26, 20, 400)
  // With height 0 the checks of foot and top look at the same point, and the stricter one counts:
  // 56 + 16 = 72 from the path.
  scatter(['daisies', 'grass', 'mushroom', 'grass'], 16, 0, 300)
  // Sorts by the foot's y, landmarks included, so that a drawing lower in the picture is painted
  // over those behind it.
  return placed
    .sort((one, other) => one[2] - other[2])
    .map(([name, x, y]) => `<use href="#${name}" x="${x}" y="${y}"/>`)
    .join('')
}

/**
 * `colour` is the id of a gradient, not a colour. The gradient fades to transparent over the
 * shape's height, so the flat lower edge, 300 below `y`, does not show. The hills that `landscape`
 * passes in stay between y = 130 and 2060, which leaves plain ground at both edges where the
 * pictures meet.
 */
const hill = (y: number, colour: string, bulge: number) =>
  `<path d="M0 ${y}C180 ${y - bulge} 330 ${y - bulge} 480 ${y - 10}S680 ${y + bulge / 2} 750 ${y - 20}V${y + 300}H0z" fill="url(#${colour})"/>`

/**
 * Start points of small waves, placed by hand on the water. The `t` mirrors the first arc, so each
 * wave is a crest and a trough, 40 wide in total.
 */
const ripples = [
  [30, 1074],
  [330, 1092],
  [430, 1066],
  [560, 1046],
  [680, 1052],
]
  .map(([x, y]) => `<path d="M${x} ${y}q10-7 20 0t20 0" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".7"/>`)
  .join('')

/**
 * Later layers cover earlier ones: ground, hills, pond, path, river, bridge, decorations. The
 * river has to come after the path to interrupt it, and the bridge after the river to close the
 * gap.
 */
export function landscape() {
  const line = pathLine()
  // Draws the same line at different widths. Stacking 100, 86 and 72 leaves borders 7 wide on each
  // side of the path, so the widest must come first. The bridge is made the same way and therefore
  // follows the path exactly, clipped to the river.
  const stroke = (colour: string, width: number, more = '') =>
    `<path d="${line}" fill="none" stroke="${colour}" stroke-width="${width}" ${more}/>`
  // Runs along the upper bank, down the right side and back along a lower bank with its own bends.
  // The river is 60 high at the right end and 76 at the left. The same outline serves as the
  // water's shape and as the clip for the bridge.
  const river = `${riverBank(RIVER_Y)}V${RIVER_Y + 20}C640 ${RIVER_Y - 10} 500 ${RIVER_Y + 40} 360 ${RIVER_Y + 74}S100 ${RIVER_Y + 20} -20 ${RIVER_Y + 76}z`
  return svg(
    WIDTH,
    HEIGHT,
    `<defs>
      <linearGradient id="light" x2="0" y2="1"><stop stop-color="#c9ef9c"/><stop offset="1" stop-color="#a9de7d" stop-opacity="0"/></linearGradient>
      <linearGradient id="deep" x2="0" y2="1"><stop stop-color="#98d470"/><stop offset="1" stop-color="#a9de7d" stop-opacity="0"/></linearGradient>
      <linearGradient id="water" x2="0" y2="1"><stop stop-color="#9be0ff"/><stop offset="1" stop-color="#5fc0f5"/></linearGradient>
      <clipPath id="river"><path d="${river}" stroke="#000" stroke-width="30"/></clipPath>
      ${Object.entries(DECOR)
        .map(([name, drawing]) => `<g id="${name}">${drawing}</g>`)
        .join('')}
    </defs>
    <rect width="${WIDTH}" height="${HEIGHT}" fill="#a9de7d"/>
    ${[200, 480, 760, 1180, 1480, 1760].map((y, index) => hill(y, index % 2 ? 'deep' : 'light', 70 + (index % 3) * 25)).join('')}
    <ellipse cx="${POND.x}" cy="${POND.y + 5}" rx="${POND.rx + 13}" ry="${POND.ry + 12}" fill="#f3e2b3"/>
    <ellipse cx="${POND.x}" cy="${POND.y}" rx="${POND.rx}" ry="${POND.ry}" fill="url(#water)"/>
    <path d="M540 330q12-8 24 0t24 0M600 368q12-8 24 0t24 0" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".7"/>
    <g fill="#59b956"><path d="M640 330a22 11 0 1 0 20 14l-18-4z"/><path d="M530 372a18 9 0 1 0 16 11l-14-3z"/></g><circle cx="642" cy="334" r="7" fill="#ffb3cb"/>
    ${stroke('#8cc865', 100)}${stroke('#e9cd92', 86)}${stroke('#fbeac2', 72)}${stroke('#f1d9a4', 7, 'stroke-dasharray="3 34" stroke-linecap="round"')}
    <path d="${river}" fill="url(#water)" stroke="#f3e2b3" stroke-width="16"/>${ripples}
    <g clip-path="url(#river)">${stroke('#8a5a35', 104)}${stroke('#d9a066', 88)}${stroke('#b87d48', 88, 'stroke-dasharray="4 18"')}</g>
    ${decorations()}`,
  )
}
