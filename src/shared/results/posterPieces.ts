import { displayNameOf } from '@/shared/account/name'
import { outlineBox, type PosterPen } from '@/shared/poster/posterPen'
import { MAX_STARS } from './figures'
import { APP_QR_CODE, POSTER_SKY, RESULT_PAPER } from './pictures'

/* Parts of the posters of results. Positions and sizes are in design units, except where another unit is given. */

export const POSTER_WIDTH = 607
const QR_CODE_SIZE = 176
const NAME_SIZE = 26

/**
 * Returns the size of a result's poster. On this poster, `pen.px` converts a pixel to two design units on every screen: if the distances
 * depended on the screen, lines of text could overlap.
 */
export const posterSize = (height: number) => ({ width: POSTER_WIDTH, height, unitsPerPx: 2 })

/** Draws the sky, and a card of this height a little below the middle, moved down by `offset`. */
export function drawCardOnSky(pen: PosterPen, height: number, offset = 0) {
  pen.fill('#f6fafd')
  pen.picture(POSTER_SKY, 0, 0, pen.width, pen.height)
  const card = [20, (pen.height - height) / 2 + 40 + offset, pen.width - 40, height] as const
  pen.draw((context) => {
    context.save()
    outlineBox(context, ...card, 24)
    context.clip()
  })
  pen.picture(RESULT_PAPER, ...card)
  pen.draw((context) => context.restore())
}

/** Draws the learner's round avatar, with its centre at the height `y`, and the name beside it. */
export function drawLearner(pen: PosterPen, learner: { userName?: string; imagePath?: string | null }, y: number) {
  pen.avatar(learner.imagePath, 0.13 * pen.width, y, 76)
  pen.text(displayNameOf(learner.userName), 0.22 * pen.width, y + NAME_SIZE / 3, {
    size: NAME_SIZE,
    color: '#000',
    maxWidth: 0.73 * pen.width,
  })
}

/** Draws a line of text that is centred between the left and the right edge of the poster. */
export const drawCentred = (pen: PosterPen, text: string, y: number, size: number, color = '#000') =>
  pen.text(text, pen.width / 2, y, { size, color, align: 'center', maxWidth: 0.86 * pen.width })

export const drawPanel = (pen: PosterPen, top: number, height: number) =>
  pen.box(0.05 * pen.width, top, 0.9 * pen.width, height, { radius: pen.px(10), color: '#F3F8FE' })

/** Draws "综合评分" and five stars at the top of a panel. `top` is the upper edge of the panel. */
export function drawRating(pen: PosterPen, star: unknown, top: number) {
  drawCentred(pen, '综合评分', top + pen.px(30), 28, '#999999')
  for (let index = 0; index < MAX_STARS; index++) {
    pen.star(pen.width / 2 + (index - 2) * (28 + pen.px(8)), top + pen.px(50), 14, index < Number(star) ? '#FFC107' : '#D1D5DB')
  }
}

interface PosterFigure {
  label: string
  value?: string | number
  unit?: string
  /** The centre of the figure and its label, as a part of the poster's width: 0.5 is the middle. */
  centre: number
}

/**
 * Draws figures and their units on the baseline `y`, and below them their labels, `labelDistance` pixels lower. A missing figure is shown
 * as 0. `size` is a part of the poster's width.
 */
export function drawFigures(pen: PosterPen, figures: PosterFigure[], y: number, { size = 0.06, color = '#000', labelDistance = 25 } = {}) {
  const unitSize = 0.04 * pen.width
  for (const { label, value, unit = '', centre } of figures) {
    const x = centre * pen.width
    const unitWidth = pen.textWidth(unit, unitSize)
    // A long figure is drawn smaller, so that it doesn't overlap the next one.
    const maxWidth = 0.2 * pen.width - unitWidth
    const figureSize = size * pen.width * Math.min(1, maxWidth / pen.textWidth(value || 0, size * pen.width))
    const figureEnd = x + (pen.textWidth(value || 0, figureSize) - unitWidth) / 2
    pen.text(value || 0, figureEnd, y, { size: figureSize, color, align: 'right' })
    pen.text(unit, figureEnd, y, { size: unitSize, color })
    pen.text(label, x, y + pen.px(labelDistance), { size: 26, color: '#838995', align: 'center' })
  }
}

/** Draws the app's name and slogan, with their baselines at `y.name` and `y.slogan`, and its QR code, with its centre at `y.code`. */
export function drawBrand(pen: PosterPen, name: string, y: { name: number; slogan: number; code: number }) {
  const { width } = pen
  pen.text(name, 0.08 * width, y.name, { size: 0.05 * width, color: '#333' })
  pen.text('单词不费力，考试更给力', 0.08 * width, y.slogan, { size: 0.04 * width, color: '#666' })
  pen.picture(APP_QR_CODE, 0.95 * width - QR_CODE_SIZE, y.code - QR_CODE_SIZE / 2, QR_CODE_SIZE, QR_CODE_SIZE)
}

/** Draws a blue bar with the request to scan the QR code. */
export function drawCaption(pen: PosterPen, top: number, scale = 1) {
  pen.box(45 * scale, top, 280 * scale, 32 * scale, { radius: 8 * scale, color: '#2b85ff' })
  pen.text('长按识别二维码，我也要背单词', 55 * scale, top + 22 * scale, { size: 18 * scale, color: '#ffffff' })
}
