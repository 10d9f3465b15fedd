/*
 * Maps file paths to functions that draw the dictation pictures as SVG: a picker header and a
 * share card, which reuse one writing scene, and a gear icon.
 */
import { emoji, svg, type Pictures } from '../draw'
import { results } from './results'
import { cloud, FONT, gradient, letterCard, lumiAt } from './scenery'
import { pickerHeader, units } from './units'

const DICTATION = 'data/front-end-assets/pomelind/images/dictation'

const writing = (x: number, y: number) =>
  `${letterCard('a', '#ff8a3d', x - 124, y - 96, -12, 64)}${lumiAt(x, y, 0.95)}${emoji('pencil', x + 62, y - 136, 92)}`

/**
 * The dictation paths come after the two spreads, so they win wherever units or results hold an
 * equal key.
 */
export const dictation: Pictures = {
  ...units,
  ...results,
  [`${DICTATION}/header.png`]: () =>
    pickerHeader(['#8ecbff', '#d6ecff', '#0b4a94'], ['听一听，写一写', '选好单词，Lumi 来报听写'], writing(580, 392)),
  [`${DICTATION}/share.png`]: () =>
    svg(
      500,
      400,
      `${gradient('sky', [0, '#8ecbff'], [1, '#e3f1ff'])}<rect width="500" height="400" fill="url(#sky)"/>${cloud(10, 300, 1.2)}${cloud(340, 310, 1.1)}
      <text x="250" y="100" text-anchor="middle" font-family="${FONT}" font-size="56" font-weight="800" fill="#0b4a94">单词听写</text>${writing(250, 362)}`,
    ),
  [`${DICTATION}/settings.png`]: () => svg(56, 56, emoji('gear', 2, 2, 52)),
}
