/*
 * Draws the pictures around medals, rewards and level results as SVG and exports them by asset
 * path. Larger scenes are computed from a few numbers, such as the angle between rays or a list of
 * places for coloured snippets, while small icons are an emoji or a sign on a fixed canvas. Signs
 * carry their own coordinates, so they suit just the canvas size they were drawn for.
 */
import { emoji, svg, type Pictures } from '../draw'
import { lumi } from './level-map'

const IMAGES = 'data/front-end-assets/pomelind/images'
const BADGE = `${IMAGES}/me/badge`

/** Light that fans out from behind a medal, and stars around it. */
function glory() {
  // Returns one triangle from the centre (375, 360) as part of a single path, so the rays are
  // joined into one `d` attribute.
  const ray = (index: number) => {
    // Angle 0 points straight up and angles grow clockwise, hence sine for x and minus cosine for
    // y. The reach of 620 exceeds the light's radius of 560, so the rays fade out before they end.
    const at = (angle: number) => `${(375 + 620 * Math.sin(angle)).toFixed(1)} ${(360 - 620 * Math.cos(angle)).toFixed(1)}`
    // A step of 20 degrees, which 18 rays turn into a full circle. Change the count and this
    // divisor together.
    const angle = (index * Math.PI) / 9
    // Each ray is 0.18 radians wide, about 10 degrees, so gaps and rays are nearly equal. Ray 0
    // runs to (319.3, -257.5) and (430.7, -257.5).
    return `M375 360L${at(angle - 0.09)} ${at(angle + 0.09)}z`
  }
  // Each entry is x, y and size.
  const stars = [
    [92, 150, 34],
    [628, 120, 44],
    [60, 430, 26],
    [664, 420, 30],
    [150, 640, 22],
    [590, 640, 24],
    [250, 60, 20],
    [480, 40, 26],
  ]
  return svg(
    750,
    900,
    `<radialGradient id="light" gradientUnits="userSpaceOnUse" cx="375" cy="360" r="560"><stop stop-color="#ffe9a8" stop-opacity=".75"/><stop offset=".35" stop-color="#6fb4ff" stop-opacity=".4"/><stop offset="1" stop-color="#6fb4ff" stop-opacity="0"/></radialGradient>
    <path d="${Array.from({ length: 18 }, (_, index) => ray(index)).join('')}" fill="url(#light)"/><circle cx="375" cy="360" r="300" fill="url(#light)"/>
    ${stars.map(([x, y, size]) => emoji('sparkles', x, y, size)).join('')}`,
  )
}

/** A point on the way from one reward to the next. */
const node = (ring: string, ground: string, sign: string) =>
  svg(48, 48, `<circle cx="24" cy="24" r="22" fill="${ring}"/><circle cx="24" cy="24" r="17" fill="${ground}"/>${sign}`)

/**
 * Fits the 48 square of `node`, which paints it over both circles.
 */
const tick =
  '<path d="m16 24.500 6 6 11-12" fill="none" stroke="#fff" stroke-width="4.500" stroke-linecap="round" stroke-linejoin="round"/>'

const snippets = (places: [x: number, y: number, colour: string][]) =>
  places
    .map(([x, y, colour], index) => {
      // Turns each snippet about its own corner. Without the centre it would swing around the
      // picture's origin and leave its place.
      const turn = `transform="rotate(${index * 37} ${x} ${y})"`
      // The index varies the shapes: odd ones are 15 x 15, even ones 15 x 9, and every third, from
      // index 0, gets rounder corners. Index 3 is thus almost a circle.
      return `<rect x="${x}" y="${y}" width="15" height="${index % 2 ? 15 : 9}" rx="${index % 3 ? 3 : 7}" fill="${colour}" ${turn}/>`
    })
    .join('')

/** The paper of a level's result and of its poster: any height suits it. */
const resultPaper = () =>
  svg(
    607,
    680,
    `<linearGradient id="paper" x2="0" y2="1"><stop stop-color="#cfe8ff"/><stop offset=".34" stop-color="#f2f9ff"/><stop offset=".6" stop-color="#fff"/></linearGradient>
    <rect width="607" height="680" fill="url(#paper)"/><g fill="#fff" opacity=".5"><circle cx="548" cy="34" r="92"/><circle cx="404" cy="-22" r="74"/><circle cx="24" cy="178" r="52"/></g>
    ${snippets([
      [392, 38, '#ffb02e'],
      [452, 84, '#f5659b'],
      [520, 30, '#42a5ff'],
      [566, 108, '#22b573'],
      [348, 96, '#a98bf5'],
      [484, 140, '#ffd84d'],
    ])}`,
  )

/** Small pictures of medals and their rewards, of a level's result, and of its share card. */
export const rewards: Pictures = {
  [`${BADGE}/detail/bg.png`]: glory,
  [`${BADGE}/detail/word.png`]: () => svg(96, 96, emoji('open-book', 8, 8, 80)),
  [`${BADGE}/detail/sentence.png`]: () => svg(96, 96, emoji('speech-balloon', 8, 8, 80)),
  [`${BADGE}/detail/read.png`]: () => svg(96, 96, emoji('books', 8, 8, 80)),
  [`${BADGE}/left.png`]: () => svg(96, 96, emoji('coin', 18, 26, 60)),
  // The upper coin is drawn last and lies over the two below. The group spans 4 to 92, which
  // centres it in 96.
  [`${BADGE}/center.png`]: () => svg(96, 96, emoji('coin', 4, 34, 54) + emoji('coin', 38, 34, 54) + emoji('coin', 21, 8, 54)),
  [`${BADGE}/right.png`]: () => svg(96, 96, emoji('money-bag', 6, 4, 84)),
  [`${BADGE}/right-pass.png`]: () => node('#bfe3ff', '#2f95ff', tick),
  [`${BADGE}/pass.png`]: () => node('#ffe7ae', '#ff9f2e', tick),
  [`${BADGE}/lock.png`]: () =>
    node(
      '#7d93b5',
      '#4a6288',
      '<rect x="16" y="22" width="16" height="12" rx="3" fill="#fff"/><path d="M19 22v-3a5 5 0 0 1 10 0v3" fill="none" stroke="#fff" stroke-width="3"/>',
    ),

  [`${IMAGES}/home/d76f85dedbf947498f4b1c9948b2e56e.png`]: resultPaper,
  // Uses `lumi` directly, so the translation places its origin and not its feet. Its middle is 100
  // units in, which lands at 140 + 110 = 250, the centre of the card and of the title. Changing
  // the scale means moving the translation too.
  [`${IMAGES}/home/4d070424b9e74994ae214c5634a28097.png`]: () =>
    svg(
      500,
      400,
      `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#62b3ff"/><stop offset="1" stop-color="#c9e6ff"/></linearGradient>
      <rect width="500" height="400" fill="url(#sky)"/><g fill="#fff" opacity=".6"><ellipse cx="90" cy="92" rx="62" ry="22"/><ellipse cx="420" cy="60" rx="70" ry="24"/></g>
      <path d="M0 330q120-70 250-24t250-18v112H0z" fill="#8fd36a"/><path d="M0 366q150-50 290-14t210-10v58H0z" fill="#6fbf4c"/>
      <g transform="translate(140 104) scale(1.1)">${lumi}</g>${emoji('trophy', 332, 232, 96)}${emoji('open-book', 66, 246, 88)}
      <text x="250" y="84" font-size="56" font-family="sans-serif" font-weight="700" text-anchor="middle" fill="#fff">Lumetta</text>`,
    ),
}
