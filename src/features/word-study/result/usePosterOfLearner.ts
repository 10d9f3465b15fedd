/*
 * Loads the learner's figures and draws them on a poster for sharing. `share` makes sure that the
 * record is there before it opens the poster, and the drawing code reads the same record. Most
 * places and sizes are fractions of the poster's width or height, so they move along if its
 * dimensions change.
 */
import { findUserPoster, type UserPoster } from '@/api/wordGroupRecord'
import { displayNameOf } from '@/shared/account/name'
import { useRecord } from '@/shared/controls/useRecord'
import { usePoster } from '@/shared/poster/poster'
import { APP_QR_CODE, RESULT_PAPER } from '@/shared/results/pictures'
import { useUserStore } from '@/store/user'

const CODE_SIZE = 176
const PANEL_HEIGHT = 165

/** Draws a picture to share, with the words and minutes that the child has studied. */
export function usePosterOfLearner() {
  // Read once, when the composable is called; a later change of the user does not reach the
  // request.
  const userId = useUserStore().userInfo.id ?? ''
  // An empty answer becomes an empty record, which still counts as loaded: the poster then shows 0
  // for each figure.
  const learner = useRecord(async (): Promise<Partial<UserPoster>> => (await findUserPoster({ userId })) ?? {})

  const poster = usePoster({ width: 607, height: 680 }, (pen) => {
    const { width, height, px } = pen
    const { userName, imagePath, wordToday, studyDay, studyTimes } = learner.data ?? {}
    pen.fill('#fff')
    pen.picture(RESULT_PAPER, 0, 0, width, height)
    pen.avatar(imagePath, 0.13 * width, 0.09 * height, 76)
    pen.text(displayNameOf(userName), 0.22 * width, 0.1 * height, { size: 26, color: '#000', maxWidth: 0.73 * width })
    pen.text('打卡 Lumetta 单词学习', width / 2, 0.27 * height, { size: 26 + px(5), color: '#000', align: 'center' })

    pen.box(0.05 * width, 0.34 * height, 0.9 * width, PANEL_HEIGHT, { radius: px(10), color: '#F3F8FE' })
    // The vertical centre of the panel; figures are placed above it and labels below.
    const middle = 0.34 * height + PANEL_HEIGHT / 2
    const figures = [
      [`${wordToday ?? 0}词`, '今日学习'],
      [`${studyDay ?? 0}天`, '学习天数'],
      [`${studyTimes ?? 0}分钟`, '学习时长'],
    ] as const
    // All figures get smaller if a long one would touch the next.
    const widest = Math.max(...figures.map(([figure]) => pen.textWidth(figure, 0.07 * width)))
    // At a width of 607, figures start at about 42.5 and may be about 146 wide. If the widest
    // measures 200, the factor is 0.73 and all are drawn at about 31. The limit of 1 keeps short
    // figures from growing.
    const size = 0.07 * width * Math.min(1, (0.24 * width) / widest)
    for (const [index, [figure, label]] of figures.entries()) {
      // The centres lie at 25, 50 and 75 percent of the width, so a figure of at most 24 percent
      // leaves a gap.
      const x = 0.25 * (index + 1) * width
      pen.text(figure, x, middle - px(10), { size, color: '#409EFF', align: 'center' })
      pen.text(label, x, middle + px(20), { size: 28, color: '#999', align: 'center' })
    }

    pen.text('扫码加入Lumetta', 0.08 * width, 0.76 * height, { size: 0.05 * width, color: '#333' })
    pen.text('单词不费力，考试更给力', 0.08 * width, 0.82 * height, { size: 0.04 * width, color: '#666' })
    // The right edge is at 95 percent of the width, and the code is centred vertically on 78
    // percent of the height.
    pen.picture(APP_QR_CODE, 0.95 * width - CODE_SIZE, 0.78 * height - CODE_SIZE / 2, CODE_SIZE, CODE_SIZE)
  })

  /** Opens the poster, but not before its figures have loaded. */
  async function share() {
    if (!learner.data) await learner.reload()
    // Checked again, since the reload may have brought no record; the poster then stays closed.
    if (learner.data) await poster.open()
  }

  return { loadLearner: learner.reload, poster, share }
}
