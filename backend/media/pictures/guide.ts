/*
 * Draws the header and the 17 steps of the guide as simplified screens of the app. Small helpers
 * for cards, text, buttons and maps return SVG strings, the table of steps combines them, and
 * screen adds the background and the title bar. The place of a step in the table gives its file
 * name. A few shared strings are built while the module loads, so the helpers they call must stand
 * above them.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, decor, gradient, label, letterCard, lumiAt, sparkle } from './scenery'

/* Pictures of the guide to the app. Each step has a simplified drawing of a screen of the app. */

const FOLDER = 'data/front-end-assets/pomelind/images/Introduction'
/**
 * The middle is rounded from 310.5 to a whole number.
 */
const [WIDTH, HEIGHT, MIDDLE] = [621, 540, 310]
const [INK, SOFT, BLUE, RED] = ['#23272f', '#5f6775', '#0066d6', '#cc281c']

/** Background and text colour of each kind of button. */
const LOOKS = {
  blue: [BLUE, '#fff'],
  soft: ['#e3f1ff', BLUE],
  warm: ['#ffb23e', '#4d2600'],
  plain: ['#fff', INK],
  right: ['#d9f5e5', '#087a4b'],
  wrong: ['#ffe4e0', RED],
} as const
/**
 * Follows from the keys above, so a misspelt look doesn't compile.
 */
type Look = keyof typeof LOOKS

const card = (top: number, height: number) => `<rect x="32" y="${top}" width="557" height="${height}" rx="28" fill="#fff"/>`
/**
 * Here y is the baseline of the text, not its middle.
 */
const centred = (text: string, y: number, size = 28, colour: string = INK, x = MIDDLE) =>
  label(text, x, y, size, colour, { anchor: 'middle', weight: 700 })
/**
 * Lines are 44 apart: three texts from 230 have their baselines at 230, 274 and 318.
 */
const lines = (top: number, texts: string[], colour: string = INK) =>
  texts.map((text, row) => label(text, 60, top + row * 44, 26, colour)).join('')
/** A finger that taps at (x, y). */
const tap = (x: number, y: number) =>
  `<circle cx="${x}" cy="${y}" r="26" fill="#ff9f2e" opacity=".35"/>${emoji('backhand-index-pointing-up', x - 30, y - 6, 76)}`

/** A row of equally wide buttons. An empty text leaves a gap. */
function row(top: number, texts: string[], looks: Look | Look[], { left = 48, height = 68 } = {}) {
  // Each button takes one step, of which the last 16 are a gap. The extra 16 makes up for the last
  // button, which needs no gap. Two buttons give (621 - 96 + 16) / 2 = 270.5, so they are 254.5
  // wide, start at 48 and 318.5, and end at 573, which leaves 48 on the right too.
  const step = (WIDTH - 2 * left + 16) / texts.length
  const button = (text: string, index: number) => {
    // A single look counts for the whole row. A list needs one for each text that isn't empty; it
    // may be shorter only if the texts beyond its end are empty.
    const [background, ink] = LOOKS[typeof looks === 'string' ? looks : looks[index]!]
    const x = left + index * step
    // The 9 moves the baseline below the middle of the button, so that text of size 26 looks
    // centred.
    return `<rect x="${x}" y="${top}" width="${step - 16}" height="${height}" rx="24" fill="${background}" stroke="#0a2e5c" stroke-opacity=".1" stroke-width="2"/>
      ${centred(text, top + height / 2 + 9, 26, ink, x + (step - 16) / 2)}`
  }
  // An empty text gives an empty string but still counts in the step, so the other buttons keep
  // their places. The word puzzles use this for words that have been moved.
  return texts.map((text, index) => text && button(text, index)).join('')
}

/** The four lines of an English exercise book. */
const ruledLines = (top: number) =>
  `<path d="${[0, 1, 2, 3].map((line) => `M72 ${top + line * 30}h477`).join('')}" stroke="#b9d7f7" stroke-width="2"/>`

/**
 * The darker ellipse, 12 lower, is the edge of the button. A closed level is pale and gets a lock.
 */
const levelButton = (name: string, x: number, y: number, isOpen: boolean) =>
  `<ellipse cx="${x}" cy="${y + 12}" rx="62" ry="42" fill="${isOpen ? '#034ea3' : '#aab6c8'}"/><ellipse cx="${x}" cy="${y}" rx="62" ry="42" fill="${isOpen ? '#1a7ff0' : '#eef2f8'}"/>
  ${centred(name, y + 11, 32, isOpen ? '#fff' : SOFT, x)}${isOpen ? '' : emoji('locked', x - 20, y + 26, 40)}`

/**
 * Needs three names; the first two levels are open and the third is locked. The background and the
 * road go beyond the bottom of the picture, which cuts them off.
 */
const levelMap = (background: string, names: string[]) =>
  `<rect y="76" width="${WIDTH}" height="${HEIGHT}" fill="${background}"/>
  <path d="M110 560C130 400 420 440 340 300S470 190 520 76" fill="none" stroke="#f7e3b0" stroke-width="70"/>
  ${decor('tree', 80, 250)}${decor('pine', 170, 220, 0.8)}${decor('house', 510, 490, 0.9)}${decor('daisies', 520, 330)}
  ${levelButton(names[0]!, 180, 440, true)}${levelButton(names[1]!, 340, 320, true)}${levelButton(names[2]!, 470, 160, false)}${lumiAt(340, 296, 0.55)}${tap(384, 344)}`

/**
 * The middle star is 16 higher than the others. A single button is warm and two are soft and blue;
 * the list of looks ends there, so pass at most two.
 */
const reward = (verdict: string, coins: number, buttons: string[], stars = true) =>
  `${card(104, 300)}${stars ? [190, 270, 350].map((x) => emoji('star', x, x === 270 ? 122 : 138, 80)).join('') : emoji('party-popper', 266, 126, 88)}
  ${centred(verdict, 276, 34)}${emoji('coin', 204, 310, 56)}${centred(`+${coins} 学币`, 350, 34, '#a85200', 340)}${row(436, buttons, buttons.length > 1 ? ['soft', 'blue'] : 'warm')}`

/**
 * The step with the explanation shows the second sentence with its translation, so keep the two in
 * line.
 */
const STORY = ['Mimi is my little cat.', 'She likes to play with a ball.', 'Today I cannot find her.']
const QUESTION = `${card(100, 84)}${lines(152, ['1. What does Mimi like?'])}`
/**
 * The look of the first answer tells the state: soft while it is only chosen, right once it is
 * explained.
 */
const choices = (chosen: Look) => `${row(204, ['A. A ball'], chosen)}${row(288, ['B. A box'], 'plain')}`
const SENTENCE = `${card(100, 200)}${centred('我喜欢我的猫。', 160)}`

/**
 * Order matters, because the first entry becomes 1.png and so on. Titles may repeat, since they
 * are only shown and don't identify a step. If the number of steps changes, the number in the
 * header's text must change too.
 */
const SCREENS: [title: string, body: () => string][] = [
  [
    '选择教材',
    () =>
      `${card(100, 310)}${['green-book', 'blue-book', 'orange-book'].map((book, index) => `${emoji(book, 70 + index * 175, 150, 130)}${centred(`${'三四五'[index]}年级`, 330, 26, index === 1 ? BLUE : SOFT, 135 + index * 175)}`).join('')}
      ${emoji('check-mark-button', 340, 130, 48)}${row(436, ['切换教材', '单词学习'], ['soft', 'warm'])}${tap(258, 474)}`,
  ],
  ['单词学习', () => levelMap('#a8dd7c', ['1-1', '1-2', '2-1'])],
  [
    '单词听写',
    () =>
      `${card(100, 250)}${emoji('speaker-high-volume', 222, 122, 52)}${centred('n. 猫', 160, 30, INK, 340)}${ruledLines(210)}${centred('c a _', 270, 64, BLUE)}
      ${row(372, [...'ertyu'], ['plain', 'plain', 'blue', 'plain', 'plain'])}${row(452, [...'asdfg'], 'plain')}${tap(334, 420)}`,
  ],
  ['闯关完成', () => reward('你真棒!', 6, ['确定'])],
  [
    '额外福利',
    () =>
      ['puzzle-piece 单词消消乐', 'microphone 语音消消乐']
        .map((text) => text.split(' '))
        .map(([emojiName, name], index) => {
          // The two cards start at 108 and 320; at a height of 188, that leaves a gap of 24
          // between them.
          const top = 108 + index * 212
          return `${card(top, 188)}${emoji(emojiName!, 64, top + 38, 112)}${label(name!, 208, top + 106, 34, INK, { weight: 700 })}${emoji('coin', 496, top + 66, 56)}`
        })
        .join(''),
  ],
  [
    'AI阅读',
    () =>
      `${card(100, 310)}${centred('Where Is Mimi?', 160, 34)}${lines(230, STORY)}${emoji('cat', 452, 280, 110)}${row(436, ['查看全文', '阅读练习'], ['soft', 'blue'])}${tap(530, 470)}`,
  ],
  [
    '阅读练习',
    () => `${QUESTION}${choices('soft')}${row(436, ['查看原文', '上一题', '下一题'], ['plain', 'soft', 'blue'])}${tap(196, 484)}`,
  ],
  [
    '阅读练习',
    () => `${QUESTION}${choices('soft')}${row(436, ['查看原文', '上一题', '完成答题'], ['plain', 'soft', 'blue'])}${tap(558, 474)}`,
  ],
  ['作答详情', () => reward('答对 5 题', 5, ['返回阅读训练', '查看解析'], false)],
  [
    '查看解析',
    () =>
      `${QUESTION}${choices('right')}${card(376, 140)}${lines(430, [STORY[1]!])}${lines(478, ['她喜欢玩球。'], SOFT)}<path d="M60 442h44" stroke="${BLUE}" stroke-width="5"/>`,
  ],
  [
    '单词消消乐',
    () =>
      [
        row(104, ['cat', '狗'], ['right', 'plain'], { height: 116 }),
        row(240, ['bird', '猫'], ['plain', 'right'], { height: 116 }),
        row(376, ['dog', '鸟'], 'plain', { height: 116 }),
        sparkle(290, 116, 22) + sparkle(560, 252, 22) + tap(510, 316),
      ].join(''),
  ],
  [
    '语音消消乐',
    () =>
      `${card(100, 230)}${emoji('cat', 90, 144, 140)}${centred('cat', 210, 64, BLUE, 400)}${centred('96 分', 276, 36, LOOKS.right[1], 400)}
      <circle cx="${MIDDLE}" cy="430" r="74" fill="#cfe6ff"/><circle cx="${MIDDLE}" cy="430" r="58" fill="#fff"/>${emoji('microphone', 274, 394, 72)}${tap(356, 462)}`,
  ],
  ['句子学习', () => levelMap('#bfe3a0', ['1', '2', '3'])],
  [
    '连词成句',
    () =>
      `${SENTENCE}${row(204, ['I', 'like', '', ''], 'soft')}${row(336, ['cat', '', 'my', ''], 'plain')}${row(436, ['查看答案'], 'soft', { left: 180 })}${tap(410, 376)}`,
  ],
  [
    '连词成句',
    () =>
      `${SENTENCE}${row(204, ['I', 'like', 'cat', ''], ['soft', 'soft', 'wrong'])}${row(336, ['', '', 'my', ''], 'plain')}${tap(416, 248)}${centred('点一下，单词回到下面', 476, 26, SOFT)}`,
  ],
  [
    '连词成句',
    () =>
      `${SENTENCE}${row(204, ['I', 'like', 'my', 'cat'], 'right')}${emoji('check-mark-button', 200, 336, 60)}${centred('回答正确', 378, 32, LOOKS.right[1], 344)}${centred('自动进入下一句', 476, 26, SOFT)}`,
  ],
  ['闯关完成', () => reward('你真棒!', 5, ['确定'])],
]

/**
 * The title bar comes after the body, so it covers whatever reaches above y = 76, such as the end
 * of the wide road on the maps.
 */
const screen = (title: string, body: string) =>
  svg(
    WIDTH,
    HEIGHT,
    `<rect width="${WIDTH}" height="${HEIGHT}" fill="#e9f3fd"/>${body}<rect width="${WIDTH}" height="76" fill="#d2e8ff"/>${centred(title, 49, 28, '#0a2e5c')}`,
  )

const header = () =>
  svg(
    750,
    630,
    `${gradient('sky', [0, '#0066d6'], [0.5, '#3f9bf7'], [0.8, '#bfe0ff'], [1, '#f4f8fd'])}<rect width="750" height="630" fill="url(#sky)"/>
    ${cloud(300, 320, 0.8, 0.3)}${sparkle(452, 196, 12)}${letterCard('A', '#f2760c', 686, 208, 12, 60)}${lumiAt(570, 392, 0.98)}
    ${label('17 步玩转 Lumetta', 44, 256, 46, '#fff', { weight: 800 })}${label('学单词、练句子、赢学币', 44, 308, 28, '#fff', { weight: 600 })}`,
  )

/**
 * A body runs only when its picture is drawn, and index + 1 makes the names start at 1.png.
 */
export const guidePictures: Pictures = {
  [`${FOLDER}/bg.png`]: header,
  ...Object.fromEntries(SCREENS.map(([title, body], index) => [`${FOLDER}/${index + 1}.png`, () => screen(title, body())])),
}
