import type { DictationResult } from '@/api/dictation'
import { usePoster } from '@/shared/poster/poster'
import type { PosterPen } from '@/shared/poster/posterPen'
import { formatTime2 } from '@/shared/results/figures'
import { COIN } from '@/shared/results/pictures'
import {
  drawBrand,
  drawCaption,
  drawCardOnSky,
  drawCentred,
  drawFigures,
  drawLearner,
  drawPanel,
  posterSize,
} from '@/shared/results/posterPieces'
import { COIN_NOTE, coinsOf, orderText } from './figures'

/**
 * The layouts of the poster without coins (`PLAIN`) and with coins (`REWARDED`). `height` is the height of the poster, and `card` that of
 * the card on it, in design units. `avatarShift` moves the avatar down, in pixels. `headline` and `panel` are the places of the headline
 * and of the box with the figures: 0.5 is the middle of the poster.
 */
const PLAIN = { height: 920, card: 360, avatarShift: 155, headline: 0.5, panel: 0.54 }
const REWARDED = { height: 1020, card: 460, avatarShift: 140, headline: 0.43, panel: 0.6 }
const COIN_SIZE = 36

function drawReward(pen: PosterPen, coins: number) {
  const { width, height, px } = pen
  const size = 0.1 * width
  const left = (width - COIN_SIZE - px(8) - pen.textWidth(`+${coins}`, size)) / 2
  pen.picture(COIN, left, 0.5 * height - COIN_SIZE, COIN_SIZE, COIN_SIZE)
  pen.text(`+${coins}`, left + COIN_SIZE + px(8), 0.5 * height, { size, color: '#E3503F' })
  drawCentred(pen, `恭喜获得${coins}学币`, 0.54 * height, 26)
  drawCentred(pen, COIN_NOTE, 0.58 * height, 26 - px(2), '#6D6D6D')
}

/** The poster of an online dictation. It is taller if the child has earned coins, to show them. */
export function useDictationPoster(result: () => Partial<DictationResult>) {
  const layoutOf = () => (coinsOf(result()) ? REWARDED : PLAIN)

  function drawPosterApp(pen: PosterPen) {
    const { height, px } = pen
    const [record, layout] = [result(), layoutOf()]
    drawCardOnSky(pen, layout.card)
    drawLearner(pen, record, 0.09 * height + px(layout.avatarShift))
    drawCentred(pen, '完成单词听写练习', layout.headline * height, 26 + px(2))
    if (coinsOf(record)) drawReward(pen, coinsOf(record))

    const [panel, panelHeight] = [layout.panel * height, 250 - px(50)]
    drawPanel(pen, panel, panelHeight)
    const figures = [
      { label: '听写顺序', value: orderText(record), centre: 0.21 },
      { label: '正确率', value: record.rate, unit: '%', centre: 0.46 },
      { label: '单词量', value: record.number, centre: 0.64 },
      { label: '总用时', value: formatTime2(record.useTime), centre: 0.84 },
    ]
    drawFigures(pen, figures, panel + panelHeight / 2)

    drawBrand(pen, 'Lumetta', { name: 0.88 * height - px(10), slogan: 0.9 * height, code: 0.89 * height + px(1) })
    drawCaption(pen, 0.88 * height + px(1) + 40)
  }

  return usePoster(() => posterSize(layoutOf().height), drawPosterApp, { scrollsToTop: true })
}
