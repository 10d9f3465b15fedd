/*
 * Draws the images of the courses, the shop, the invitations and their tabs, and lists them by
 * path. A course's text from the content is combined with a look chosen by its id, which gives a
 * cover, a lesson and a detail picture. Small helpers return pieces of SVG, and the drawings stack
 * them from back to front on canvases of fixed size. The paths are collected while the module
 * loads, whereas drawing waits until a listed function is called.
 */
import { courses, type Course } from '../../content/courses'
import { emoji, svg, type Pictures } from '../draw'
import { drawQrCode } from '../qr'
import { contentPicture } from './content'
import { cloud, gradient, label, letterCard, lineIcon, lumiAt, place, sparkle } from './scenery'

const IMAGES = 'data/front-end-assets/pomelind/images'
const COMMON = 'data/front-end-assets/parents/static/imgs'

/**
 * With this anchor, the x passed to `label` is the middle of the text, so 375 centres it on a page
 * 750 wide.
 */
const CENTRED = { anchor: 'middle' }
const HEADING = { anchor: 'middle', weight: 800 }
const INK = '#23272f'
const SOFT_INK = '#5f6775'

/**
 * `x` and `y` are the upper left corner here, but the middle in `disc`. `colour` may also be a
 * gradient, such as the `url(#g)` that the backgrounds pass.
 */
const card = (x: number, y: number, width: number, height: number, radius: number, colour = '#fff', opacity = 1) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${colour}" opacity="${opacity}"/>`

const disc = (x: number, y: number, radius: number, colour: string, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}" opacity="${opacity}"/>`

/* The courses. */

interface Look {
  /**
   * Light and medium form the background from top to bottom. Dark is used for text on it, so it
   * must stay readable on both.
   */
  colours: [light: string, medium: string, dark: string]
  teacher: string
  pupil: string
  /** An emoji for the subject. */
  object: string
  /** Three characters, each on a card. */
  cards: string
  /** The text on the blackboard. */
  board: string
}

const BLUE: Look['colours'] = ['#eaf5ff', '#9fd0ff', '#0b56b3']
const ORANGE: Look['colours'] = ['#fff6e3', '#ffd08a', '#a04a00']
const GREEN: Look['colours'] = ['#ebfaef', '#a2e3b8', '#0a6b43']
const RED: Look['colours'] = ['#fff0ec', '#ffbfae', '#ad2f1f']
const PURPLE: Look['colours'] = ['#f3efff', '#cbbcff', '#5334b5']
const [WOMAN, MAN, GIRL, BOY] = ['woman-teacher-light', 'man-teacher-light', 'girl-light', 'boy-light']

/**
 * Keyed by course id. A course in the content needs an entry here, as its drawings have no look to
 * fall back on. `cards` must hold three characters of one UTF-16 unit each, since `cover` takes
 * them by index. Look 2 also colours the shop banner.
 */
const LOOKS: Record<number, Look> = {
  1: { colours: ORANGE, teacher: WOMAN, pupil: BOY, object: 'light-bulb', cards: '语数A', board: '你好，新同学！' },
  2: { colours: BLUE, teacher: WOMAN, pupil: GIRL, object: 'open-book', cards: 'ABC', board: 'I like apples.' },
  3: { colours: GREEN, teacher: MAN, pupil: BOY, object: 'abacus', cards: '+×÷', board: '25 × 4 = 100' },
  4: { colours: RED, teacher: WOMAN, pupil: GIRL, object: 'scroll', cards: '读写诗', board: '春眠不觉晓' },
  5: { colours: PURPLE, teacher: MAN, pupil: GIRL, object: 'musical-notes', cards: 'cat', board: 'c - a - t, cat!' },
  6: { colours: BLUE, teacher: MAN, pupil: BOY, object: 'graduation-cap', cards: 'ABC', board: 'Hello, Grade 7!' },
  7: { colours: PURPLE, teacher: WOMAN, pupil: BOY, object: 'microphone', cards: 'ABC', board: 'May I have a cake?' },
  8: { colours: ORANGE, teacher: MAN, pupil: GIRL, object: 'stopwatch', cards: '+−×', board: '99 + 57 = 156' },
  9: { colours: GREEN, teacher: WOMAN, pupil: GIRL, object: 'full-moon', cards: '诗月山', board: '床前明月光' },
  10: { colours: RED, teacher: MAN, pupil: BOY, object: 'open-book', cards: 'abc', board: 'sh - i - p, ship!' },
}

const background = ([light, medium]: Look['colours'], height: number) =>
  `<defs>${gradient('g', [0, light], [1, medium])}</defs>${card(0, 0, 750, height, 0, 'url(#g)')}`

/** The cover of a course. Lists show only the square in its middle, and the course's page has a ticker over the lower left corner. */
function cover({ headline, slogan }: Pick<Course, 'headline' | 'slogan'>, { colours, teacher, object, cards }: Look) {
  const dark = colours[2]
  // The square that lists show runs from x = (750 - 460) / 2 = 145 to 605. The teacher, at 280 to
  // 534, and the object, at 520 to 604, therefore stay inside it.
  return svg(
    750,
    460,
    `${background(colours, 460)}${disc(400, 470, 260, '#fff', 0.35)}${disc(400, 470, 190, '#fff', 0.45)}${cloud(-30, 120, 1, 0.8)}${cloud(630, 50, 0.9, 0.8)}
    ${label(headline, 375, 108, 60, dark, HEADING)}${label(slogan, 375, 162, 28, dark, CENTRED)}
    ${emoji(teacher, 280, 222, 254)}${lumiAt(640, 446, 0.72)}${emoji(object, 520, 366, 84)}
    ${letterCard(cards[0]!, '#017af6', 220, 246, -12, 68)}${letterCard(cards[1]!, '#e07800', 560, 236, 10, 62)}${letterCard(cards[2]!, '#f5487f', 676, 214, -8, 54)}
    ${sparkle(120, 60, 14)}${sparkle(300, 206, 12)}`,
  )
}

/** The screen of a child during a lesson. */
const lesson = ({ colours, teacher, pupil, object, board }: Look) =>
  svg(
    750,
    460,
    `${background(colours, 460)}${label('真人老师 在线陪学', 375, 84, 40, colours[2], HEADING)}
    ${card(95, 116, 560, 300, 28, '#23344f')}${card(109, 130, 376, 272, 18)}${label(board, 297, 212, 40, colours[2], HEADING)}${emoji(object, 300, 254, 120)}
    ${card(495, 130, 146, 131, 18, colours[1])}${emoji(teacher, 510, 152, 116)}${card(495, 271, 146, 131, 18, colours[0])}${emoji(pupil, 516, 286, 104)}`,
  )

/**
 * Matched to a course's strengths by index, so the order counts.
 */
const STRENGTH_EMOJIS = ['bullseye', 'speech-balloon', 'trophy']
const STEPS = { trial: ['购买课程', '填写信息', '老师联系', '在线上课'], formal: ['购买课时', '安排课表', '在线上课', '课后练习'] }

function detail({ headline, slogan, strengths, type }: Course, { colours }: Look) {
  const [light, medium, dark] = colours
  // Drawn as if at (0, 0) and then moved by `place`. The cards start at y = 200, 380 and 560. Each
  // is 156 high, so 24 stays free between them, and the third ends at 716, above the heading of
  // the steps.
  const strength = ([heading, text]: Course['strengths'][number], index: number) =>
    place(
      `${card(0, 0, 670, 156, 28)}${disc(86, 78, 52, light)}${emoji(STRENGTH_EMOJIS[index]!, 52, 44, 68)}
      ${label(heading, 166, 70, 34, INK, { weight: 700 })}${label(text, 166, 116, 27, SOFT_INK)}`,
      40,
      200 + index * 180,
    )
  const step = (name: string, index: number) =>
    place(
      `${disc(0, 0, 34, dark)}${label(`${index + 1}`, 0, 12, 34, '#fff', HEADING)}${label(name, 0, 82, 27, INK, CENTRED)}`,
      135 + index * 160,
      920,
    )
  // The line through the steps runs from x = 135 to 615, the middles of the first and the fourth
  // disc, so it fits lists of four steps. It comes before the steps in the template, as the discs
  // must cover it. Any truthy `type` selects the formal steps.
  return svg(
    750,
    1160,
    `${background(colours, 1160)}${label(headline, 375, 100, 52, dark, HEADING)}${label(slogan, 375, 154, 28, dark, CENTRED)}${strengths.map(strength).join('')}
    ${label('上课流程', 375, 806, 40, dark, HEADING)}${card(40, 844, 670, 200, 28)}${card(135, 917, 480, 6, 3, medium)}${STEPS[type ? 'formal' : 'trial'].map(step).join('')}
    ${label('课表和剩余课时，随时在「我的课程」查看', 375, 1110, 26, dark, CENTRED)}`,
  )
}

/**
 * `flatMap` joins the three pairs of each course into one flat list, the form that
 * `Object.fromEntries` needs below.
 */
const pathsAndDrawings = courses.flatMap((course) => {
  const look = LOOKS[course.id]!
  // The keys become part of the file names, so renaming one changes a path. Course 2 gets
  // `2-cover.png`, `2-class.png` and `2-detail.png`.
  const drawings = { cover: () => cover(course, look), class: () => lesson(look), detail: () => detail(course, look) }
  return Object.entries(drawings).map(([name, draw]) => [`images/courses/${course.id}-${name}.png`, draw] as const)
})

/* Invitations. */

/** A sky that is dark at the top and turns light at `day`: 0 is the top, 1 the bottom. */
const darkToLight = (width: number, height: number, day: number) =>
  `<defs>${gradient('g', [0, '#0a55c4'], [day / 2, '#1f7cf0'], [day, '#a9d3ff'], [Math.min(day + 0.15, 1), '#dcecff'])}</defs>${card(0, 0, width, height, 0, 'url(#g)')}`

/** The background of the invitation page, whose buttons begin at about y = 730. */
const invitePage = () =>
  svg(
    750,
    1624,
    `${darkToLight(750, 1624, 0.48)}${disc(375, 640, 230, '#fff', 0.14)}${disc(375, 640, 160, '#fff', 0.18)}${cloud(-20, 520, 1.2, 0.5)}${cloud(600, 450, 1, 0.4)}
    ${label('邀好友 一起伴学', 375, 306, 72, '#fff', HEADING)}${card(150, 340, 450, 60, 30, '#ffe58a')}${label('好友购课，奖励存入你的钱包', 375, 381, 29, '#4d2600', { ...CENTRED, weight: 600 })}
    ${lumiAt(375, 690, 1.1)}${emoji('wrapped-gift', 120, 560, 136)}${emoji('red-envelope', 500, 560, 130)}${emoji('coin', 190, 460, 64)}${emoji('coin', 510, 470, 52)}${sparkle(90, 270, 16)}${sparkle(680, 380, 13)}`,
  )

/** The invitation poster. The app draws the QR code into the frame: it is 168 wide, with its upper left corner at (422, 925). */
const poster = () =>
  svg(
    640,
    1141,
    `${darkToLight(640, 1141, 0.66)}${label('Lumetta', 320, 90, 34, '#ffe58a', HEADING)}${label('真人老师 在线伴学', 320, 186, 62, '#fff', HEADING)}${label('语文 · 数学 · 英语，在家跟着好老师学', 320, 246, 28, '#fff', CENTRED)}
    ${disc(320, 540, 230, '#fff', 0.16)}${disc(320, 540, 170, '#fff', 0.22)}${cloud(-20, 560, 1.1, 0.6)}${cloud(520, 470, 0.9, 0.5)}
    ${emoji(WOMAN, 150, 410, 320)}${lumiAt(510, 716, 0.86)}${letterCard('A', '#017af6', 110, 400, -12, 78)}${letterCard('语', '#f5487f', 330, 336, 6, 68)}${letterCard('÷', '#e07800', 530, 380, 12, 74)}
    ${card(30, 708, 580, 150, 28)}${[
      ['bullseye', '先测后教'],
      ['open-book', '同步课本'],
      ['clipboard', '学情报告'],
    ]
      .map(
        ([emojiName, name], index) =>
          emoji(emojiName!, 98 + index * 190, 728, 64) + label(name!, 130 + index * 190, 832, 27, INK, { ...CENTRED, weight: 600 }),
      )
      .join('')}
    ${card(0, 884, 640, 257, 0)}${label('邀请你一起体验', 44, 984, 42, '#0a2e5c', { weight: 800 })}${label('扫描或长按二维码', 44, 1036, 26, SOFT_INK)}${label('为孩子预约一节体验课', 44, 1074, 26, SOFT_INK)}
    <rect x="410" y="913" width="192" height="192" rx="20" fill="none" stroke="#1f7cf0" stroke-width="4"/>`,
  )

/** A picture that fills its place on the page even if the proportions differ. */
const stretched = (width: number, body: string) => svg(width, 88, body).replace('<svg ', '<svg preserveAspectRatio="none" ')
/**
 * Goes up the left side, around a rounded corner, along the top to 280 and down a slanted edge to
 * (330, 88), which is the full width.
 */
const LEFT_TAB = 'M0 88V24Q0 0 24 0H280Q300 0 305 22L314 66Q318 88 330 88z'
/**
 * Returns a drawing function, so the list below calls `tab` at load but draws later. For the right
 * side the matrix turns x into 330 - x: the slanted foot moves from 330 to 0, and one outline
 * serves both sides.
 */
const tab = (side: 'left' | 'right', colour: string) => () =>
  stretched(330, `<path d="${LEFT_TAB}" fill="${colour}" ${side === 'right' ? 'transform="matrix(-1 0 0 1 330 0)"' : ''}/>`)
/**
 * Shared by the strip and the tabs that are not chosen, so that they look like one surface.
 */
const STRIP = '#0f66d8'

/** Avatars of the parents who have reviewed a course. */
const reviewers = Array.from({ length: 16 }, (_, index) => [
  `${COMMON}/default-avatars/avatar (${index + 1}).jpg`,
  () => contentPicture(`avatars/${index + 3}.png`)!,
])

/**
 * The 16 reviewers use avatars 3 to 18. As there are 12 animals and 6 tones, avatar 15 looks the
 * same as avatar 3. `contentPicture` draws an avatar for any number, hence the `!` on its result.
 */
export const coursePictures: Pictures = {
  ...Object.fromEntries([...pathsAndDrawings, ...reviewers]),
  // `cover` needs just a headline and a slogan, which lets the banner reuse it without a course.
  [`${IMAGES}/shop/banner.png`]: () => cover({ headline: '真人伴学', slogan: '在家跟着好老师学' }, LOOKS[2]!),
  [`${IMAGES}/shop/code.png`]: () => drawQrCode('Lumetta 客服：你好，有什么可以帮你？', { hasLogo: true }),
  [`${IMAGES}/shop/star.png`]: () =>
    lineIcon('M20 4l5 10.500 11.500 1.500-8.500 8 2.200 11.500L20 30 9.800 35.500 12 24l-8.500-8L15 14.500z', '#ff9f2e', '#ff9f2e'),
  [`${IMAGES}/shop/to.png`]: () => lineIcon('M15 9l11 11-11 11', 'none', SOFT_INK),
  [`${COMMON}/common/icon1.png`]: () => lineIcon('M23 6l13 12-13 12v-7C15 23 9 26 5 33 6 21 12 14 23 13z'),
  [`${COMMON}/common/icon2.png`]: () => lineIcon('M7 19a13 13 0 0 1 26 0M5 19h7v10H5zM28 19h7v10h-7zM32 29q-1 6-11 6', 'none'),
  [`${COMMON}/common/icon-empty.png`]: () =>
    svg(360, 300, `${disc(180, 156, 126, '#e3f1ff')}${cloud(20, 60, 0.6)}${lumiAt(140, 262, 0.86, -4)}${emoji('package', 206, 160, 108)}`),
  [`${IMAGES}/me/courseGoods/bg.png`]: invitePage,
  [`${IMAGES}/me/courseGoods/poster.png`]: poster,
  // The radius of 10 is half the height, which makes the ends half circles.
  [`${IMAGES}/me/record/title-bg.png`]: () => svg(240, 20, card(0, 0, 240, 20, 10, '#ffd98a')),
  // As wide as two tabs, 2 × 330. The strip covers 200 to 460, around x = 330, where the slanted
  // edges of two tabs side by side meet, and the outer parts stay transparent.
  [`${IMAGES}/me/invite/path.png`]: () => stretched(660, `<path d="M200 0H460V88H200z" fill="${STRIP}"/>`),
  [`${IMAGES}/me/invite/left-active.png`]: tab('left', '#fff'),
  [`${IMAGES}/me/invite/left.png`]: tab('left', STRIP),
  // The app shows "right" for the chosen tab, and "right-active" for the other one.
  [`${IMAGES}/me/invite/right.png`]: tab('right', '#fff'),
  [`${IMAGES}/me/invite/right-active.png`]: tab('right', STRIP),
}
