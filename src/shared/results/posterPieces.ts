import { displayNameOf } from '@/shared/account/name'
import { outlineBox, type PosterPen } from '@/shared/poster/posterPen'
import { MAX_STARS } from './figures'
import { APP_QR_CODE, POSTER_SKY, RESULT_PAPER } from './pictures'

/* What the posters of results are put together from. Places are in design units, as the pen takes them. */

export const POSTER_WIDTH = 607
const CODE_SIZE = 176
const NAME_SIZE = 26

/** These layouts mix design units and pixels. Two units to a pixel on every screen keep their lines from running into each other. */
export const posterSize = (height: number) => ({ width: POSTER_WIDTH, height, unitsPerPx: 2 })

/** The sky, and on it a card of `height`, a little below the middle. */
export function drawCardOnSky(pen: PosterPen, height: number, lower = 0) {
  pen.fill('#f6fafd')
  pen.picture(POSTER_SKY, 0, 0, pen.width, pen.height)
  const card = [20, (pen.height - height) / 2 + 40 + lower, pen.width - 40, height] as const
  pen.draw((context) => {
    context.save()
    outlineBox(context, ...card, 24)
    context.clip()
  })
  pen.picture(RESULT_PAPER, ...card)
  pen.draw((context) => context.restore())
}

/** The round avatar with its centre at `y`, and the name beside it. */
export function drawLearner(pen: PosterPen, learner: { userName?: string; imagePath?: string | null }, y: number) {
  pen.avatar(learner.imagePath, 0.13 * pen.width, y, 76)
  pen.text(displayNameOf(learner.userName), 0.22 * pen.width, y + NAME_SIZE / 3, { size: NAME_SIZE, color: '#000', maxWidth: 0.73 * pen.width })
}

/** A line in the middle of the poster. */
export const drawCentred = (pen: PosterPen, text: string, y: number, size: number, color = '#000') =>
  pen.text(text, pen.width / 2, y, { size, color, align: 'center', maxWidth: 0.86 * pen.width })

export const drawPanel = (pen: PosterPen, top: number, height: number) =>
  pen.box(0.05 * pen.width, top, 0.9 * pen.width, height, { radius: pen.px(10), color: '#F3F8FE' })

/** "综合评分" and five stars, at the head of the panel that begins at `top`. */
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
  /** The middle of its column, as a part of the poster's width. */
  at: number
}

/** Figures with their units on the baseline `y`, each over its label; a missing one reads 0. Sizes are parts of the width. */
export function drawFigures(pen: PosterPen, figures: PosterFigure[], y: number, { size = 0.06, color = '#000', labelsBelow = 25 } = {}) {
  const unitSize = 0.04 * pen.width
  for (const { label, value, unit = '', at } of figures) {
    const x = at * pen.width
    const unitWidth = pen.textWidth(unit, unitSize)
    // A long figure must not run into its neighbour.
    const room = 0.2 * pen.width - unitWidth
    const figureSize = size * pen.width * Math.min(1, room / pen.textWidth(value || 0, size * pen.width))
    const end = x + (pen.textWidth(value || 0, figureSize) - unitWidth) / 2
    pen.text(value || 0, end, y, { size: figureSize, color, align: 'right' })
    pen.text(unit, end, y, { size: unitSize, color })
    pen.text(label, x, y + pen.px(labelsBelow), { size: 26, color: '#838995', align: 'center' })
  }
}

/** The brand line and the slogan on their baselines, and the app's code with its centre at `code`. */
export function drawBrand(pen: PosterPen, name: string, y: { name: number; slogan: number; code: number }) {
  const { width } = pen
  pen.text(name, 0.08 * width, y.name, { size: 0.05 * width, color: '#333' })
  pen.text('单词不费力，考试更给力', 0.08 * width, y.slogan, { size: 0.04 * width, color: '#666' })
  pen.picture(APP_QR_CODE, 0.95 * width - CODE_SIZE, y.code - CODE_SIZE / 2, CODE_SIZE, CODE_SIZE)
}

/** The blue bar that tells what to do with the code; `scale` enlarges it. */
export function drawCaption(pen: PosterPen, top: number, scale = 1) {
  pen.box(45 * scale, top, 280 * scale, 32 * scale, { radius: 8 * scale, color: '#2b85ff' })
  pen.text('长按识别二维码，我也要背单词', 55 * scale, top + 22 * scale, { size: 18 * scale, color: '#ffffff' })
}
