import { usePoster } from '@/shared/poster/poster'
import { getDeviceType, getWindowWidthPx } from '@/shared/screen/system'
import { formatTime2, testFigures, type TestFigures } from './figures'
import {
  drawBrand,
  drawCaption,
  drawCardOnSky,
  drawCentred,
  drawFigures,
  drawLearner,
  drawPanel,
  drawRating,
  POSTER_WIDTH,
  posterSize,
} from './posterPieces'

interface TestReport extends TestFigures {
  userName?: string
  imagePath?: string | null
  bookName?: string
  star?: unknown
}

/** The centres of the four figures, as parts of the poster's width. */
const FIGURE_CENTRES = [0.19, 0.42, 0.63, 0.83]

/**
 * Returns the size of the caption, as a part of its normal size. On a tablet and in a browser, the caption is smaller: it is as large as on
 * a poster that is at most 530 or 420 CSS pixels wide.
 */
function captionScale() {
  const device = getDeviceType()
  const windowWidth = getWindowWidthPx()
  const scaleOf = (posterWidth: number) => posterWidth / POSTER_WIDTH / (windowWidth / 750)
  if (device === 'app-tablet') return scaleOf(Math.min(Math.round(0.55 * windowWidth), 530))
  return device.startsWith('h5') ? scaleOf(Math.min(0.8 * windowWidth, 420)) : 1
}

/** Returns the poster of a test result: a headline, and below it the stars, the textbook, the time and four figures. */
export const useTestPoster = (headline: string, report: () => TestReport) =>
  usePoster(
    posterSize(1120),
    (pen) => {
      const { height, px } = pen
      const test = report()
      drawCardOnSky(pen, 530, px(20))
      drawLearner(pen, test, 0.375 * height)
      drawCentred(pen, headline, 0.44 * height, 26 + px(2))

      const panel = 0.34 * height + px(70)
      drawPanel(pen, panel, 250 + px(50))
      drawRating(pen, test.star, panel)
      drawCentred(pen, test.bookName ?? '', panel + px(80), 28, '#999999')
      drawCentred(pen, `总用时：${formatTime2(test.useTime)}`, panel + px(100), 28, '#999999')
      const figures = testFigures(test).map((figure, index) => ({ ...figure, centre: FIGURE_CENTRES[index]! }))
      drawFigures(pen, figures, panel + 125 + px(75), { labelDistance: 20 })

      drawBrand(pen, 'Lumetta', { name: 0.88 * height, slogan: 0.9 * height + px(10), code: 0.89 * height + px(11) })
      drawCaption(pen, 0.88 * height + px(11) + 40, captionScale())
    },
    { scrollsToTop: true },
  )
