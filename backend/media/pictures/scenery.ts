import { emoji, svg } from '../draw'
import { tile } from './home'
import { DECOR } from './landscape'
import { lumi } from './level-map'
import { gold } from './overlays'

/* Parts that many pictures share. */

export const FONT = `Nunito,'Arial Rounded MT Bold',-apple-system,'PingFang SC','Noto Sans CJK SC',system-ui,sans-serif`

/** A gradient from top to bottom. `at` is the place of a colour: 0 at the top, 1 at the bottom. */
export const gradient = (id: string, ...stops: [at: number, colour: string, opacity?: number][]) =>
  `<linearGradient id="${id}" x2="0" y2="1">${stops
    .map(([at, colour, opacity = 1]) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`)
    .join('')}</linearGradient>`

/** Moves, turns (in degrees) and scales a drawing. */
export const place = (drawing: string, x: number, y: number, scale = 1, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${drawing}</g>`

/** A card with a letter on it. Its middle is at (x, y). */
export const letterCard = (letter: string, colour: string, x: number, y: number, tilt: number, size = 92) =>
  place(
    `<rect x="-46" y="-40" width="92" height="92" rx="24" fill="#06387a" opacity=".16"/>
    <rect x="-46" y="-46" width="92" height="92" rx="24" fill="#fff"/>
    <text y="20" text-anchor="middle" font-family="${FONT}" font-size="58" font-weight="800" fill="${colour}">${letter}</text>`,
    x,
    y,
    size / 92,
    tilt,
  )

export const cloud = (x: number, y: number, scale: number, opacity = 1) =>
  `<path transform="translate(${x} ${y}) scale(${scale})" opacity="${opacity}" fill="#fff" d="M26 60a26 26 0 0 1 2-52 38 38 0 0 1 70-4 30 30 0 0 1 42 20 18 18 0 0 1-4 36z"/>`

export const sparkle = (x: number, y: number, size: number, opacity = 0.9) =>
  `<path transform="translate(${x} ${y}) scale(${size / 10})" opacity="${opacity}" fill="#ffe58a" d="M0-10Q1.500-1.500 10 0 1.500 1.500 0 10-1.500 1.500-10 0-1.500-1.500 0-10z"/>`

/** A plant, building or animal from the landscape of the level map, standing at (x, y). */
export const decor = (name: keyof typeof DECOR, x: number, y: number, scale = 1) => place(DECOR[name], x, y, scale)

/** A coin with its middle at (x, y). */
export const coinAt = (x: number, y: number, size: number, turn = 0) => place(place(gold, -60, -60), x, y, size / 100, turn)

/** Lumi, standing at (x, y). */
export const lumiAt = (x: number, y: number, scale: number, turn = 0) => place(place(lumi, -100, -216), x, y, scale, turn)

/** Light and dark colour of each kind of tile. */
export const TILE_COLOURS = {
  blue: ['#dff0ff', '#a3d0ff'],
  orange: ['#fff0d4', '#ffcf8a'],
  green: ['#dcf8e6', '#9fe3b8'],
  purple: ['#efeaff', '#cabdff'],
  red: ['#ffe9e2', '#ffb9a3'],
  teal: ['#d9f7f3', '#98dfd6'],
} as const

/** A square icon: an emoji on a coloured tile. */
export function emojiTile(name: string, colour: keyof typeof TILE_COLOURS) {
  const [light, dark] = TILE_COLOURS[colour]
  return tile(light, dark, emoji(name, 38, 32, 100))
}

/** An icon that is drawn as an outline, 40 x 40. */
export const lineIcon = (path: string, fill = '#e3f1ff', stroke = '#017af6') =>
  svg(40, 40, `<path d="${path}" fill="${fill}" stroke="${stroke}" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>`)

/** A line of text in a font of the browser. Its baseline is at `y`. */
export const label = (text: string, x: number, y: number, size: number, colour: string, { weight = 400, anchor = 'start' } = {}) =>
  `<text x="${x}" y="${y}" font-family="${FONT}" font-size="${size}" font-weight="${weight}" text-anchor="${anchor}" fill="${colour}">${text}</text>`
