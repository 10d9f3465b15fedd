/*
 * Builds the covers of the showcases and the poster of the reading camp, and merges them with the
 * guide's pictures. Each cover is a stage drawing made from the setting and the drawings of its
 * item, filed under the path that showcaseCoverOf returns.
 */
import { showcaseGroups, type Showcase } from '../../content/showcases'
import { emoji, svg, type Pictures } from '../draw'
import { guidePictures } from './guide'
import { cloud, gradient, label, lumiAt, sparkle } from './scenery'
import { stage, STAGE_SIZE } from './stage'

/** Returns the path of a cover on the file hosts. */
export const showcaseCoverOf = ({ id }: Showcase) => `showcases/${id}.png`

const OFFERS = [
  ['open-book', '每日共读'],
  ['woman-teacher', '助教答疑'],
  ['sports-medal', '打卡鼓励'],
] as const

const centred = { anchor: 'middle', weight: 700 }

/** A poster for a reading camp. The page shows the tutor's QR code on the white card. */
function campPoster() {
  // The cards are centred at x = 155, 375 and 595, so they span 59 to 251, 279 to 471 and 499 to
  // 691. A fourth offer would be centred at 815, outside the 750 wide poster.
  const offers = OFFERS.map(([emojiName, text], index) => {
    const x = 155 + index * 220
    return `<rect x="${x - 96}" y="486" width="192" height="164" rx="32" fill="#fff" opacity=".9"/>${emoji(emojiName, x - 40, 504, 80)}${label(text, x, 624, 28, '#5c2e00', centred)}`
  })
  return svg(
    750,
    1380,
    `${gradient('sky', [0, '#8fd0ff'], [0.34, '#e3f3ff'], [0.6, '#ffe3ad'], [1, '#fff1d6'])}<rect width="750" height="1380" fill="url(#sky)"/>
    ${cloud(30, 250, 0.9, 0.8)}${cloud(590, 210, 0.8, 0.8)}${sparkle(96, 80, 16)}${sparkle(664, 110, 13)}
    ${label('阅读陪跑营', 375, 130, 80, '#0a2e5c', { ...centred, weight: 800 })}${label('助教老师陪孩子，每天读一个英文小故事', 375, 192, 28, '#0a2e5c', { anchor: 'middle' })}
    ${emoji('books', 140, 334, 124)}${lumiAt(375, 466, 1.1)}${emoji('headphone', 494, 340, 112)}${offers.join('')}
    <rect x="125" y="704" width="500" height="556" rx="44" fill="#fff"/>${label('扫码添加助教老师', 375, 1214, 34, '#0a2e5c', centred)}
    ${label('长按二维码，保存或识别', 375, 1324, 26, '#7a4a12', { anchor: 'middle' })}`,
  )
}

/**
 * Items with the same id share one key, and the later item wins. Paths that follow the covers in
 * this map override them in the same way.
 */
export const showcasePictures: Pictures = {
  ...Object.fromEntries(
    showcaseGroups
      .flatMap(({ items }) => items)
      .map((item) => [showcaseCoverOf(item), () => svg(STAGE_SIZE.width, STAGE_SIZE.height, stage(item.setting, item.drawings))]),
  ),
  ...guidePictures,
  'data/front-end-assets/pomelind/images/home/invite-video.png': campPoster,
}
