import { emoji, svg, type Pictures } from '../draw'
import { cloud, FONT, gradient, sparkle } from './scenery'

/* Pictures of the pages on which a parent or child chooses a unit. */

const HOME = 'data/front-end-assets/pomelind/images/home'

/**
 * The picture at the top of a page on which a unit is chosen: a sky with a title and a subtitle on the left, and `figures` on the right.
 * The figures have room from y = 150 to y = 385.
 */
export const pickerHeader = ([top, bottom, ink]: [string, string, string], [title, subtitle]: [string, string], figures: string) =>
  svg(
    750,
    460,
    `${gradient('sky', [0, top], [1, bottom])}<rect width="750" height="460" fill="url(#sky)"/>
    <g fill="#fff" opacity=".3"><circle cx="620" cy="330" r="170"/><circle cx="40" cy="60" r="110"/></g>
    ${cloud(600, 60, 0.8, 0.6)}${cloud(300, 330, 1, 0.5)}${sparkle(420, 214, 14)}${sparkle(716, 176, 11)}
    <g font-family="${FONT}" fill="${ink}"><text x="44" y="264" font-size="50" font-weight="800">${title}</text>
    <text x="46" y="314" font-size="26">${subtitle}</text></g>${figures}`,
  )

const stroke = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

export const units: Pictures = {
  [`${HOME}/876da67e6a0048a290cbe3871a55a824.png`]: () =>
    svg(88, 88, `<rect width="88" height="88" rx="24" fill="#e3f1ff"/>${emoji('books', 13, 13, 62)}`),
  [`${HOME}/e01cd003483a44468cf1053438654a75.png`]: () =>
    svg(88, 88, `<circle cx="44" cy="44" r="34" fill="#e3f1ff"/>${stroke('M29 38h30l-9-9M59 50H29l9 9', '#017af6', 4.5)}`),
  [`${HOME}/9ad34b2d47ad4577a9a0417ab5afb25e.png`]: () =>
    svg(44, 44, `<circle cx="22" cy="22" r="22" fill="#017af6"/>${stroke('m12 23 7 7 13-15', '#fff', 4.5)}`),
  [`${HOME}/4ec30cdc4d304cbfa6a553296caf4835.png`]: () => svg(32, 32, stroke('m7 12 9 9 9-9', '#7b879a', 3.5)),
  [`${HOME}/test-records.png`]: () => svg(56, 56, emoji('clipboard', 2, 2, 52)),
}
