/*
 * Draws the stones, stars, rays, round icons and padlock of the level map as SVG text. Helpers
 * such as `stone` and `star` take colours and return a whole picture, while `lumi` is a fragment
 * without an svg element around it, so that other drawings can place and scale it. It brings the
 * gradient ids `lumi-glow` and `lumi-body`, which a picture that contains it must not use for
 * anything else. `drawings` pairs short file names with functions, and `levelMap` puts the folder
 * before the names and passes the functions on uncalled, so a picture is built when its function
 * is called.
 */
import { emoji, svg, type Pictures } from '../draw'
import { landscape } from './landscape'

/** Lumi, the app's mascot: a little light with arms and legs, 200 x 230. */
export const lumi = `<radialGradient id="lumi-glow"><stop stop-color="#fff3a8" stop-opacity=".95"/><stop offset="1" stop-color="#fff3a8" stop-opacity="0"/></radialGradient>
  <linearGradient id="lumi-body" x2="0" y2="1"><stop stop-color="#fff08a"/><stop offset=".55" stop-color="#ffd23f"/><stop offset="1" stop-color="#ffab2e"/></linearGradient>
  <circle cx="100" cy="125" r="100" fill="url(#lumi-glow)"/>
  <g stroke="#f39a1f" stroke-width="13" stroke-linecap="round" fill="none"><path d="M44 146q-22 0-28 16M157 140q22-10 24-34"/></g>
  <g fill="#f08a1c"><ellipse cx="80" cy="208" rx="19" ry="12"/><ellipse cx="122" cy="208" rx="19" ry="12"/></g>
  <path d="M112 12c-4 32 52 52 52 116 0 44-28 76-64 76s-64-32-64-76c0-46 38-62 48-92 4-14 14-24 28-24z" fill="url(#lumi-body)"/>
  <path d="M66 84c-12 12-17 26-17 40" stroke="#fff9d6" stroke-width="10" stroke-linecap="round" fill="none" opacity=".85"/>
  <path d="M42 158c34 18 82 18 116 0l-5 21c-32 14-74 14-106 0z" fill="#017af6"/><path d="M128 170l22 30-20 2-14-28z" fill="#0565cc"/>
  <g fill="#3c2a20"><ellipse cx="78" cy="120" rx="9" ry="12"/><ellipse cx="124" cy="120" rx="9" ry="12"/></g>
  <g fill="#fff"><circle cx="81" cy="115" r="4"/><circle cx="127" cy="115" r="4"/></g>
  <g fill="#ff8d6b" opacity=".7"><ellipse cx="60" cy="138" rx="10" ry="6"/><ellipse cx="142" cy="138" rx="10" ry="6"/></g>
  <path d="M88 134q13 20 26 0z" fill="#b6402c" stroke="#b6402c" stroke-width="4" stroke-linejoin="round"/>`

/** The button of a level on the map: a round stone, seen from slightly above. */
const stone = ([top, low, side, foot]: [string, string, string, string], ring: string) =>
  svg(
    165,
    155,
    `<linearGradient id="top" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${low}"/></linearGradient>
    <ellipse cx="82.5" cy="104" rx="76" ry="40" fill="#2f6b1e" opacity=".22"/>
    <path d="M10 64v24c0 27 32 48 72.500 48S155 115 155 88V64z" fill="${foot}"/><path d="M10 62v16c0 27 32 48 72.500 48S155 105 155 78V62z" fill="${side}"/>
    <ellipse cx="82.500" cy="62" rx="72.500" ry="49" fill="url(#top)"/>
    <ellipse cx="82.500" cy="62" rx="58" ry="37" fill="none" stroke="${ring}" stroke-width="5"/>
    <path d="M32 44c9-13 24-20 38-21" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" opacity=".75"/>`,
  )

/**
 * The corners run from 5.8 to 54.2 across and from 6 to 52.1 down. The stroke adds 2.5 outside
 * them and rounds them, so the star still fits into 60 x 60. A larger stroke needs a smaller path.
 */
const star = (fill: string, edge: string, shine: string) =>
  svg(
    60,
    60,
    `<path d="M30 6l7.400 15.400 16.800 2.200-12.300 11.700 3.100 16.800L30 44l-15 8.100 3.100-16.800L5.800 23.600l16.800-2.200z" fill="${fill}" stroke="${edge}" stroke-width="5" stroke-linejoin="round"/>
    <path d="M24 24l6-11" stroke="${shine}" stroke-width="4" stroke-linecap="round"/>`,
  )

/** A ray from the middle of a picture of 300 x 300. `angle` is in radians. */
export const sunray = (angle: number) => {
  // Gives the point on a circle of radius 150 around (150, 150), as "x y". For angle 0 and turn
  // 0.1 that is 150 + 150 * 0.995 and 150 + 150 * 0.0998, so "299.3 165.0".
  const end = (turn: number) => [Math.cos(angle + turn), Math.sin(angle + turn)].map((part) => (150 + 150 * part).toFixed(1)).join(' ')
  // The ray is a triangle that spans 0.2 radians, half on either side of `angle`. Angle 0 gives
  // "M150 150L299.3 135.0 299.3 165.0z". The path starts with its own M and is closed, so several
  // rays can be joined into one `d` without a separator.
  return `M150 150L${end(-0.1)} ${end(0.1)}z`
}

/**
 * `body` comes after the circle and therefore lies on it. A radius of 58 leaves a margin of 2. An
 * emoji of size 72 is centred at 24, as 24 + 72 / 2 = 60.
 */
const onDisc = (colour: string, body: string) => svg(120, 120, `<circle cx="60" cy="60" r="58" fill="${colour}"/>${body}`)

/**
 * Keys are paths below the images folder, with their ending. The 14 rays of `light.png` stand PI /
 * 7 apart, about 0.45 radians, which fills the circle once and leaves gaps of about 0.25 between
 * rays of 0.2. More than 31 rays of that width would overlap.
 */
const drawings: Pictures = {
  'chuangguan.png': landscape,
  'breakthrough/ip.png': () => svg(200, 230, lumi),
  'breakthrough/light.png': () =>
    svg(
      300,
      300,
      `<radialGradient id="halo"><stop offset=".2" stop-color="#fffbd0" stop-opacity=".95"/><stop offset=".6" stop-color="#ffe873" stop-opacity=".5"/><stop offset="1" stop-color="#ffe873" stop-opacity="0"/></radialGradient>
      <radialGradient id="ray" gradientUnits="userSpaceOnUse" cx="150" cy="150" r="150"><stop offset=".45" stop-color="#fffbe0" stop-opacity=".8"/><stop offset="1" stop-color="#fffbe0" stop-opacity="0"/></radialGradient>
      <circle cx="150" cy="150" r="150" fill="url(#halo)"/>
      <path d="${Array.from({ length: 14 }, (_, ray) => sunray((ray * Math.PI) / 7)).join('')}" fill="url(#ray)"/>`,
    ),
  'breakthrough/gone.png': () => stone(['#1478ea', '#0664d2', '#0953a6', '#073f80'], '#bfe6ff'),
  'breakthrough/wei.png': () => stone(['#ffffff', '#eaf2fa', '#c5d4e4', '#a3b7cc'], '#d3e1ee'),
  'breakthrough/xx2.png': () => star('#ffd23f', '#f59a14', '#fff6c9'),
  'breakthrough/xx1.png': () => star('#dfe8f1', '#a9bacb', '#ffffff'),
  'learning-complete/study.png': () => onDisc('#dff0ff', emoji('open-book', 24, 24, 72)),
  'learning-complete/dictation.png': () => onDisc('#e4f7e3', emoji('memo', 25, 24, 72)),
  'learning-complete/match-game.png': () => onDisc('#fff0d6', emoji('puzzle-piece', 24, 24, 72)),
  'learning-complete/sound-game.png': () => onDisc('#ffe4ea', emoji('studio-microphone', 24, 24, 72)),
  'lock.png': () =>
    svg(
      70,
      80,
      `<path d="M20 38V26a15 15 0 0 1 30 0v12" fill="none" stroke="#8fa3b8" stroke-width="9"/><rect x="9" y="34" width="52" height="40" rx="12" fill="#ffc23d" stroke="#f29d1a" stroke-width="4"/>
      <circle cx="35" cy="50" r="6" fill="#8a5418"/><path d="M35 50v12" stroke="#8a5418" stroke-width="6" stroke-linecap="round"/>`,
    ),
}

/** Pictures of the level map and of its dialogs. */
export const levelMap: Pictures = Object.fromEntries(
  Object.entries(drawings).map(([name, draw]) => [`data/front-end-assets/pomelind/images/${name}`, draw]),
)
