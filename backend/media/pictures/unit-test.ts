import { emoji, svg, type Pictures } from '../draw'
import { emojiTile, lineIcon, lumiAt, place, sparkle } from './scenery'
import { pickerHeader } from './units'

const IMAGES = 'data/front-end-assets/pomelind/images'
const TESTS = `${IMAGES}/unit-test`

/** A white sheet of paper with a folded corner, 100 x 124. Its middle is at the origin. */
const sheet = (content: string) =>
  `<path d="M-38-56h76a12 12 0 0 1 12 12v100a12 12 0 0 1-12 12h-76a12 12 0 0 1-12-12V-44a12 12 0 0 1 12-12z" fill="#06387a" opacity=".16"/>
  <path d="M-38-62h62l26 26v86a12 12 0 0 1-12 12h-76a12 12 0 0 1-12-12V-50a12 12 0 0 1 12-12z" fill="#fff"/><path d="M24-62l26 26H32a8 8 0 0 1-8-8z" fill="#c3dff9"/>${content}`

const tickedLine = (y: number) =>
  `<g fill="none" stroke-linecap="round" stroke-linejoin="round" stroke-width="7"><path d="M-36 ${y}l7 7 12-14" stroke="#22b573"/><path d="M-3 ${y}h36" stroke="#c3dff9"/></g>`

/** A tick for each of the three tests of a unit. */
const passedSheet = sheet([-22, 8, 38].map(tickedLine).join(''))

/** Used for exported PDFs and for a notice of the wallet, so it shows lines in place of words. */
const writtenSheet = sheet(
  `<path d="M-32-36H4" stroke="#1f7ff0" stroke-width="10" stroke-linecap="round"/>
  <path d="M-32-12H28M-32 8H28M-32 28H4" stroke="#c3dff9" stroke-width="7" stroke-linecap="round"/>`,
)

export const unitTest: Pictures = {
  [`${TESTS}/header.png`]: () =>
    pickerHeader(
      ['#8ecbff', '#d6ecff', '#0b4a94'],
      ['学完一单元，测一测', '读、写、听都达标，解锁新关卡'],
      `${lumiAt(596, 392, 0.9)}${place(passedSheet, 696, 312, 0.76, 10)}`,
    ),
  [`${TESTS}/examiner.png`]: () => svg(200, 216, `${lumiAt(92, 214, 0.94)}${place(passedSheet, 162, 166, 0.58, 10)}`),
  [`${TESTS}/type-1.png`]: () => emojiTile('microphone', 'orange'),
  [`${TESTS}/type-2.png`]: () => emojiTile('pencil', 'blue'),
  [`${TESTS}/type-3.png`]: () => emojiTile('headphone', 'green'),
  [`${TESTS}/report.png`]: () =>
    lineIcon('M12 5h16a4 4 0 0 1 4 4v22a4 4 0 0 1-4 4H12a4 4 0 0 1-4-4V9a4 4 0 0 1 4-4zM14 14h12M14 20h12M14 26h6'),
  [`${TESTS}/notebook.png`]: () => lineIcon('M20 11C16 7 9 7 5 9v22c4-2 11-2 15 2 4-4 11-4 15-2V9c-4-2-11-2-15 2zv22'),
  [`${IMAGES}/home/14cb70aa941244f9b3b573bfebf736f6.png`]: () =>
    svg(200, 210, `${place(writtenSheet, 104, 106, 1.4, 5)}${sparkle(16, 50, 13)}${emoji('check-mark-button', 148, 152, 50)}`),
}
