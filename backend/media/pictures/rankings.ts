/*
 * Draws the ranking banners, medals and region pictures as SVG text and exports them as a table
 * from asset path to drawing function. Nothing is drawn on import: an entry builds its picture
 * when called. The banners share one backdrop and pass in their own scene, while the region scenes
 * stay bare fragments so that one scene can serve both a coloured and a greyed picture. Painting
 * follows string order, so a part joined later covers the earlier ones. No randomness is used, and
 * each drawing comes out the same every time.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, FONT, gradient, letterCard, lumiAt, place, sparkle } from './scenery'

const IMAGES = 'data/front-end-assets/pomelind/images'

/**
 * Joins without a separator, and gives an empty string for a count of 0. `draw` gets indexes from
 * 0.
 */
const repeat = (count: number, draw: (index: number) => string) => Array.from({ length: count }, (_, index) => draw(index)).join('')

/** Beams from (x, y) that fade with the distance. */
const beams = (x: number, y: number, opacity: number) =>
  `<radialGradient id="beam" gradientUnits="userSpaceOnUse" cx="${x}" cy="${y}" r="480"><stop stop-color="#fff" stop-opacity="${opacity}"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
  <g fill="url(#beam)">${repeat(14, (beam) => `<path d="M${x} ${y}l-56-520h112z" transform="rotate(${(beam * 360) / 14} ${x} ${y})"/>`)}</g>`

/*
 * Banners of the ranking pages. A page covers the top with its title and tabs and the lower half with the podium, so the figures stand
 * between them.
 */

function banner(height: number, [top, bottom]: [string, string], scene: string) {
  // The remainders scatter the stars without randomness: star 3 gets x = 30 + 789 % 700 = 119 and
  // y = 180 + 213 = 393. Sizes cycle through 6, 10 and 14.
  const sparkles = repeat(12, (star) => sparkle(30 + ((star * 263) % 700), 180 + ((star * 71) % 230), 6 + (star % 3) * 4, 0.75))
  return svg(
    750,
    height,
    `<defs>${gradient('sky', [0, top], [1, bottom])}</defs><rect width="750" height="${height}" fill="url(#sky)"/>
    ${beams(375, height - 400, 0.22)}${sparkles}${scene}`,
  )
}

const wordBanner = () =>
  banner(
    819,
    ['#0b4fc4', '#1f7bea'],
    emoji('trophy', 310, 292, 130) +
      lumiAt(140, 466, 0.72, -4) +
      letterCard('A', '#ff8a1f', 540, 400, -12, 70) +
      letterCard('B', '#1f7bea', 618, 350, 8, 62) +
      letterCard('C', '#19a866', 676, 420, 16, 56),
  )

const invitationBanner = () =>
  banner(
    748,
    ['#b92b3c', '#e2622b'],
    emoji('crown', 327, 282, 96) + lumiAt(610, 426, 0.62, 4) + emoji('party-popper', 58, 322, 96) + emoji('wrapped-gift', 156, 350, 76),
  )

/** A tall house that stands at (x, 0). */
function tower(x: number, width: number, height: number, wall: string, windowColour = '#ffe58a') {
  // A window is 10 wide with a gap of 8, hence the step of 18. A width of 62 gives floor(52 / 18)
  // = 2 columns.
  const columns = Math.floor((width - 10) / 18)
  // Centres the columns. The added 8 makes up for the gap that the last column lacks: with a width
  // of 62 and 2 columns, the margin is (62 - 36 + 8) / 2 = 17 on both sides.
  const left = x + (width - columns * 18 + 8) / 2
  const windows = repeat(columns * Math.floor((height - 20) / 24), (pane) => {
    // Dims some panes in a fixed pattern that shifts with x. At x = 48, panes 0 to 4 give 3, 0, 2,
    // 4 and 1, so panes 1 and 4 are dim.
    const opacity = (pane * 7 + x) % 5 < 2 ? 0.25 : 1
    return `<rect x="${left + (pane % columns) * 18}" y="${14 - height + Math.floor(pane / columns) * 24}" width="10" height="13" rx="2" fill="${windowColour}" opacity="${opacity}"/>`
  })
  // The wall reaches 8 below the ground line, which puts its rounded lower corners under y = 0.
  return `<rect x="${x}" y="${-height}" width="${width}" height="${height + 8}" rx="6" fill="${wall}"/>${windows}`
}

function cityBanner() {
  // Both rows start left of the picture and end right of x = 750, so no edge stays bare: the last
  // far tower spans 696 to 758, the last near one 690 to 760.
  const far = repeat(11, (house) => tower(house * 72 - 24, 62, 150 + ((house * 67) % 90), '#5a55cf', '#b9b6ff'))
  const near = repeat(9, (house) => tower(house * 88 - 14, 70, 90 + ((house * 53) % 80), '#2c2a8f'))
  // Mist covers the lower floors, as windows behind the podium would distract from it.
  const mist = `${gradient('mist', [0, '#4b46c6', 0], [0.17, '#4b46c6'], [1, '#5d5ce0'])}<rect y="316" width="750" height="432" fill="url(#mist)"/>`
  // Order matters here: near towers hide far ones, and the mist comes last to cover both. It is
  // opaque from 17% of its height, about y = 389, which is above the ground line at 416.
  return banner(748, ['#1d1f7a', '#6f6cf0'], emoji('crescent-moon', 620, 120, 76) + place(far + near, 0, 416) + mist)
}

/** Light, medium and dark colour of gold, silver and bronze. */
const METALS = [
  ['#fff3b8', '#ffc93c', '#9a5b00'],
  ['#ffffff', '#c3d1e3', '#4a5d78'],
  ['#ffe3c9', '#eda46a', '#853f0d'],
] as const

function rankMedal(rank: number) {
  // Ranks count from 1, so rank 2 reads the second row. The `!` silences the type check, and a
  // rank outside 1 to 3 would throw here.
  const [light, middle, dark] = METALS[rank - 1]!
  // Drawn once for the left side and mirrored for the right. The anchors 35 and 88 both lie 26.5
  // from the medal's middle at 61.5, so move them together.
  const wing = `<path d="M0 0C-14-4-26-14-29-30-34-16-31-8-24-2c-4 0-8-1-11-3 1 10 7 15 15 17-3 1-6 2-10 1 6 10 18 13 32 9z" fill="url(#metal)"/>`
  return svg(
    123,
    102,
    `<defs>${gradient('metal', [0, light], [1, middle])}</defs>${place(wing, 35, 50)}<g transform="translate(88 50) scale(-1 1)">${wing}</g>
    <path d="m42 72-6 28 13-6 8 7 4-24 5 24 8-7 13 6-6-28z" fill="#f0544f"/>
    <circle cx="61.5" cy="45" r="39" fill="${middle}"/><circle cx="61.5" cy="45" r="32" fill="url(#metal)" stroke="#fff" stroke-width="3"/>
    <text x="61.5" y="62" text-anchor="middle" font-family="${FONT}" font-size="48" font-weight="800" fill="${dark}">${rank}</text>`,
  )
}

/* The page with all medals. */

const medalPageSky = () =>
  svg(
    750,
    760,
    `<defs>${gradient('sky', [0, '#b4dbff'], [0.6, '#dceeff'], [1, '#f4f8fd'])}</defs><rect width="750" height="760" fill="url(#sky)"/>
    ${beams(567, 300, 0.7)}${cloud(-30, 130, 0.9, 0.6)}${cloud(640, 110, 0.7, 0.6)}
    ${sparkle(410, 220, 16, 1)}${sparkle(712, 390, 13, 1)}${sparkle(690, 200, 9, 1)}`,
  )

/** What a medal stands on. */
const pedestal = () =>
  svg(
    270,
    76,
    `<defs>${gradient('glass', [0, '#fff', 0.9], [1, '#fff', 0])}</defs><path d="M25 30h220l-14 46H39z" fill="url(#glass)"/>
    <ellipse cx="135" cy="30" rx="110" ry="20" fill="#fff"/><ellipse cx="135" cy="30" rx="88" ry="13" fill="#dceeff"/>`,
  )

/* The kinds of region for which there are rankings. */

const hill = (colour: string) => `<ellipse cx="170" cy="300" rx="200" ry="76" fill="${colour}"/>`

/**
 * The keys become part of the file names. In each scene the place of the hill in the sum decides
 * what it hides: parts before it lose their foot behind it, parts after it stand in front.
 */
const REGIONS = {
  province: () =>
    cloud(190, 30, 0.6) +
    emoji('sun', 44, 34, 68) +
    emoji('snow-capped-mountain', 104, 62, 190) +
    hill('#f5bd62') +
    emoji('classical-building', 40, 136, 112),
  city: () =>
    cloud(10, 50, 0.6) +
    place(tower(48, 64, 120, '#6aaef5', '#fff') + tower(196, 70, 150, '#6aaef5', '#fff') + tower(116, 84, 204, '#2a7be0'), 0, 240) +
    hill('#8cc4fa') +
    emoji('bus', 176, 186, 66),
  district: () =>
    cloud(30, 36, 0.6) +
    emoji('deciduous-tree', 190, 112, 116) +
    hill('#7fd6a0') +
    emoji('house', 72, 92, 150) +
    emoji('tulip', 34, 200, 48),
}

const greyed = (drawing: string) =>
  `<filter id="grey"><feColorMatrix type="saturate" values="0"/></filter><g filter="url(#grey)" opacity=".5">${drawing}</g>`

/**
 * Each region yields two paths, for example `city/province-active.png` in colour and
 * `city/province.png` greyed. A new region therefore needs just an entry in `REGIONS`.
 */
export const rankingPictures: Pictures = {
  [`${IMAGES}/bangdan/banner1.png`]: cityBanner,
  [`${IMAGES}/bangdan/banner2.png`]: invitationBanner,
  [`${IMAGES}/bangdan/banner3.png`]: wordBanner,
  ...Object.fromEntries([1, 2, 3].map((rank) => [`${IMAGES}/bangdan/${rank}.png`, () => rankMedal(rank)])),
  [`${IMAGES}/me/badge/bg.png`]: medalPageSky,
  [`${IMAGES}/me/badge/detail/reflection.png`]: pedestal,
  ...Object.fromEntries(
    Object.entries(REGIONS).flatMap(([level, scene]) => [
      [`${IMAGES}/city/${level}-active.png`, () => svg(300, 260, scene())],
      [`${IMAGES}/city/${level}.png`, () => svg(300, 260, greyed(scene()))],
    ]),
  ),
}
