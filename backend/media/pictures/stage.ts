/*
 * Composes a 750 x 380 scene from a background and up to three emojis that stand on a common
 * ground line. stage picks the background by its setting, works out where the figures stand and
 * joins the markup, with later parts painted over earlier ones. It returns bare markup without a
 * frame, so the caller wraps it in an SVG of STAGE_SIZE.
 */
import type { Article } from '../../content/articles'
import { emoji } from '../draw'
import { cloud, decor, gradient, place, sparkle } from './scenery'

/* Scenes with up to three figures, for covers and picture stories. */

type Setting = Article['cover']['scene']

/**
 * The hills and many scene details use fixed coordinates for a width of 750, so a change here
 * alone does not stretch them.
 */
const WIDTH = 750
const HEIGHT = 380
export const STAGE_SIZE = { width: WIDTH, height: HEIGHT }
const GROUND_Y = 312

const sky = (top: string, bottom: string) =>
  `${gradient('sky', [0, top], [1, bottom])}<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#sky)"/>`
/**
 * The t command mirrors the first curve, so one half rises while the other dips, and a negative
 * rise swaps them. The curve reaches half of rise: hill(226, 70, ...) peaks at y = 191 on the left
 * and sinks to 261 on the right.
 */
const hill = (y: number, rise: number, colour: string) => `<path d="M0 ${y}q190 ${-rise} 375 0t375 0V${HEIGHT}H0z" fill="${colour}"/>`
const floor = (y: number, colour: string) => `<rect y="${y}" width="${WIDTH}" height="${HEIGHT - y}" fill="${colour}"/>`
const dots = (colour: string, places: [x: number, y: number, radius: number][]) =>
  places.map(([x, y, radius]) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}"/>`).join('')

/**
 * The height is 270 - top, so all houses end at y = 270 whatever their top. The windows are two
 * thick dashed lines.
 */
const house = (x: number, top: number, colour: string) =>
  `<rect x="${x}" y="${top}" width="96" height="${270 - top}" rx="8" fill="${colour}"/>
  <path d="M${x + 28} ${top + 20}V250M${x + 68} ${top + 20}V250" stroke="#fff" stroke-opacity=".7" stroke-width="18" stroke-dasharray="20 16"/>`

const SCENES: Record<Setting, () => string> = {
  // The second floor starts 10 units below the white one and covers the rest of it, which leaves a
  // white skirting board.
  room: () => `${sky('#fff3dc', '#ffe3bd')}${floor(256, '#fff')}${floor(266, '#f0c08a')}
    <rect x="62" y="44" width="150" height="124" rx="14" fill="#bfe4ff" stroke="#fff" stroke-width="10"/>${cloud(78, 70, 0.5)}
    <path d="M137 44v124M62 112h150" stroke="#fff" stroke-width="7"/>
    <rect x="536" y="124" width="164" height="11" rx="5" fill="#d9a066"/>${emoji('books', 552, 66, 60)}${emoji('potted-plant', 624, 58, 68)}
    <ellipse cx="375" cy="314" rx="310" ry="40" fill="#9fd3f5"/><ellipse cx="375" cy="314" rx="282" ry="31" fill="#c9e8fc"/>`,
  meadow: () => `${sky('#8fd0ff', '#e6f6ff')}${dots('#ffe27a', [[640, 70, 38]])}${cloud(70, 46, 0.9)}${cloud(500, 80, 0.65, 0.9)}
    ${hill(226, 70, '#b5e6a2')}${decor('tree', 62, 236, 1.1)}${decor('blossom', 696, 262, 1)}${hill(272, -36, '#86d37c')}
    ${decor('daisies', 60, 340)}${decor('grass', 280, 356)}${decor('daisies', 690, 346)}`,
  // The pavement runs from y = 262 to 326, so it hides the foot of the houses and carries the
  // figures, whose ground line is at 312.
  town: () => `${sky('#9ed6ff', '#eef8ff')}${cloud(150, 30, 0.7)}${cloud(500, 40, 0.6)}
    ${house(14, 96, '#ffc9a8')}${house(120, 146, '#b7d4f7')}${house(530, 136, '#cdc3f5')}${house(638, 84, '#a9e0cf')}
    ${floor(262, '#e9eef5')}${floor(326, '#9aa8bd')}<path d="M0 356h750" stroke="#fff" stroke-width="6" stroke-dasharray="44 30"/>`,
  sea: () => `${sky('#7fdcf5', '#2f9fe0')}<path d="M170 0h70L130 300H20zM470 0h90L470 300H330z" fill="#fff" opacity=".12"/>${hill(300, 30, '#ffe6b0')}
    ${dots('#ffffff66', [
      [96, 90, 13],
      [120, 52, 8],
      [640, 110, 15],
      [668, 64, 9],
      [618, 44, 6],
    ])}${emoji('coral', 8, 226, 84)}${emoji('spiral-shell', 676, 296, 46)}`,
  snow: () => `${sky('#a9cdf5', '#e9f3ff')}${hill(232, 64, '#dbe9fa')}${decor('pine', 58, 240, 1.1)}${decor('pine', 700, 266, 1.1)}${hill(276, -30, '#fff')}
    ${dots('#fff', [
      [130, 60, 7],
      [220, 110, 5],
      [290, 44, 6],
      [480, 56, 5],
      [560, 104, 7],
      [640, 48, 6],
      [700, 112, 5],
    ])}`,
  night:
    () => `${sky('#22307a', '#6a6fd0')}${emoji('crescent-moon', 610, 30, 80)}${sparkle(80, 70, 14)}${sparkle(200, 110, 9)}${sparkle(270, 44, 11)}${sparkle(530, 70, 10)}
    ${hill(240, 60, '#5560b8')}${hill(280, -30, '#8089dc')}`,
}

/** The emojis of these people are only heads. Their body is drawn as a jumper in this colour. */
const JUMPERS: Record<string, string> = {
  boy: '#2f8ff0',
  girl: '#f76c8f',
  child: '#2fb67c',
  woman: '#9a7cf0',
  'old-woman': '#e08a3c',
  'woman-curly-hair': '#5fc4c0',
  'man-curly-hair': '#e2574c',
}

/**
 * Names without a jumper are drawn whole. For the others, body and head are laid out in a 32 unit
 * box and scaled by size / 32, with the head painted last to cover the collar. The jumper ends at
 * 30.4, which is 0.95 of the box, so the 0.95 in figure puts its hem exactly on GROUND_Y.
 */
function withBody(name: string, left: number, top: number, size: number) {
  const jumper = JUMPERS[name]
  if (!jumper) return emoji(name, left, top, size)
  return place(
    `<path d="M6.500 30.400c0-7 3.500-10 9.500-10s9.500 3 9.500 10z" fill="${jumper}"/>${emoji(name, 4, 0, 24)}`,
    left,
    top,
    size / 32,
  )
}

/**
 * A missing name gives an empty string. The shadow ignores hop and stays on the ground, which
 * makes a raised figure look as if it jumps.
 */
const figure = (name: string | undefined, x: number, size: number, hop = 0) =>
  name
    ? `<ellipse cx="${x}" cy="${GROUND_Y - 4}" rx="${size * 0.38}" ry="${size / 18}" fill="#12345a" opacity=".14"/>${withBody(name, x - size / 2, GROUND_Y - size * 0.95 - hop, size)}`
    : ''

/** Draws a scene with the given emojis. The first one is the main figure, drawn `hop` above the ground. */
export function stage(setting: Setting, [main, left, right]: (string | undefined)[], hop = 0) {
  // With only a left companion the figures stand at 255 and 450, so the pair spans 185 to 560,
  // close to the centre. Otherwise the main figure stays at 375, with places at 180 and 570 beside
  // it.
  const middle = left && !right ? 450 : 375
  return `${SCENES[setting]()}${figure(left, middle - 195, 140)}${figure(right, middle + 195, 140)}${figure(main, middle, 220, hop)}`
}
