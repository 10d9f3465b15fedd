/*
 * Draws the medals, won and not yet won, together with the celebration behind a new one and the
 * small signs for rewards and progress. A medal's level is its index in `MEDALS`, which sets its
 * emoji, its colours, its number of stars and its file names, so moving a row changes them
 * together. `medal` takes its wavy rim from `edge` and swaps the colours for `GREY` while the
 * medal isn't won. `medals` creates the paths for each level from the same table, so a new row
 * there brings its pictures with it.
 */
import { emoji, svg, type Pictures } from '../draw'

const IMAGES = 'data/front-end-assets/pomelind/images/me'

/** The emoji and the colours of each medal, from the lowest level to the highest. */
const MEDALS: [emojiName: string, light: string, middle: string, dark: string][] = [
  ['open-book', '#FFE3C4', '#E8A468', '#B56A2E'],
  ['shield', '#FFE0B8', '#E2934A', '#A75A1E'],
  ['glowing-star', '#F3F7FC', '#B9C8DA', '#7D90A8'],
  ['rocket', '#EAF4FF', '#9CC3EC', '#4F86BF'],
  ['gem-stone', '#FFF3B8', '#FFC93C', '#D98C09'],
  ['snow-capped-mountain', '#FFEFA0', '#FFB921', '#C97700'],
  ['magic-wand', '#E9DEFF', '#A98BF5', '#6A48C9'],
  ['high-voltage', '#FFD9E2', '#F5748F', '#C0365A'],
  ['graduation-cap', '#C9F6EE', '#45CDB8', '#128A7C'],
  ['crown', '#FFF0A8', '#FF9F2E', '#E0451F'],
]

/**
 * In the same order as the colours in `MEDALS`: light, middle, dark. `as const` makes it a tuple
 * of three, so it can stand in for them in `medal`.
 */
const GREY = ['#F3F5F8', '#CBD2DC', '#9AA5B4'] as const

/** The wavy outline of a medal, with its middle at (160, 140). */
function edge(radius: number, waves: number) {
  // Two points for each wave, one outside and one inside. The number is therefore even, and the
  // last point, an inner one, meets the first, an outer one, without breaking the rhythm.
  const points = Array.from({ length: waves * 2 }, (_, index) => {
    const angle = (Math.PI * index) / waves
    // The rim swings by 7 on either side of `radius`. With 118 the points lie at 125 and 111 from
    // the middle.
    const reach = radius + (index % 2 ? -7 : 7)
    // Sine for x and minus cosine for y start at the top and go clockwise. edge(118, 20) begins
    // with "160.0 15.0" and goes on 9 degrees later with "177.4 30.4".
    return `${(160 + reach * Math.sin(angle)).toFixed(1)} ${(140 - reach * Math.cos(angle)).toFixed(1)}`
  })
  // The points are joined by straight lines, so the edge looks wavy through their number and the
  // round joins of the stroke in `medal`.
  return `M${points.join('L')}Z`
}

/**
 * Builds one medal of 320 x 320. `isWon` decides two things: the colours of the metal and the
 * ribbon, and whether the emoji and the stars go through the grey filter, which takes out their
 * colour and makes them paler.
 */
function medal(level: number, isWon: boolean) {
  // `level` must be an index of `MEDALS`. The `!` quiets the compiler only: for another number
  // there is no row, and taking it apart throws.
  const [emojiName, ...metal] = MEDALS[level]!
  const [light, middle, dark] = isWon ? metal : GREY
  // One more star every second level: levels 0 and 1 have one, 2 and 3 two, and 8 and 9 five.
  const stars = Math.floor(level / 2) + 1
  // The stars stand in an arc along the lower edge.
  const star = (index: number) => {
    // Spreads the stars evenly around 0, which is straight down. Three stars get -0.31, 0 and 0.31
    // radians, and a single star gets 0.
    const angle = (index - (stars - 1) / 2) * 0.31
    // 149 and 126 are the middle of the face, (160, 137), less half a star of 22. At angle 0 the
    // star's middle is at (160, 211). As 74 + 11 is less than the face's radius of 91, the stars
    // stay on the face.
    return emoji('star', 149 + 74 * Math.sin(angle), 126 + 74 * Math.cos(angle), 22)
  }
  // The ribbon comes before the wavy disc, which hides its upper ends.
  return svg(
    320,
    320,
    `<defs><linearGradient id="m" x2=".7" y2="1"><stop stop-color="${light}"/><stop offset=".5" stop-color="${middle}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
    <linearGradient id="r" x2="0" y2="1"><stop stop-color="${dark}"/><stop offset="1" stop-color="${middle}"/></linearGradient>
    <filter id="grey"><feColorMatrix type="saturate" values="0"/><feComponentTransfer><feFuncA type="linear" slope=".55"/></feComponentTransfer></filter></defs>
    <ellipse cx="160" cy="306" rx="72" ry="8" fill="#12345A" opacity=".12"/>
    <path d="M96 210 70 292l34-8 20 22 24-82zM224 210l26 82-34-8-20 22-24-82z" fill="url(#r)"/>
    <path d="${edge(118, 20)}" fill="url(#m)" stroke="${dark}" stroke-opacity=".35" stroke-width="3" stroke-linejoin="round"/>
    <circle cx="160" cy="140" r="94" fill="${dark}" opacity=".45"/><circle cx="160" cy="137" r="91" fill="${light}"/>
    <circle cx="160" cy="137" r="91" fill="none" stroke="#fff" stroke-width="5" opacity=".8"/>
    <g${isWon ? '' : ' filter="url(#grey)"'}>${emoji(emojiName, 110, 68, 100)}${Array.from({ length: stars }, (_, index) => star(index)).join('')}</g>
    <path d="M88 96a84 84 0 0 1 60-42" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" opacity=".75"/>`,
  )
}

/** Rays and confetti behind a new medal, for a dark background. */
function celebration() {
  // 16 rays at 22.5 degrees fill the circle. They are 620 long and leave the picture, but the
  // gradient is fixed to the same middle and fades to nothing at 375, so their ends aren't seen.
  const rays = Array.from({ length: 16 }, (_, ray) => `<path d="M375 360 345 -260h60z" transform="rotate(${ray * 22.5} 375 360)"/>`)
  const scraps = Array.from({ length: 26 }, (_, index) => {
    // The remainders scatter the scraps without chance, so the picture stays the same. Scrap 8
    // gets 1384 % 750 = 634 and 807 % 700 = 107.
    const [x, y] = [(index * 173) % 750, (index * 97 + 31) % 700]
    const colour = ['#FFD34E', '#FF8FA3', '#7FD6FF', '#9BE7B0'][index % 4]
    return `<rect x="${x}" y="${y}" width="14" height="8" rx="3" fill="${colour}" transform="rotate(${index * 41} ${x} ${y})"/>`
  })
  return svg(
    750,
    750,
    `<defs><radialGradient id="l" gradientUnits="userSpaceOnUse" cx="375" cy="360" r="375"><stop stop-color="#FFE9A6" stop-opacity=".75"/><stop offset=".55" stop-color="#8CC6FF" stop-opacity=".28"/><stop offset="1" stop-color="#8CC6FF" stop-opacity="0"/></radialGradient></defs>
    <circle cx="375" cy="360" r="375" fill="url(#l)"/><g fill="url(#l)">${rays.join('')}</g>${scraps.join('')}`,
  )
}

/**
 * The white disc has an opacity of .16, so it needs a darker background to be seen. The emoji is
 * centred: 18 + 60 / 2 = 48.
 */
const emojiDisc = (name: string) => svg(96, 96, `<circle cx="48" cy="48" r="46" fill="#fff" opacity=".16"/>${emoji(name, 18, 18, 60)}`)

/** The reward of a medal: the larger it is, the more coins. */
const coins = (places: [x: number, y: number][]) => svg(120, 120, places.map(([x, y]) => emoji('coin', x, y, 62)).join(''))

/** A step on the progress line below the rewards. */
const step = (colour: string, sign: string) =>
  svg(
    48,
    48,
    `<circle cx="24" cy="24" r="21" fill="${colour}" stroke="#fff" stroke-width="4"/><g fill="none" stroke="#fff" stroke-width="4.5" stroke-linecap="round" stroke-linejoin="round">${sign}</g>`,
  )
/**
 * Has no stroke of its own: colour and width come from the group in `step`, whose 48 x 48
 * coordinates it uses.
 */
const TICK = '<path d="m15 25 6 6 12-13"/>'
/**
 * The body sets its own fill, because the group in `step` has none and would leave an outline.
 */
const PADLOCK = '<path d="M18 22v-4a6 6 0 0 1 12 0v4"/><rect x="16" y="22" width="16" height="11" rx="2" fill="#fff"/>'

/**
 * Four paths for each level. Three show the won medal, and `badge/model-0.png`, without "-active",
 * is the grey one.
 */
export const medals: Pictures = {
  ...Object.fromEntries(
    MEDALS.flatMap((_, level) => [
      [`${IMAGES}/medal/model-${level}.png`, () => medal(level, true)],
      [`${IMAGES}/badge/detail/model-${level}.png`, () => medal(level, true)],
      [`${IMAGES}/badge/model-${level}-active.png`, () => medal(level, true)],
      [`${IMAGES}/badge/model-${level}.png`, () => medal(level, false)],
    ]),
  ),
  [`${IMAGES}/badge/detail/bg.png`]: celebration,
  [`${IMAGES}/badge/detail/word.png`]: () => emojiDisc('input-latin-letters'),
  [`${IMAGES}/badge/detail/sentence.png`]: () => emojiDisc('speech-balloon'),
  [`${IMAGES}/badge/detail/read.png`]: () => emojiDisc('open-book'),
  [`${IMAGES}/badge/left.png`]: () => coins([[29, 29]]),
  // Later coins cover earlier ones, so the upper coin, listed last, lies over the two below it.
  [`${IMAGES}/badge/center.png`]: () => coins([[8, 40], [50, 40], [29, 12]]), // prettier-ignore
  [`${IMAGES}/badge/right.png`]: () => coins([[2, 4], [56, 4], [29, 18], [0, 48], [58, 48], [29, 58]]), // prettier-ignore
  [`${IMAGES}/badge/right-pass.png`]: () => step('#FFB21E', TICK),
  [`${IMAGES}/badge/pass.png`]: () => step('#34C77B', TICK),
  [`${IMAGES}/badge/lock.png`]: () => step('#8FA3BF', PADLOCK),
}
