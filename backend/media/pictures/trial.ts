/*
 * Draws the header, the dialog headings and two small icons of the trial. The header reuses
 * pickerHeader, which takes three colours, two texts and the figures for the right side.
 */
import { emoji, svg, type Pictures } from '../draw'
import { FONT, letterCard, lumiAt, sparkle } from './scenery'
import { pickerHeader } from './units'

const IMAGES = 'data/front-end-assets/pomelind/images'

/** The heading of a dialog, underlined as with a marker. */
const heading = (text: string) =>
  svg(
    340,
    76,
    `<rect x="58" y="44" width="224" height="20" rx="10" fill="#ffdf8a"/>${sparkle(30, 28, 16, 1)}${sparkle(312, 46, 13, 1)}
    <text x="170" y="54" text-anchor="middle" font-family="${FONT}" font-size="50" font-weight="800" fill="#0b4a94">${text}</text>`,
  )

/**
 * Six dots in two rows of three: the remainder gives the column and the quotient the row. Index 4
 * lands in column 1 of row 1, at x = 28 and y = 40. The markup is built once, when the module
 * loads.
 */
const dots = ['#017af6', '#017af6', '#c3dff9', '#017af6', '#c3dff9', '#c3dff9']
  .map((colour, index) => `<circle cx="${17 + (index % 3) * 11}" cy="${28 + Math.floor(index / 3) * 12}" r="4" fill="${colour}"/>`)
  .join('')

export const trial: Pictures = {
  [`${IMAGES}/trial/header.png`]: () =>
    pickerHeader(
      ['#ffcf7a', '#fff0cf', '#7a3b00'],
      ['几分钟，记一组', '先学单词，再来极速挑战'],
      `${letterCard('A', '#017af6', 456, 306, -12, 62)}${emoji('rocket', 626, 190, 108)}${lumiAt(570, 392, 0.95)}`,
    ),
  [`${IMAGES}/trial/learned.png`]: () => heading('学习完成'),
  [`${IMAGES}/trial/hand-in.png`]: () => heading('温馨提示'),
  [`${IMAGES}/trial/clock.png`]: () => svg(48, 48, emoji('stopwatch', 0, 0, 48)),
  [`${IMAGES}/breakthrough/222.png`]: () =>
    svg(
      56,
      56,
      `<rect x="6" y="4" width="44" height="48" rx="9" fill="#fff" stroke="#017af6" stroke-width="3.500"/>
      <rect x="14" y="13" width="28" height="5" rx="2.500" fill="#ffb02e"/>${dots}`,
    ),
}
