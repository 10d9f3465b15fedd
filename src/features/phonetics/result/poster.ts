/*
 * Turns a lesson result into three labelled figures and paints a poster that includes them.
 * Vertical positions are fractions of the pen's height, mostly with a `px` offset added, so the
 * layout follows the poster's size.
 */
import type { PhoneticResult } from '@/api/phonetic'
import type { PosterPen } from '@/shared/poster/posterPen'
import { RESULT_PAPER } from '@/shared/results/pictures'
import { drawBrand, drawCentred, drawFigures, drawLearner, drawPanel, drawRating, posterSize } from '@/shared/results/posterPieces'

export const POSTER_SIZE = posterSize(680)

/** Returns the figures of a lesson, for the screen and the poster. `centre` is the horizontal position on the poster, from 0 to 1. */
export const figuresOf = ({ number, rate, useTime }: Partial<PhoneticResult>) => [
  { label: '学习音标', value: number, unit: '个', centre: 0.25 },
  { label: '发音正确率', value: rate, unit: '%', centre: 0.5 },
  { label: '学习时长', value: useTime, unit: '分钟', centre: 0.75 },
]

export function drawPosterApp(pen: PosterPen, record: Partial<PhoneticResult>) {
  const { width, height, px } = pen
  pen.fill('#fff')
  // The background comes before the texts and the panel, as it spans the whole poster and would
  // otherwise be painted over them.
  pen.picture(RESULT_PAPER, 0, 0, width, height)
  drawLearner(pen, record, 0.09 * height)
  drawCentred(pen, 'Lumetta 音标学习', 0.27 * height, 26 + px(5))

  // The panel, the rating and the figures share this offset, so changing it moves them together.
  const panel = 0.34 * height - px(10)
  drawPanel(pen, panel, 250)
  drawRating(pen, record.star, panel)
  drawFigures(pen, figuresOf(record), panel + 125 + px(20), { size: 0.07, color: '#2574F6' })

  drawBrand(pen, '扫码加入Lumetta', { name: 0.78 * height + px(11), slogan: 0.84 * height + px(11), code: 0.8 * height + px(11) })
}
