/*
 * Draws the opening page and the result background of the vocabulary test. Both use the same book
 * shape: the opening page piles it into one stack per level, while the result shows two wide books
 * with Lumi on top. On the opening page the heights follow from GROUND_Y and the book height, and
 * topOf lets Lumi and the trophy rest on their stacks.
 */
import { emoji, svg, type Pictures } from '../draw'
import { gameTitle, meadow, rays, scene, sky } from './games'
import { cloud, decor, FONT, gradient, letterCard, lumiAt, place, sparkle } from './scenery'

/**
 * The height is the distance from one book to the next in a pile. The cover itself is 3 units
 * lower, which leaves a thin gap between books.
 */
const BOOK = { width: 104, height: 64 }

/** A closed book that lies flat, seen from its spine. */
const book = (colour: string, width = BOOK.width, title = '') =>
  `<rect width="${width}" height="${BOOK.height - 3}" rx="13" fill="${colour}"/><path d="M14 9h${width - 28}" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".45"/>
  <path d="M0 ${BOOK.height - 18}v2a13 13 0 0 0 13 13h${width - 26}a13 13 0 0 0 13-13v-2z" fill="#06387a" opacity=".16"/>
  ${
    title
      ? `<text x="${width / 2}" y="44" text-anchor="middle" font-family="${FONT}" font-size="34" font-weight="800" fill="#fff">${title}</text>`
      : `<path d="M16 22v18M${width - 16} 22v18" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".6"/>`
  }`

/** The levels of the test, from easy to hard. Each is a stack of books in two colours, and each stack is higher than the last. */
const STACKS: [title: string, colour: string, otherColour: string][] = [
  ['小学', '#2fb5a8', '#55c9bd'],
  ['初中', '#3f9cf6', '#6cb6fb'],
  ['高中', '#7a7bf0', '#9a9bf7'],
  ['四级', '#f2a01f', '#f9b94d'],
  ['六级', '#f57b3a', '#fb9a63'],
  ['雅思', '#ef5a6c', '#f77f8d'],
]
/**
 * Books are 104 wide, so 4 units separate the stacks. The six stacks span x = 53 to 697, and a
 * seventh would run from 701 to 805.
 */
const STACK_DISTANCE = 108
const GROUND_Y = 1312
/**
 * Stack 0 has two books and each later stack one more. Stack 5 has seven, so its top is at 1312 -
 * 7 * 64 = 864.
 */
const topOf = (stack: number) => GROUND_Y - (stack + 2) * BOOK.height

const stacks = () =>
  STACKS.map(([title, colour, otherColour], stack) =>
    Array.from({ length: stack + 2 }, (_, row) => {
      // Row 0 lies on the ground, so the top book is row stack + 1. Its stack + row is 2 * stack +
      // 1, always odd, so the book with the title always gets the level's first colour.
      const isTop = row === stack + 1
      // Lower books are nudged sideways by -4 to 4 units so that the pile looks uneven: rows 0 to
      // 4 move by -4, 0, 4, -2 and 2. The top book stays in line with its column.
      const shift = isTop ? 0 : ((stack * 5 + row * 7) % 5) * 2 - 4
      return place(
        book((stack + row) % 2 ? colour : otherColour, BOOK.width, isTop ? title : ''),
        53 + stack * STACK_DISTANCE + shift,
        GROUND_Y - (row + 1) * BOOK.height,
      )
    }).join(''),
  ).join('')

/**
 * The trophy and Lumi are tied to stacks 5 and 1 by fixed indexes, and their x values are fixed
 * too, so they need new numbers if levels are added or reordered.
 */
const intro = () =>
  scene(
    `${sky('#2f97f2', '#7cc8ff', '#d9f1ff')}${rays(760)}${cloud(-10, 210, 1, 0.8)}${cloud(600, 190, 0.9, 0.7)}${cloud(-180, 520, 1.1, 0.7)}${cloud(830, 480, 1.1, 0.7)}${cloud(300, 640, 0.8, 0.55)}
    ${gameTitle('词汇量测试', 370, 126, ['#ffe25e', '#ff9420'], '#c4560b')}
    <text x="375" y="500" text-anchor="middle" font-family="${FONT}" font-size="38" font-weight="700" letter-spacing="2" fill="#fff" stroke="#1f78cc" stroke-width="8" stroke-linejoin="round" paint-order="stroke">测一测，你认识多少单词</text>
    ${meadow(1130)}<ellipse cx="375" cy="${GROUND_Y}" rx="350" ry="22" fill="#3f7d2c" opacity=".25"/>${stacks()}
    ${emoji('trophy', 584, topOf(5) - 122, 126)}${sparkle(580, 740, 18)}${sparkle(716, 770, 14)}${sparkle(650, 690, 12)}
    ${letterCard('A', '#ff7466', 96, 720, -12, 104)}${letterCard('b', '#017af6', 262, 642, 9, 92)}${letterCard('C', '#22b573', 424, 712, -7, 84)}
    ${lumiAt(216, topOf(1) + 6, 1.05)}
    ${decor('bush', 30, 1330, 1.2)}${decor('daisies', 130, 1380, 1.4)}${decor('mushroom', 690, 1380, 1.5)}${decor('grass', 620, 1420, 1.3)}${decor('bush', 90, 1560, 1.5)}${decor('daisies', 300, 1560, 1.5)}${decor('grass', 470, 1550, 1.5)}${decor('bush', 660, 1580, 1.5)}`,
  )

/**
 * The hills and figures in result are placed for a width of 1200 with the middle at 600. Only the
 * frame, the sky and the rays follow this constant; the rays are shifted by 600 - 375 = 225.
 */
const RESULT_WIDTH = 1200

/** The background of the test's result. Phones show only its middle, so all figures stand there. */
const result = () =>
  svg(
    RESULT_WIDTH,
    800,
    `<defs>${gradient('dusk', [0, '#1c82ee'], [0.6, '#6bbcff'], [1, '#cdeaff'])}</defs><rect width="${RESULT_WIDTH}" height="800" fill="url(#dusk)"/>
    ${place(rays(0), RESULT_WIDTH / 2 - 375, 400)}${cloud(330, 250, 0.8, 0.65)}${cloud(760, 220, 0.8, 0.65)}${cloud(90, 330, 1.2, 0.7)}${cloud(980, 360, 1.2, 0.7)}
    <path d="M0 640C200 570 380 600 600 620S1000 570 1200 630V800H0z" fill="#a3df70"/><path d="M0 700C240 640 420 660 620 680S1020 640 1200 690V800H0z" fill="#7fce52"/>
    ${decor('tree', 150, 650, 1.4)}${decor('pine', 250, 630, 1.2)}${decor('blossom', 1060, 640, 1.4)}${decor('pine', 950, 625, 1.2)}${decor('bush', 385, 640, 1.2)}${decor('bush', 815, 636, 1.2)}
    <ellipse cx="600" cy="652" rx="250" ry="18" fill="#3f7d2c" opacity=".3"/>
    ${place(book('#f2a01f', 470), 365, 588)}${place(book('#3f9cf6', 420), 390, 524)}
    ${lumiAt(600, 532, 1.35)}${emoji('trophy', 682, 402, 130)}${emoji('sports-medal', 392, 404, 116)}
    ${sparkle(440, 370, 20)}${sparkle(770, 350, 22)}${sparkle(500, 300, 12)}${sparkle(712, 286, 12)}${sparkle(850, 460, 14)}${sparkle(360, 500, 12)}
    <path d="M0 790C300 744 900 744 1200 790V801H0z" fill="#fff"/>`,
  )

const IMAGES = 'data/front-end-assets/pomelind/images/cihui'

/** Pictures of the vocabulary test. */
export const vocabulary: Pictures = {
  [`${IMAGES}/fm.png`]: intro,
  [`${IMAGES}/sult.png`]: result,
}
