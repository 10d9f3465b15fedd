/*
 * Builds a table from picture paths to functions that draw the pictures of the album pages as SVG.
 * Story covers and album introductions are derived from the album data, while banners and icons
 * are written out one by one. The exported path helpers also make the keys of the table, so code
 * that uses them names the same pictures.
 */
import { albums, type Album, type Story } from '../../content/albums'
import { emoji, svg, type Pictures } from '../draw'
import { cloud, gradient, label, letterCard, lineIcon, lumiAt, sparkle } from './scenery'
import { stage, STAGE_SIZE } from './stage'

const IMAGES = 'data/front-end-assets/pomelind/images'

/* Paths of pictures on the file hosts. */

export const storyCoverOf = ({ id }: Story) => `albums/stories/${id}.png`
/**
 * An album has no cover of its own: it borrows that of its first story, so `stories` must not be
 * empty.
 */
export const albumCoverOf = ({ stories }: Album) => storyCoverOf(stories[0]!)
export const albumIntroductionOf = ({ id }: Album) => `albums/${id}-introduction.png`

const COVER_HEIGHT = 422

/** The cover of a story: the one of its pictures with the most figures, enlarged to the height of a video. */
function cover({ setting, pictures }: Story) {
  // `toSorted` leaves the story's own list in its order. It is stable, so of several pictures with
  // equally many figures the first is taken.
  const { drawings } = pictures.toSorted((one, other) => other.drawings.length - one.drawings.length)[0]!
  const zoom = COVER_HEIGHT / STAGE_SIZE.height
  // Scaling widens the stage too, and half of the extra width has to go on each side. With a zoom
  // of 1.5 and a width of 600, the shift would be -150.
  const shift = (STAGE_SIZE.width * (1 - zoom)) / 2
  return svg(STAGE_SIZE.width, COVER_HEIGHT, `<g transform="translate(${shift}) scale(${zoom})">${stage(setting, drawings)}</g>`)
}

const ACTIVITIES = [
  ['eyes', '看画面'],
  ['headphone', '听故事'],
  ['microphone', '跟着说'],
] as const

/** A picture that tells parents what a child will hear and do in an album. */
function introduction({ description, stories }: Album) {
  const samples = stories.slice(0, 3).map(({ chineseTitle, pictures: [first] }, index) => {
    const y = 150 + index * 140
    // Cards are 140 apart and 124 high, which leaves 16 between them. The English sentence shrinks
    // when it is long: 30 characters still get size 30, 45 get size 20.
    return `<rect x="64" y="${y}" width="622" height="124" rx="24" fill="#fff"/>${emoji(first!.drawings[0]!, 84, y + 20, 84)}
      ${label(first!.text, 188, y + 54, Math.min(30, 900 / first!.text.length), '#23272f', { weight: 700 })}
      ${label(`第${index + 1}集 · ${chineseTitle}`, 188, y + 94, 24, '#5f6775')}`
  })
  const activities = ACTIVITIES.map(([emojiName, text], index) => {
    // The centres are 168, 375 and 582, so the middle one is at half of the width of 750.
    const x = 168 + index * 207
    return `<circle cx="${x}" cy="646" r="52" fill="#fff"/>${emoji(emojiName, x - 32, 614, 64)}${label(text, x, 738, 26, '#0a2e5c', { anchor: 'middle', weight: 600 })}`
  })
  return svg(
    750,
    780,
    `${gradient('ground', [0, '#d8edff'], [1, '#fff4e0'])}<rect x="32" width="686" height="780" rx="32" fill="url(#ground)"/>
    ${label('你会听到', 64, 68, 34, '#0a2e5c', { weight: 700 })}${label(description, 64, 114, 25, '#35507a')}${samples.join('')}${activities.join('')}`,
  )
}

/**
 * Returns a function for the table, so the SVG is put together per call. The `figures` are plain
 * strings and are already drawn when the table is built.
 */
const banner =
  ([top, bottom, ink]: string[], heading: string, line: string, figures: string) =>
  () =>
    svg(
      750,
      320,
      `${gradient('sky', [0, top!], [1, bottom!])}<rect width="750" height="320" fill="url(#sky)"/>${cloud(20, 24, 0.6, 0.6)}${cloud(330, 236, 0.8, 0.6)}
    <circle cx="590" cy="170" r="140" fill="#fff" opacity=".45"/>${sparkle(440, 60, 14)}${sparkle(716, 48, 11)}${figures}
    ${label(heading, 48, 150, 52, ink!, { weight: 800 })}${label(line, 48, 204, 26, ink!)}`,
    )

const STAR = 'M20 5l4.600 9.800 10.400 1.400-7.600 7.400 1.900 10.600L20 29.100l-9.300 5.100 1.900-10.600L5 16.200l10.400-1.400z'

/**
 * The entries hold functions, so building the table draws no cover and no introduction yet.
 */
export const albumPictures: Pictures = {
  ...Object.fromEntries(
    albums.flatMap((album) => [
      ...album.stories.map((story) => [storyCoverOf(story), () => cover(story)]),
      [albumIntroductionOf(album), () => introduction(album)],
    ]),
  ),
  [`${IMAGES}/home/846d1d7265ca4ea09f7586c798426f1b.png`]: banner(
    ['#8fd0ff', '#dff1ff', '#0a2e5c'],
    '看动画 学英语',
    '每天一个小故事，磨出好语感',
    `${lumiAt(600, 290, 1.1)}${emoji('clapper-board', 440, 190, 96)}`,
  ),
  [`${IMAGES}/home/cdfa8afb2df6428aabf0b51a5323343d.png`]: banner(
    ['#ffd98a', '#fff3d6', '#5c2e00'],
    '从 ABC 开始',
    '26 个字母，一集认识一个',
    `${letterCard('A', '#f2760c', 520, 130, -12, 112)}${letterCard('B', '#0a6fdc', 656, 122, 10, 104)}${letterCard('C', '#1c9b62', 592, 230, -4, 108)}`,
  ),
  [`${IMAGES}/home/ed2b74fa06984307b9bc40661d569752.png`]: banner(
    ['#9fe3c0', '#e6faee', '#0b4429'],
    '动物朋友来了',
    '去农场和海底，听它们说什么',
    `${emoji('cow', 510, 70, 190)}${emoji('duck', 456, 190, 92)}${emoji('baby-chick', 650, 206, 76)}`,
  ),
  [`${IMAGES}/home/faacf1fe60924f01baa0c82859d8ea53.png`]: banner(
    ['#c3b8ff', '#eeeaff', '#2a1d6b'],
    '分级看 步步高',
    '四个等级，总有一本刚刚好',
    `${emoji('rocket', 510, 70, 180)}${emoji('ringed-planet', 452, 60, 76)}${emoji('crescent-moon', 650, 206, 70)}`,
  ),
  [`${IMAGES}/home/ar_1_2x.png`]: () => svg(32, 32, emoji('books')),
  [`${IMAGES}/home/right-icon.png`]: () => lineIcon('M15 8l12 12-12 12', 'none', '#5f6775'),
  [`${IMAGES}/albums/share.png`]: () => lineIcon('M23 7l12 11-12 11v-6c-8 0-13 3-17 9 1-11 6-18 17-19z'),
  [`${IMAGES}/albums/star.png`]: () => lineIcon(STAR),
  // Uses the same outline as the empty star, so the shape stays when it is filled.
  [`${IMAGES}/albums/star-filled.png`]: () => lineIcon(STAR, '#ffc53d', '#f29b0c'),
}
