/*
 * Draws the pictures of the check-in dialog and of the home tab, one of them animated. `coin`,
 * `rays` and `lumi` are fragments around or beside an origin, which `place` or a group moves into
 * a picture. In `flight`, the flame's position and its flicker sit on two nested groups, because
 * an animated transform replaces the one on its own element. The lines of wind travel from -120 to
 * 480 in a picture 420 wide, so they begin and end out of sight and the jump back doesn't show.
 */
import { emoji, svg, type Pictures } from '../draw'
import { lumi } from './level-map'

/** A coin with a star on it, 120 x 120. `id` is that of its gradient. */
const coin = (id: string, [light, dark, rim, star]: [string, string, string, string]) =>
  `<linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
  <circle cx="60" cy="64" r="50" fill="${rim}"/><circle cx="60" cy="58" r="50" fill="url(#${id})"/>
  <circle cx="60" cy="58" r="38" fill="none" stroke="${rim}" stroke-width="4" opacity=".55"/>
  <path d="M60 33l8 16.500 18 2.500-13 12.500 3.100 18L60 74l-16.100 8.500 3.100-18L34 52l18-2.500z" fill="${star}"/>
  <path d="M26 46q6-16 20-23" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".8"/>`

/**
 * Carries its gradient with it. A picture with several gold coins repeats the id `gold`, which
 * does no harm because the repeated gradients are equal.
 */
export const gold = coin('gold', ['#ffe27a', '#ffb62e', '#f08c14', '#fff6cf'])
/**
 * Needs an id other than `gold`: in a picture with both coins, one would otherwise take the
 * colours of the other.
 */
const dim = coin('dim', ['#f6e9d2', '#e8d3b0', '#d3b98f', '#fffaf0'])

/**
 * Scales first and moves afterwards, so the drawing's origin lands exactly on (x, y). A coin of
 * 120 placed at (390, 44) with size 0.42 is 50.4 wide and ends at x = 440.4. The drawing is the
 * last argument here, but the first one of the `place` in ./scenery.
 */
const place = (x: number, y: number, size: number, drawing: string) => `<g transform="translate(${x} ${y}) scale(${size})">${drawing}</g>`

/**
 * 12 rays, 30 degrees apart, with their tips at the origin, so the group in `card` decides where
 * their middle is. They are built once, when the module loads. With a length of 740 they run past
 * the sky, and the white ground that `card` draws later covers their lower part.
 */
const rays = Array.from({ length: 12 }, (_, ray) => `<path d="M0 0L-60 -740H60z" transform="rotate(${ray * 30})"/>`).join('')

/** The card of the daily check-in. */
const card = () =>
  svg(
    640,
    1000,
    `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#9fd4ff"/><stop offset="1" stop-color="#e6f4ff"/></linearGradient>
    <path d="M0 0h640v1000H0z" fill="#fff"/><path d="M0 0h640v330H0z" fill="url(#sky)"/>
    <g transform="translate(510 140)" fill="#fff" opacity=".28">${rays}</g>
    <g fill="#fff" opacity=".75"><circle cx="330" cy="226" r="34"/><circle cx="372" cy="214" r="44"/><circle cx="418" cy="232" r="32"/></g>
    <path d="M0 262q160-44 330-18t310-10v766H0z" fill="#fff"/>
    ${place(418, 40, 0.95, lumi)}
    ${place(390, 44, 0.42, gold)}${place(572, 28, 0.34, gold)}${place(368, 148, 0.3, gold)}
    <g transform="rotate(-10 590 190)">${place(548, 172, 0.62, gold)}</g>`,
  )

/** Makes a flame flicker, by changing its size. */
const flicker = (values: string, seconds: number) =>
  `<animateTransform attributeName="transform" type="scale" values="${values}" dur="${seconds}s" repeatCount="indefinite"/>`

/** A line that passes from left to right. */
const wind = (y: number, length: number, seconds: number) =>
  `<path d="M0 ${y}h${length}"><animateTransform attributeName="transform" type="translate" values="-120 0;480 0" dur="${seconds}s" repeatCount="indefinite"/></path>`

/** Lumi on a rocket that flies to the left. */
const flight = () =>
  svg(
    420,
    320,
    `<linearGradient id="hull" x2="0" y2="1"><stop stop-color="#fff"/><stop offset=".6" stop-color="#e4f0fc"/><stop offset="1" stop-color="#b4d2f0"/></linearGradient>
    <g stroke="#a9d3fb" stroke-width="7" stroke-linecap="round">${wind(60, 70, 1.1)}${wind(150, 46, 0.8)}${wind(292, 90, 1.3)}</g>
    <g><animateTransform attributeName="transform" type="translate" values="0 0;-4 -9;0 0;3 5;0 0" dur="1.8s" repeatCount="indefinite"/>
      <g transform="translate(318 236)"><g>${flicker('1 1;1.25 .86;.9 1.08;1 1', 0.35)}<path d="M0-26q58 0 84 26Q58 26 0 26z" fill="#ff8a2a"/><path d="M0-15q34 0 50 15Q34 15 0 15z" fill="#ffe066"/></g></g>
      <g transform="translate(118 8) rotate(-8 90 115) scale(.92)">${lumi}</g>
      <path d="M262 196l62-36q10-4 8 8l-12 40zM262 276l62 36q10 4 8-8l-12-40z" fill="#0565cc"/>
      <path d="M36 236q70-58 178-58 70 0 112 26v64q-42 26-112 26-108 0-178-58z" fill="url(#hull)"/>
      <path d="M36 236q34-28 80-43 12 43 0 86-46-15-80-43z" fill="#017af6"/>
      <path d="M300 190q14 6 26 14v64q-12 8-26 14 10-46 0-92z" fill="#ffb62e"/>
      <circle cx="176" cy="236" r="25" fill="#017af6"/><circle cx="176" cy="236" r="17" fill="#bfe4ff"/><path d="M166 232q3-8 11-9" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none"/>
      <path d="M150 196q60-10 120 0" stroke="#fff" stroke-width="7" stroke-linecap="round" fill="none"/>
    </g>`,
  )

/**
 * The keys keep their folder and ending, since both differ: the animated flight has the ending
 * .gif. In `gift.png` two coins come before the gift and one after it, so the gift stands among
 * them.
 */
const drawings: Pictures = {
  'checkin/card.png': card,
  'checkin/coin.png': () => svg(120, 120, gold),
  'checkin/coin-dim.png': () => svg(120, 120, dim),
  'checkin/gift.png': () =>
    svg(
      140,
      140,
      `${place(2, 66, 0.5, gold)}${place(84, 74, 0.46, gold)}${emoji('wrapped-gift', 20, 14, 104)}${place(48, 96, 0.36, gold)}`,
    ),
  'home/memo.png': () => svg(120, 120, `<circle cx="60" cy="60" r="60" fill="#fff"/>${emoji('memo', 28, 26, 66)}`),
  'home/4c0434956d6a4e25a73ee9068fcbdc12.gif': flight,
}

/** Pictures of the dialogs over the home tab. */
export const overlays: Pictures = Object.fromEntries(
  Object.entries(drawings).map(([name, draw]) => [`data/front-end-assets/pomelind/images/${name}`, draw]),
)
