/*
 * Draws the sky, the banner and the menu icons of the tab with the user's own pages. The two large
 * pictures are put together from fragments that the scenery helpers return, and what comes later
 * in the text covers what comes before. The icons share one form and come from the table
 * `MENU_ICONS`. `me` joins both groups into one record of full paths and functions.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, emojiTile, FONT, gradient, letterCard, lumiAt, sparkle, type TILE_COLOURS } from './scenery'

/**
 * Stops above `me` and `home`, because the pictures belong to both folders.
 */
const IMAGES = 'data/front-end-assets/pomelind/images'

/** The sky behind the parent's name. Its lower edge has the page's background colour. */
const sky = () =>
  svg(
    750,
    638,
    `<defs>${gradient('sky', [0, '#0060cc'], [0.42, '#0d70e2'], [0.76, '#a5d1ff'], [1, '#f4f8fd'])}</defs>
    <path fill="url(#sky)" d="M0 0h750v638H0z"/>
    <g fill="#fff" opacity=".1"><circle cx="640" cy="90" r="190"/><circle cx="640" cy="90" r="120"/><circle cx="60" cy="430" r="130"/></g>
    ${cloud(420, 176, 0.6, 0.35)}${cloud(590, 318, 1, 0.5)}${cloud(-40, 340, 1.1, 0.45)}${cloud(270, 352, 0.8, 0.35)}
    ${sparkle(396, 214, 10)}${sparkle(706, 200, 12)}${sparkle(330, 160, 7)}`,
  )

/** The banner between today's numbers and the menu. */
const banner = () =>
  svg(
    690,
    299,
    `<defs>${gradient('ground', [0, '#ffe7a8'], [1, '#ffc46b'])}${gradient('hill', [0, '#ffd27d'], [1, '#ffb04d'])}</defs>
    <path fill="url(#ground)" d="M0 0h690v299H0z"/><g fill="#fff" opacity=".28"><circle cx="540" cy="150" r="150"/><circle cx="540" cy="150" r="104"/></g>
    <path d="M0 262c130-50 250 10 380-8s210-44 310-20v65H0z" fill="url(#hill)"/>
    ${emoji('books', 596, 186, 84)}${lumiAt(530, 272, 0.98)}${emoji('trophy', 396, 194, 74)}
    ${letterCard('A', '#017af6', 420, 88, -12, 62)}${letterCard('b', '#22b573', 640, 84, 12, 56)}
    ${sparkle(470, 42, 12)}${sparkle(604, 38, 9)}${sparkle(352, 62, 9)}
    <g font-family="${FONT}" fill="#8a4a08"><text x="42" y="106" font-size="46" font-weight="800">单词不费力</text><text x="42" y="168" font-size="46" font-weight="800">考试更给力</text>
    <text x="44" y="218" font-size="25" font-weight="600" opacity=".75">Little by little, every day.</text></g>`,
  )

/**
 * The key is the path below `IMAGES` without its ending, and the value holds the arguments of
 * `emojiTile` in their order, since it is spread into the call. 'me/myOrder' becomes
 * `me/myOrder.png`, drawn by emojiTile('receipt', 'blue'). The compiler checks the colour against
 * `TILE_COLOURS`, but accepts any text as the emoji's name.
 */
const MENU_ICONS: Record<string, [emojiName: string, colour: keyof typeof TILE_COLOURS]> = {
  'me/myOrder': ['receipt', 'blue'],
  'me/myWallet': ['purse', 'red'],
  'home/edfd29cd534b4ec1be8c3e9dd4efc1f2': ['wrapped-gift', 'orange'],
  'me/myModel': ['sports-medal', 'teal'],
  'me/MyCourses': ['graduation-cap', 'purple'],
  'me/InstitutionalCourses': ['school', 'green'],
  'home/menu-introduction': ['compass', 'blue'],
  'home/menu-cities': ['cityscape-at-dusk', 'red'],
  'home/menu-ranking': ['trophy', 'purple'],
  'me/settings': ['gear', 'teal'],
}

/**
 * The icons are spread last, so a menu entry with the path of the sky or the banner, such as
 * 'me/bg', would replace that picture without an error.
 */
export const me: Pictures = {
  [`${IMAGES}/me/bg.png`]: sky,
  [`${IMAGES}/home/44e78188e62e4eb2bfea13f2cf58ea07.png`]: banner,
  ...Object.fromEntries(Object.entries(MENU_ICONS).map(([name, icon]) => [`${IMAGES}/${name}.png`, () => emojiTile(...icon)])),
}
