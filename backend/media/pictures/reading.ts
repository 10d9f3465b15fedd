/*
 * Maps the asset paths of the reading pages to functions that draw their icons, exercise buttons
 * and larger backgrounds. The small helpers take the varying parts, such as an emoji or a colour,
 * and return a function, so the table can call them directly while the SVG is still built on
 * demand. Entries without such a helper point at a drawing function or wrap the call in an arrow
 * function for the same reason. The article covers come from their own module and are merged into
 * the same table.
 */
import { emoji, svg, type Pictures } from '../draw'
import { articleCovers } from './article-covers'
import { cloud, FONT, gradient, lumiAt, sparkle, TILE_COLOURS } from './scenery'
import { pickerHeader } from './units'

const IMAGES = 'data/front-end-assets/pomelind/images'
/**
 * Takes the bare file name, without folder or extension.
 */
const homePath = (name: string) => `${IMAGES}/home/${name}.png`

/**
 * The double arrow fixes the emoji now and draws later. A size of 60 at offset 2 leaves a margin
 * of 2 on each side of the 64 square.
 */
const emojiIcon = (emojiName: string) => () => svg(64, 64, emoji(emojiName, 2, 2, 60))

/**
 * The group holds the stroke settings and the lines inherit them, but an attribute on a line
 * itself wins, as with the arrow that sets its own width of 5. The `lineIcon` exported by
 * `scenery` is a different function with a canvas of 40.
 */
const lineIcon = (lines: string) => () =>
  svg(48, 48, `<g fill="none" stroke="#0068d9" stroke-width="4" stroke-linecap="round" stroke-linejoin="round">${lines}</g>`)

/**
 * Shared by two icons, plain and with a slash across it, so both eyes line up exactly.
 */
const EYE = '<path d="M4 24q8-14 20-14t20 14q-8 14-20 14T4 24z"/><circle cx="24" cy="24" r="5.5"/>'

/** The button of an exercise for an article: its name, a short description and an emoji. */
const exerciseButton = (name: string, description: string, emojiName: string, colour: keyof typeof TILE_COLOURS, ink: string) => () =>
  svg(
    338,
    150,
    `${gradient('ground', [0, TILE_COLOURS[colour][0]], [1, TILE_COLOURS[colour][1]])}<rect width="338" height="150" rx="30" fill="url(#ground)"/>
    <circle cx="268" cy="75" r="54" fill="#fff" opacity=".55"/>${emoji(emojiName, 229, 36, 78)}
    <g font-family="${FONT}" fill="${ink}"><text x="26" y="70" font-size="36" font-weight="800">${name}</text><text x="27" y="110" font-size="23">${description}</text></g>`,
  )

const resultSky = () =>
  svg(
    750,
    760,
    `${gradient('sky', [0, '#0a5ccb'], [0.5, '#126fe0'], [0.78, '#8cc4ff'], [1, '#f4f8fd'])}<rect width="750" height="760" fill="url(#sky)"/>
    <g fill="#fff" opacity=".07"><circle cx="640" cy="320" r="190"/><circle cx="640" cy="320" r="130"/><circle cx="40" cy="40" r="130"/></g>
    ${cloud(400, 350, 1, 0.18)}${sparkle(540, 300, 14)}${sparkle(716, 196, 12)}${lumiAt(632, 414, 0.92, 5)}`,
  )

/** The card shown when a translation is complete. The page writes its text on the lower half. */
const translationDone = () =>
  svg(
    600,
    460,
    `${gradient('card', [0, '#fff0c2'], [0.7, '#fff'])}<rect y="150" width="600" height="310" rx="44" fill="url(#card)"/>
    ${lumiAt(300, 300, 1.3)}${emoji('party-popper', 70, 196, 96)}${emoji('memo', 440, 200, 92)}${sparkle(130, 90, 20)}${sparkle(480, 70, 16)}`,
  )

/**
 * The covers are spread first, so an entry below would replace a cover with the same path.
 */
export const reading: Pictures = {
  ...articleCovers,
  // `pickerHeader` is called directly rather than through a helper that returns a function, so it
  // needs the arrow to put off the drawing.
  [homePath('e17c96434f924f488ab5bbdc510f7ffc')]: () =>
    pickerHeader(
      ['#ffd98f', '#fff2d6', '#7a3d00'],
      ['读故事，学英语', '选一个单元，和 Lumi 一起读'],
      `${lumiAt(590, 384, 0.95)}${emoji('open-book', 525, 290, 130)}${emoji('light-bulb', 462, 176, 58)}`,
    ),
  [homePath('67f3ce5f447b4edba1156ee567e57f7b')]: emojiIcon('closed-book'),
  [homePath('4cbc13f265b043dcab3b8845b1b036e2')]: emojiIcon('stopwatch'),
  [homePath('336e0cdeeb6048e29e5d6fc80e073065')]: emojiIcon('magnifying-glass-tilted-left'),
  [`${IMAGES}/yuedu/231rrr.png`]: emojiIcon('open-book'),
  [`${IMAGES}/lianliankan/4.png`]: emojiIcon('memo'),
  [homePath('b33e74e73e3a4b04a3dc498edc6e3b66')]: lineIcon('<path d="m18 10 14 14-14 14" stroke-width="5"/>'),
  [homePath('406ebaafaf4640e4a44170857d0dcad0')]: lineIcon(EYE),
  [homePath('b3378eba98d7470ebf492f27d61977b5')]: lineIcon(`${EYE}<path d="M8 41 40 7"/>`),
  [homePath('8b05b57b17da4e7dbcfb9b4359768bb5')]: exerciseButton('文章翻译', '一句一句译出来', 'writing-hand', 'orange', '#7a3d00'),
  [homePath('cd1ddaa14d0a4fb699026f102d97883d')]: exerciseButton('阅读练习', '看看读懂了没', 'open-book', 'blue', '#0b4a94'),
  [homePath('1fc3240dad1046baba9d14c47e78b5fe')]: exerciseButton('分句朗读', '大声读，得星星', 'studio-microphone', 'green', '#0a5a36'),
  [homePath('d0cda05461da4e97b1961e9967816c35')]: exerciseButton('句型分析', '把句子拆开看', 'puzzle-piece', 'purple', '#472c9e'),
  [homePath('d31c45b92a554b7eae43d9f5bc023dc8')]: translationDone,
  [`${IMAGES}/yuedu/result-sky.png`]: resultSky,
}
