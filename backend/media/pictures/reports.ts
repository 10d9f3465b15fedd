/*
 * Draws the medals, icons and backgrounds of the report pages as SVG. Medals are put together from
 * a shape, two colours and a sign, and these parts agree on one middle at (48, 42), so any sign
 * fits either shape. The drawings are first listed under short names, and the export then adds the
 * common folder to each. The constants for shapes and signs are read while that list is built, so
 * they must stay above it.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, emojiTile, gradient, lumiAt, place, sparkle } from './scenery'

const IMAGES = 'data/front-end-assets/parents/static/imgs'

/**
 * The outline is centred on (0, 0) with its top point 20 away, which lets `star` position and
 * scale it freely.
 */
const STAR = 'M0-20 6.200-7.500 20-5.500 10 4.300 12.400 18 0 11.500-12.400 18-10 4.300-20-5.500-6.200-7.500z'
/**
 * The outline stroke scales along with the star and adds 2 units at the edge before scaling, so
 * the half width is 22 times `scale`.
 */
const star = (x: number, y: number, scale: number) =>
  place(`<path d="${STAR}" fill="#fff" stroke="#fff" stroke-width="4" stroke-linejoin="round"/>`, x, y, scale)

/* Signs on the medals, from the lowest to the highest. The dash stands for no medal. */
const DOT = '<circle cx="48" cy="42" r="9" fill="#fff"/>'
const DASH = '<path d="M37 42h22" stroke="#fff" stroke-width="7" stroke-linecap="round"/>'
const ONE_STAR = star(48, 42, 0.85)
/**
 * The scale keeps the two apart: each reaches 22 × 0.52 = 11.4 from its middle, just under the 12
 * that separate it from x = 48.
 */
const TWO_STARS = star(36, 42, 0.52) + star(60, 42, 0.52)
/**
 * One star above two. At 0.46 each reaches about 10.1 sideways, so the lower pair does not touch.
 */
const THREE_STARS = star(48, 30, 0.46) + star(36, 50, 0.46) + star(60, 50, 0.46)
const GEM = '<path d="M38 28h20l9 12-19 21-19-21z" fill="#fff" stroke="#fff" stroke-width="2" stroke-linejoin="round"/>'
const CROWN = '<path d="M33 55l-3-23 11 9 7-15 7 15 11-9-3 23z" fill="#fff" stroke="#fff" stroke-width="3" stroke-linejoin="round"/>'

/**
 * Neither shape sets a fill or stroke. They inherit the gradient and the golden rim from the group
 * in `medal`.
 */
const DISC = '<circle cx="48" cy="42" r="35"/>'
const SHIELD = '<path d="M48 5l33 17v39L48 79 15 61V22z"/>'

/**
 * The ribbon is painted first so that the shape hides its upper end, and the sign comes last. The
 * gradient id `face` can repeat because each medal is an SVG of its own.
 */
const medal = (shape: string, light: string, dark: string, sign: string) => () =>
  svg(
    96,
    96,
    `${gradient('face', [0, light], [1, dark])}<path d="M28 62 18 90l15-3 8 9 7-22 7 22 8-9 15 3-10-28z" fill="${dark}"/>
    <g fill="url(#face)" stroke="#ffe08a" stroke-width="6" stroke-linejoin="round">${shape}</g>${sign}`,
  )

/**
 * The even-odd rule turns the small circle into a hole. Its arc ends .01 beside its start, because
 * an arc that ends exactly where it starts is not drawn.
 */
const clamp = () =>
  svg(
    360,
    96,
    `${gradient('steel', [0, '#6db4ff'], [1, '#1a74e0'])}<rect x="30" y="50" width="300" height="44" rx="20" fill="#06387a" opacity=".14"/>
    <path fill="url(#steel)" fill-rule="evenodd" d="M62 32h80a39 39 0 0 1 76 0h80a34 34 0 0 1 34 34v6a14 14 0 0 1-14 14H42a14 14 0 0 1-14-14v-6a34 34 0 0 1 34-34zM180 14a12 12 0 1 0 .01 0z"/>
    <path d="M110 62h140" stroke="#fff" stroke-opacity=".55" stroke-width="7" stroke-linecap="round"/>
    <g fill="#dff0ff"><circle cx="66" cy="61" r="7"/><circle cx="294" cy="61" r="7"/></g>`,
  )

const overviewGround = () =>
  svg(
    648,
    300,
    `${gradient('sky', [0, '#cfe7ff'], [1, '#e9f5ff'])}<rect width="648" height="300" fill="url(#sky)"/>
    ${cloud(520, -14, 0.9, 0.5)}${cloud(-30, 170, 1.3, 0.7)}${cloud(500, 200, 1.2, 0.6)}${sparkle(34, 36, 12)}${sparkle(610, 112, 9)}`,
  )

const toggle = () =>
  svg(
    26,
    22,
    '<path d="M2 8h21l-6-6M24 14H3l6 6" fill="none" stroke="#0066d6" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>',
  )

/**
 * The number in a name does not select the same sign in both series: `li-ke-medal-1` has one star,
 * while `medal_1` has the dot.
 */
const drawings: Pictures = {
  'common/li-ke-medal-null.png': medal(DISC, '#cfd6e2', '#9aa5b8', DASH),
  'common/li-ke-medal-0.png': medal(DISC, '#3fe3dd', '#00aaa5', DOT),
  'common/li-ke-medal-1.png': medal(DISC, '#4fe6ae', '#04ad76', ONE_STAR),
  'common/li-ke-medal-2.png': medal(DISC, '#7fdf4e', '#36a814', TWO_STARS),
  'common/li-ke-medal-3.png': medal(DISC, '#ffa64d', '#ee6c00', THREE_STARS),
  'common/li-ke-medal-4.png': medal(DISC, '#bd7bfb', '#8519fc', GEM),
  'common/li-ke-medal-5.png': medal(DISC, '#ff6b8e', '#e80a45', CROWN),
  'common/medal_1.png': medal(SHIELD, '#a9d9cb', '#6fa899', DOT),
  'common/medal_2.png': medal(SHIELD, '#54daa7', '#1a9fb0', ONE_STAR),
  'common/medal_3.png': medal(SHIELD, '#7d9cf7', '#6a52dd', TWO_STARS),
  'common/medal_4.png': medal(SHIELD, '#ff948e', '#e2463e', CROWN),
  'common/icon-s-book.png': () => svg(32, 32, emoji('blue-book')),
  'common/toggle-icon.png': toggle,
  'paper/clamp-icon.png': clamp,
  'paper/icon-logo-1.png': () => svg(240, 260, lumiAt(116, 250, 1.08, -3) + emoji('trophy', 156, 172, 84)),
  'learnSituation/bg-1.png': overviewGround,
  'learnSituation/icon-1.png': () => emojiTile('check-mark-button', 'green'),
  'learnSituation/icon-2.png': () => emojiTile('alarm-clock', 'blue'),
  'learnSituation/icon-3.png': () => emojiTile('memo', 'orange'),
}

/**
 * Changes the keys alone: `common/toggle-icon.png` becomes the full path under `IMAGES`, and the
 * functions are passed on without being called.
 */
export const reportPictures: Pictures = Object.fromEntries(Object.entries(drawings).map(([name, draw]) => [`${IMAGES}/${name}`, draw]))
