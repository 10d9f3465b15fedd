/*
 * Draws the icons, stars and result backgrounds of the reading pages as SVG. Small helpers set the
 * size and the line style, constants hold the shapes that go into the icons, and the table at the
 * end links each path to a function that puts them together on demand.
 */
import { emoji, svg, type Pictures } from '../draw'
import { gradient, lumiAt, sparkle } from './scenery'

const HOME = 'data/front-end-assets/pomelind/images/home'
const BLUE = '#0068d9'
const GREY = '#5f6775'

/**
 * The group passes its line style on to the shapes in `body`. A shape overrides it with an
 * attribute of its own, as `DISC` does with `stroke="none"`.
 */
const icon = (body: string, colour = BLUE) =>
  svg(48, 48, `<g fill="none" stroke="${colour}" stroke-width="3.500" stroke-linecap="round" stroke-linejoin="round">${body}</g>`)

const EYE = '<path d="M4 24c5-9 12-13 20-13s15 4 20 13c-5 9-12 13-20 13S9 33 4 24z"/><circle cx="24" cy="24" r="5.500"/>'
const CLOSED_EYE = '<path d="M5 19c5 8 11 11 19 11s14-3 19-11M11 27l-4 6M20 30l-1.500 7M28 30l1.500 7M37 27l4 6"/>'
const DISC = `<circle cx="24" cy="24" r="22" fill="${BLUE}" stroke="none"/>`

/**
 * Each state of the bar has its middle at y 24: 21 + 6 / 2 and 14 + 20 / 2. It grows both ways and
 * stays centred on the disc.
 */
const soundBar = (x: number, seconds: number) =>
  `<path stroke="#fff" d="M${x} 20v8"><animate attributeName="d" values="M${x} 21v6;M${x} 14v20;M${x} 21v6" dur="${seconds}s" repeatCount="indefinite"/></path>`

const star = (fill: string, edge: string) =>
  svg(
    60,
    60,
    `<path d="M30 6l7.400 15.400 16.800 2.200-12.300 11.700 3.100 16.800L30 44l-15 8.100 3.100-16.800L5.800 23.600l16.800-2.200z" fill="${fill}" stroke="${edge}" stroke-width="4" stroke-linejoin="round"/>`,
  )

/** The background of the result after reading aloud. The face shows how well it went; the page draws stars on its left. */
const verdict = (light: string, dark: string, face: string) =>
  svg(
    640,
    220,
    `${gradient('ground', [0, light], [1, dark])}<rect width="640" height="220" fill="url(#ground)"/>
    <g fill="#fff"><circle cx="538" cy="110" r="128" opacity=".35"/><circle cx="538" cy="110" r="84" opacity=".7"/></g>${emoji(face, 478, 50, 120)}`,
  )

/** Pictures of the pages on which a child reads an article and repeats its sentences. */
export const article: Pictures = {
  [`${HOME}/cba526bb05d844e0ad696a7291259417.png`]: () => icon('<path d="M4 39L16 9l12 30M8.500 29h15M32 39l6.500-17L45 39M34.500 34h8"/>'),
  // The triangle is stroked as well as filled, which rounds its corners.
  [`${HOME}/5764d6a865324e9da0cae9b360bb04b1.png`]: () => icon(`${DISC}<path d="M20 16v16l13-8z" fill="#fff" stroke="#fff"/>`),
  // `DISC` comes first, because later shapes are painted over it. The three durations differ, so
  // the bars move out of step.
  [`${HOME}/cd3e252e8b6843b39eca7d7da02499fb.gif`]: () => icon(DISC + soundBar(16, 0.7) + soundBar(24, 0.9) + soundBar(32, 0.6)),

  [`${HOME}/400da23926ee454c9bc698304c78fe3c.png`]: () => icon(EYE),
  [`${HOME}/6645f226ae994a0e8ca50fc147d08a47.png`]: () => icon(CLOSED_EYE, GREY),
  [`${HOME}/e40efd90ee8b49b09d6ec6305ba1839e.png`]: () => verdict('#fff5f1', '#ffe4db', 'thinking-face'),
  [`${HOME}/9b8a0c5e44ea436d9d728009db44eef4.png`]: () => verdict('#fffaeb', '#ffefc7', 'slightly-smiling-face'),
  [`${HOME}/2a706636184c4ebda24efa84dd14037f.png`]: () => verdict('#f0fcf5', '#d6f5e3', 'star-struck'),
  [`${HOME}/15e73f1eef06435d9f23fa024c6218e3.png`]: () => star('#ffd23f', '#f59a14'),
  // Has the same outline as the yellow star, so both fit the same place.
  [`${HOME}/fdcd63da72b74d4f932a41813dda9f2f.png`]: () => star('#fff', '#b9c6d4'),
  [`${HOME}/abc412934c6c4b9a9269ee3e390262ae.png`]: () =>
    svg(
      240,
      240,
      `${lumiAt(108, 232, 0.98)}${emoji('microphone', 156, 70, 76)}${sparkle(26, 62, 16)}${sparkle(200, 34, 12)}${sparkle(222, 190, 10)}`,
    ),
}
