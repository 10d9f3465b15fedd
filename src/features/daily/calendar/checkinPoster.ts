/*
 * Lays out and draws the poster that shows a child's results of one day. `posterScale` turns the
 * design units of `POSTER` into pixels for the device, while `drawCheckinPoster` works only with
 * the units of the pen it is given. The drawing order matters: the background comes first, then
 * the white cards, then what lies on them.
 */
import type { CheckinDayPoster } from '@/api/studyCentre'
import { getOssImageUrl } from '@/http/hosts'
import { displayNameOf } from '@/shared/account/name'
import type { PosterPen } from '@/shared/poster/posterPen'

/** In design units. */
export const POSTER = { width: 630, height: 1120 }

const homePicture = (file: string) => getOssImageUrl(`images/home/${file}`)
const QR_CODE = homePicture('d818577f53364eae89ddc9f60fab250d.jpg')
const BACKGROUNDS = [
  '561d142b207a439e8fe2fada0ef74547',
  '45daa732f2014825bbb0228a53180674',
  '6fe36adc90c54cbb837d0f7a97007cb3',
  '562052ce222f4261908a1c7cab06f2f8',
  '09d07f35c0e443a1a6736ff0aa178410',
].map((name) => homePicture(`${name}.png`))

/**
 * `Math.random()` stays below 1, so the index runs from 0 to 4 and the `!` holds.
 */
export const pickBackground = () => BACKGROUNDS[Math.floor(Math.random() * BACKGROUNDS.length)]!

/** Returns the number of pixels for one design unit. On large screens, the poster doesn't fill the whole width. */
export function posterScale(deviceType: string, windowWidth: number) {
  // The limit of 420 pixels takes effect above a window width of 525; at 375 the poster is 300
  // wide.
  if (deviceType.startsWith('h5')) return Math.min(0.8 * windowWidth, 420) / POSTER.width
  if (deviceType === 'app-tablet') return Math.min(Math.round(0.55 * windowWidth), 530) / POSTER.width
  // Divides by 750 and not by the poster's width, so the poster takes 630 / 750 of the window: 315
  // of 375 pixels.
  return windowWidth / 750
}

interface Checkin {
  /**
   * Each field may be missing as well. A missing figure is drawn as 0, and a missing date as empty
   * text.
   */
  day?: Partial<CheckinDayPoster>
  /** Number of words that the child has learned in all. */
  totalStudyNum?: number
  background: string
}

const BLUE = '#2b85ff'

export function drawCheckinPoster(pen: PosterPen, { day = {}, totalStudyNum, background }: Checkin) {
  const { width, height } = pen
  const cardWidth = width - 60
  pen.picture(background, 0, 0, width, height)

  pen.box(30, 650, cardWidth, 265, { radius: 30, color: '#ffffff' })
  // Reaches from 615 to 710, so it sticks out 35 units above the card. It must be drawn before the
  // avatar, which has the same centre.
  pen.disc(77.5, 662.5, 47.5, '#ffffff')
  pen.avatar(day.imagePath, 77.5, 662.5, 75)
  pen.text(displayNameOf(day.userName), 125, 692, { size: 28, color: '#333333', maxWidth: 450 })
  pen.text(`总学习单词 ${totalStudyNum ?? 0}词`, width / 2, 745, { size: 28, color: '#017AF6', align: 'center' })
  pen.text(day.checkinDate ?? '', width / 2, 780, { size: 26, color: '#626262', align: 'center' })

  const figures: [label: string, value: number | undefined, unit: string][] = [
    ['今日单词', day.wordToday, '词'],
    ['学习天数', day.studyDay, '天'],
    ['学习时长', day.studyTimes, '分钟'],
  ]
  figures.forEach(([label, value, unit], column) => {
    // With a pen 630 wide, the card is 570 and a column 190 wide, which puts the centres at 125,
    // 315 and 505.
    const centre = 30 + (column + 0.5) * (cardWidth / figures.length)
    // The number ends 10 units right of the centre and the unit begins 5 units later, so the gap
    // stays the same for any number of digits.
    pen.text(value ?? 0, centre + 10, 845, { size: 48, color: BLUE, align: 'right' })
    pen.text(unit, centre + 15, 845, { size: 24, color: BLUE })
    pen.text(label, centre, 890, { size: 28, color: '#838996', align: 'center' })
  })

  pen.box(30, 940, cardWidth, 160, { radius: 20, color: '#ffffff' })
  pen.picture(QR_CODE, width - 190, 955, 140, 140)
  pen.text('加入Lumetta', 50, 993, { size: 28, color: '#333333' })
  pen.text('单词不费力，考试更给力', 50, 1033, { size: 24, color: '#5F5F5F' })
  pen.box(45, 1048, 280, 32, { radius: 8, color: BLUE })
  pen.text('长按识别二维码，我也要背单词', 55, 1070, { size: 18, color: '#ffffff' })
}
