/*
 * Draws the scenes, titles and signs of a battle as SVG and lists them by path. Titles come from
 * `boldText` and star shapes from `burst`; the scenes combine these with shared scenery on
 * canvases of fixed size. Pieces refer to gradients by id, so a picture must define the gradients
 * it uses in its own defs. Later pieces of a template cover earlier ones, so their order matters.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, FONT, gradient, letterCard, lumiAt, place, sparkle } from './scenery'

/* Pictures of a running battle. */

const ASSETS = 'data/front-end-assets/pomelind'
const PK = `${ASSETS}/images/pk`
const MAX_COMBO = 30

/** Bold slanted letters with an outline in the colour `edge`. Their middle is at (x, y). */
function boldText(text: string, x: number, y: number, size: number, edge: string, fill = 'url(#gold)') {
  // Measures are shares of the font size, so the look stays the same at different sizes. At size
  // 100 the baseline lies 36 below y, which brings the letters to about the middle. `paint-order`
  // puts the stroke behind the fill, so that a wide outline does not eat into the letters.
  const letters = (paint: string, stroke: string, width: number, drop = 0) =>
    `<text y="${size * 0.36 + drop}" font-family="${FONT}" font-size="${size}" font-weight="900" text-anchor="middle" fill="${paint}" stroke="${stroke}" stroke-width="${size * width}" stroke-linejoin="round" paint-order="stroke">${text}</text>`
  // Three layers from back to front: a thick copy moved down as a shadow, the outline, and the
  // face. At size 100 their strokes are 24, 20 and 2 wide.
  return `<g transform="translate(${x} ${y}) skewX(-8)">${letters(edge, edge, 0.24, size * 0.06)}${letters(edge, edge, 0.2)}${letters(fill, fill, 0.02)}</g>`
}

/**
 * Belongs in the defs of each picture that uses `boldText` without a fill, also when it does so
 * through `versus`.
 */
const GOLD = gradient('gold', [0, '#fffbd1'], [0.5, '#ffdf4f'], [1, '#ffa21f'])

/** A star with many points around (x, y). `innerShare` is the inner radius divided by the outer one. */
function burst(x: number, y: number, radius: number, innerShare: number, points: number, fill: string, stretch = 1) {
  // Corners alternate between the outer and the inner radius, clockwise from the top, and
  // `stretch` widens x alone. In the larger star of `combo`, corner 8 has the angle 8π / 16, a
  // quarter turn, and so lies at x = 280 + 2.3 × 104 = 519.2 and y = 110.
  const corners = Array.from({ length: points * 2 }, (_, corner) => {
    const reach = corner % 2 ? radius * innerShare : radius
    const angle = (corner * Math.PI) / points
    return `${(x + stretch * reach * Math.sin(angle)).toFixed(1)},${(y - reach * Math.cos(angle)).toFixed(1)}`
  })
  return `<polygon points="${corners.join(' ')}" fill="${fill}" stroke="${fill}" stroke-width="6" stroke-linejoin="round"/>`
}

/**
 * Remainders scatter the stars without chance, so the sky is the same after each start. Star 5 is
 * a dot at x = 1415 % 1300 = 115 and y = 60 + 2095 % 1180 = 975. Each fourth one, from star 0 on,
 * is a sparkle.
 */
const STARS = Array.from({ length: 46 }, (_, star) => {
  const [x, y] = [(star * 283) % 1300, 60 + ((star * 419) % 1180)]
  return star % 4
    ? `<circle cx="${x}" cy="${y}" r="${2 + (star % 3)}" fill="#fff" opacity="${0.2 + (star % 4) * 0.08}"/>`
    : sparkle(x, y, 8 + (star % 9), 0.55)
}).join('')

/** The background: a stage at night with two spotlights. Phones show only its middle. */
const arena = () =>
  svg(
    1300,
    1624,
    `<defs>${gradient('night', [0, '#1f2f9e'], [0.45, '#3446c8'], [1, '#5b3fc4'])}${gradient('blue', [0, '#6fd6ff', 0.34], [1, '#6fd6ff', 0])}
    ${gradient('warm', [0, '#ff9ab0', 0.3], [1, '#ff9ab0', 0])}${gradient('floor', [0, '#4a36b4'], [1, '#261c7c'])}</defs>
    <rect width="1300" height="1624" fill="url(#night)"/>
    <path d="M250-20h110L900 1400H330z" fill="url(#blue)"/><path d="M940-20h110L970 1400H400z" fill="url(#warm)"/>${STARS}
    ${cloud(210, 1260, 2.2, 0.1)}${cloud(850, 1230, 2, 0.1)}${cloud(20, 700, 1.6, 0.07)}${cloud(1080, 560, 1.5, 0.07)}
    <ellipse cx="650" cy="1640" rx="900" ry="280" fill="url(#floor)"/>
    <g fill="none" stroke="#8f86ff"><ellipse cx="650" cy="1640" rx="900" ry="280" stroke-width="6" opacity=".5"/>
    <ellipse cx="650" cy="1640" rx="560" ry="190" stroke-width="4" opacity=".25"/><ellipse cx="650" cy="1640" rx="280" ry="100" stroke-width="4" opacity=".2"/></g>`,
  )

/**
 * Drawn around (0, 0), so that `place` moves and scales bolt and letters together. The bolt
 * reaches from -76 to 76 in height, which just fits the 160 of `vs.png` when its middle is at 80.
 */
const versus = (x: number, y: number, scale = 1) =>
  place(
    `<path d="M26-76-44 10h34l-18 66 74-94H10z" fill="#ff6a4d" stroke="#ffb199" stroke-width="5" stroke-linejoin="round"/>${boldText('VS', 0, 0, 84, '#a8321a')}`,
    x,
    y,
    scale,
  )

/**
 * The smaller star on the larger one leaves a yellow rim. From 5 on it is pink instead of orange,
 * and from 10 on the number shrinks from 104 to 84 to make room for the second digit.
 */
const combo = (count: number) =>
  svg(
    560,
    220,
    `<defs>${GOLD}</defs>${burst(280, 110, 104, 0.76, 16, '#ffd23f', 2.3)}${burst(280, 110, 92, 0.76, 16, count < 5 ? '#ff7a3d' : '#f5416c', 2.3)}
    ${boldText('连对', 205, 110, 72, '#8f2410', '#fff')}${boldText(`×${count}`, 360, 104, count < 10 ? 104 : 84, '#8f2410')}${sparkle(36, 36, 20)}${sparkle(528, 180, 16)}`,
  )

const lastQuestion = () =>
  svg(
    560,
    220,
    `<defs>${GOLD}${gradient('ribbon', [0, '#ff7a5c'], [1, '#e8384f'])}</defs>
    <path d="M4 76h90v104H4l30-52zM556 76h-90v104h90l-30-52z" fill="#b92444"/><rect x="56" y="46" width="448" height="116" rx="16" fill="url(#ribbon)"/>
    ${boldText('最后一题', 280, 102, 78, '#8f1430')}${sparkle(70, 30, 18)}${sparkle(500, 196, 14)}`,
  )

const speaker = () =>
  svg(
    200,
    200,
    `<defs>${gradient('face', [0, '#ffd24a'], [1, '#ff9a1f'])}</defs><circle cx="100" cy="106" r="90" fill="#c9660a"/><circle cx="100" cy="96" r="90" fill="url(#face)"/>
    <circle cx="100" cy="96" r="80" fill="none" stroke="#fff" stroke-width="4" opacity=".5"/>
    <g stroke="#fff" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"><path d="M52 80h20l28-22v76l-28-22H52z" fill="#fff"/><path d="M120 78q14 18 0 36M136 62q28 34 0 68" fill="none"/></g>`,
  )

const countdown = () =>
  svg(
    400,
    400,
    `<defs>${gradient('disc', [0, '#ff9a4d'], [1, '#f0434f'])}</defs>${burst(200, 200, 192, 0.8, 14, '#ffd23f')}
    <circle cx="200" cy="200" r="140" fill="url(#disc)" stroke="#fff" stroke-width="12"/><path d="M100 150q24-56 86-64" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round" opacity=".5"/>`,
  )

/** Shown while the app looks for an opponent: Lumi and two letters that move up and down. */
function waiting() {
  // The animation sits on an outer group because it replaces that group's transform, while
  // transforms inside the drawing stay untouched. A negative start puts a piece in the middle of
  // its movement at once, so the delays 0, 0.5 and 1 keep the three pieces out of step within the
  // 1.6 seconds.
  const bobbing = (drawing: string, delay: number) =>
    `<g>${drawing}<animateTransform attributeName="transform" type="translate" values="0 0;0 -16;0 0" dur="1.6s" begin="${-delay}s" calcMode="spline" keySplines=".4 0 .6 1;.4 0 .6 1" repeatCount="indefinite"/></g>`
  return svg(
    480,
    300,
    `<ellipse cx="240" cy="282" rx="90" ry="13" fill="#1f2f9e" opacity=".16"/>${bobbing(lumiAt(240, 278, 1.15), 0)}
    ${bobbing(letterCard('P', '#017af6', 70, 150, -12), 0.5)}${bobbing(letterCard('K', '#f5483b', 410, 130, 12), 1)}${sparkle(120, 56, 16)}${sparkle(390, 236, 13)}`,
  )
}

const invitation = () =>
  svg(
    500,
    400,
    `<defs>${GOLD}${gradient('night', [0, '#2437b0'], [1, '#6a45d0'])}</defs><rect width="500" height="400" fill="url(#night)"/>${burst(250, 250, 300, 0.4, 12, '#ffffff12')}
    ${boldText('来和我单词PK', 250, 72, 62, '#1b2278')}${lumiAt(105, 350, 0.9, -6)}${emoji('panda', 322, 186, 150)}${versus(250, 260, 0.9)}${sparkle(40, 150, 14)}${sparkle(460, 150, 16)}`,
  )

/**
 * Streaks begin at 2, so there is one entry fewer than `MAX_COMBO`: index 0 gives `perfect2.png`
 * and index 28 gives `perfect30.png`.
 */
const combos = Array.from({ length: MAX_COMBO - 1 }, (_, index) => [
  `${ASSETS}/imgs/perfect/perfect${index + 2}.png`,
  () => combo(index + 2),
])

export const contest: Pictures = {
  [`${PK}/arena.png`]: arena,
  [`${PK}/vs.png`]: () => svg(180, 160, `<defs>${GOLD}</defs>${versus(90, 80)}`),
  [`${PK}/countdown.png`]: countdown,
  [`${PK}/last-question.png`]: lastQuestion,
  [`${PK}/speaker.png`]: speaker,
  [`${PK}/waiting.png`]: waiting,
  [`${PK}/bolt.png`]: () => svg(64, 64, emoji('high-voltage', 0, 0, 64)),
  [`${PK}/own-mark.png`]: () => svg(64, 64, emoji('glowing-star', 0, 0, 64)),
  [`${PK}/opponent-mark.png`]: () => svg(64, 64, emoji('fire', 0, 0, 64)),
  [`${PK}/exit-figure.png`]: () => svg(200, 230, lumiAt(100, 220, 0.95, 8)),
  [`${PK}/exit-title.png`]: () => svg(320, 96, `<defs>${GOLD}</defs>${boldText('温馨提示', 160, 44, 60, '#2437b0')}`),
  [`${ASSETS}/images/home/pk-invite.jpg`]: invitation,
  [`${ASSETS}/images/home/pk-invite.png`]: invitation,
  ...Object.fromEntries(combos),
}
