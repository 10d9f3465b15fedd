/*
 * Draws the pictures of a level's result: a pale background with confetti, and a scene with Lumi,
 * a trophy and a book. `confetti` returns a fragment that `resultBackground` puts over its paper
 * and circles. The stretching is set by replacing the first `<svg` in the finished text, so it
 * depends on `svg` writing its opening tag that way.
 */
import { emoji, svg, type Pictures } from '../draw'
import { lumi } from './level-map'

const HOME = 'data/front-end-assets/pomelind/images/home'

const confetti = (places: [x: number, y: number, colour: string][]) =>
  places
    .map(([x, y, colour], index) => {
      // Turns the scrap around its own corner (x, y), so it stays near its place: scrap 0 is
      // level, scrap 1 turned by 37 degrees, scrap 2 by 74.
      const turn = `transform="rotate(${index * 37} ${x} ${y})"`
      // The index varies the shape without chance, so the picture is the same every time. Scrap 0
      // is 15 x 9 and almost an ellipse, scrap 1 a square with small corners, and scrap 3 a square
      // with a radius of 7, nearly a disc.
      return `<rect x="${x}" y="${y}" width="15" height="${index % 2 ? 15 : 9}" rx="${index % 3 ? 3 : 7}" fill="${colour}" ${turn}/>`
    })
    .join('')

/** The background of a level's result and of its poster. It may be stretched to any height. */
const resultBackground = () =>
  svg(
    607,
    680,
    `<linearGradient id="paper" x2="0" y2="1"><stop stop-color="#cfe8ff"/><stop offset=".34" stop-color="#f2f9ff"/><stop offset=".6" stop-color="#fff"/></linearGradient>
    <rect width="607" height="680" fill="url(#paper)"/><g fill="#fff" opacity=".5"><circle cx="548" cy="34" r="92"/><circle cx="404" cy="-22" r="74"/><circle cx="24" cy="178" r="52"/></g>
    ${confetti([
      [392, 38, '#ffb02e'],
      [452, 84, '#f5659b'],
      [520, 30, '#42a5ff'],
      [566, 108, '#22b573'],
      [348, 96, '#a98bf5'],
      [484, 140, '#ffd84d'],
    ])}`,
  ).replace('<svg', '<svg preserveAspectRatio="none"')

export const levelResult: Pictures = {
  [`${HOME}/d76f85dedbf947498f4b1c9948b2e56e.png`]: resultBackground,
  // Lumi's 200 units become 220 at a scale of 1.1, so x = 140 puts its middle at 250, half the
  // width. Trophy and book follow Lumi in the text and so lie in front of it.
  [`${HOME}/4d070424b9e74994ae214c5634a28097.png`]: () =>
    svg(
      500,
      400,
      `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#62b3ff"/><stop offset="1" stop-color="#c9e6ff"/></linearGradient>
      <rect width="500" height="400" fill="url(#sky)"/><g fill="#fff" opacity=".6"><ellipse cx="90" cy="92" rx="62" ry="22"/><ellipse cx="420" cy="60" rx="70" ry="24"/></g>
      <path d="M0 330q120-70 250-24t250-18v112H0z" fill="#8fd36a"/><path d="M0 366q150-50 290-14t210-10v58H0z" fill="#6fbf4c"/>
      <g transform="translate(140 104) scale(1.1)">${lumi}</g>${emoji('trophy', 332, 232, 96)}${emoji('open-book', 66, 246, 88)}
      <text x="250" y="84" font-size="56" font-family="sans-serif" font-weight="700" text-anchor="middle" fill="#fff">Lumetta</text>`,
    ),
}
