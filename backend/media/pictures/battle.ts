/*
 * Draws the ranks, banners, icons, avatar rings and podium of the battle pages as SVG. Colours
 * travel as `Metal` triples, which the helpers turn into gradients, fills and edges, so one shape
 * serves several ranks or results. The table at the end maps paths to functions that draw on
 * demand. Gradient ids such as "m" are fixed, so each drawing that defines them needs an SVG of
 * its own: with two in one document, `url(#m)` would take the first.
 */
import { emoji, svg, type Pictures } from '../draw'
import { emojiTile, FONT, gradient, letterCard, lumiAt, place, sparkle } from './scenery'

/* Pictures of the pages before and after a battle: ranks, start page, result and ranking. */

const ASSETS = 'data/front-end-assets/pomelind'
const PK = `${ASSETS}/images/pk`

type Metal = readonly [light: string, middle: string, dark: string]

const GOLD: Metal = ['#FFF3B8', '#FFC93C', '#C97700']
const SILVER: Metal = ['#F6F9FE', '#B4C5E2', '#5F7BB6']
const BRONZE: Metal = ['#FBE3CC', '#E8A468', '#A85A22']

/** The emoji and the metal of each rank's shield, from the lowest rank to the highest. */
const RANKS: [emojiName: string, metal: Metal][] = [
  ['glowing-star', BRONZE],
  ['hammer-and-pick', ['#C5CFF8', '#6C779F', '#232A4A']],
  ['crossed-swords', SILVER],
  ['high-voltage', ['#C4E6FD', '#6FA8F7', '#2A5BC8']],
  ['graduation-cap', ['#E8CBFC', '#B07CF0', '#6A2FC4']],
  ['gem-stone', ['#FFE9A8', '#FBA96F', '#D9434F']],
  ['trophy', ['#FFC4BE', '#EE5A50', '#A01815']],
]

const metalGradient = (id: string, [light, middle, dark]: Metal) => gradient(id, [0, light], [0.5, middle], [1, dark])
/** Draws `left` twice: as it is, and mirrored on the right side of a picture of this `width`. */
const bothSides = (left: string, width: number) => `${left}<g transform="translate(${width}) scale(-1 1)">${left}</g>`

/**
 * The edge is painted before the fill, so only its outer half shows. At size 60 it is 10 wide, 5
 * of them visible, and the letters stand 5 further apart to make room.
 */
const boldText = (text: string, x: number, y: number, size: number, edge: string) =>
  `<text x="${x}" y="${y}" text-anchor="middle" font-family="${FONT}" font-size="${size}" font-weight="900" letter-spacing="${size / 12}" fill="#fff" stroke="${edge}" stroke-width="${size / 6}" stroke-linejoin="round" paint-order="stroke">${text}</text>`

/**
 * Symmetric about x 160, the middle of the emblem. `emblem` draws it a second time at .78, moved
 * right by 160 * (1 - .78) = 35.2 to keep it centred.
 */
const SHIELD = 'M160 66c24 15 48 22 76 22v76c0 52-32 86-76 106-44-20-76-54-76-106V88c28 0 52-7 76-22z'

/** The shield of a rank, 320 wide. Higher ranks have larger wings, and the highest ones a crown. `rank` counts from 1. */
function emblem(rank: number) {
  // `rank` must be 1 to 7. Any other number finds no entry, and taking that apart throws.
  const [emojiName, metal] = RANKS[rank - 1]!
  const [light, middle, dark] = metal
  // Ranks 1 and 2 get 2 feathers per wing, 3 and 4 get 3, 5 and 6 get 4, and 7 gets 5.
  const feathers = Math.ceil(rank / 2) + 1
  // Feather 0 is the lowest and smallest, at y 196 with scale 0.72. Feather 4, the last one of
  // rank 7, is at y 144 with scale 1.12.
  const feather = (index: number) =>
    place(
      `<path d="M0 0C-20-26-70-30-104-18-86 10-40 22 0 0z" fill="url(#w)" stroke="${dark}" stroke-width="3" stroke-linejoin="round"/>`,
      112,
      196 - index * 13,
      0.72 + index * 0.1,
      -22 + index * 16,
    )
  // Counts down, so the lowest feather is drawn last and lies on top of those above it.
  const wing = Array.from({ length: feathers }, (_, index) => feather(feathers - 1 - index)).join('')
  // The row is `rank` * 21 wide and centred on 160. With 7 stars it runs from 86.5 to 233.5, still
  // inside the plate from 76 to 244.
  const stars = Array.from({ length: rank }, (_, index) => emoji('star', 160 - rank * 10.5 + index * 21, 249, 21)).join('')
  // The crown and the golden wings have different limits: the crown comes at rank 5, the gold at
  // rank 6. Wings are drawn before the shield, which covers their roots.
  return `<defs>${metalGradient('m', metal)}${gradient('w', [0, '#fff'], [1, rank > 5 ? GOLD[1] : middle])}${gradient('f', [0, '#fff'], [1, light])}</defs>
    ${bothSides(wing, 320)}${rank > 4 ? emoji('crown', 120, 4, 80) : ''}
    <path d="${SHIELD}" fill="url(#m)" stroke="${dark}" stroke-width="5" stroke-linejoin="round"/>
    <path d="${SHIELD}" transform="translate(35.200 36) scale(.78)" fill="url(#f)" stroke="${dark}" stroke-opacity=".5" stroke-width="5" stroke-linejoin="round"/>
    ${emoji(emojiName, 118, 118, 84)}
    ${bothSides(`<path d="M86 252H52l13 18-13 18h46z" fill="${dark}"/>`, 320)}
    <rect x="76" y="240" width="168" height="40" rx="10" fill="${dark}" stroke="${light}" stroke-width="3"/>${stars}`
}

/**
 * A saturation of 0 takes the colours away but keeps light and dark, so the emblem can still be
 * recognised.
 */
const greyed = (drawing: string) =>
  `<filter id="grey"><feColorMatrix type="saturate" values="0"/></filter><g filter="url(#grey)" opacity=".7">${drawing}</g>`

/** A ribbon with a word on it, in front of rays of light. `figures` stand on the ribbon. */
function banner(text: string, metal: Metal, figures: string) {
  const dark = metal[2]
  // The rays are about 25.7 degrees apart. Each is 180 long, but the glow that fills them fades
  // out at 160, so their tips stay invisible.
  const rays = Array.from({ length: 14 }, (_, ray) => `<path d="M300 160 278-20h44z" transform="rotate(${(ray * 360) / 14} 300 160)"/>`)
  // The figures are painted before the ribbon, which covers their lower ends. `userSpaceOnUse`
  // lets all rays share one glow around (300, 160) instead of fitting one to each ray. Words of up
  // to 2 characters get size 62, longer ones 52.
  return svg(
    600,
    320,
    `<defs>${gradient('r', [0, metal[1]], [1, dark])}<radialGradient id="l" gradientUnits="userSpaceOnUse" cx="300" cy="160" r="160"><stop stop-color="${metal[0]}" stop-opacity=".9"/><stop offset="1" stop-color="${metal[0]}" stop-opacity="0"/></radialGradient></defs>
    <g fill="url(#l)">${rays.join('')}</g>${figures}
    ${bothSides(`<path d="M140 212 52 228l30 36-18 46 100-20z" fill="${dark}" stroke="${metal[0]}" stroke-width="4" stroke-linejoin="round"/>`, 600)}
    <path d="M116 196q184-36 368 0l-10 92q-174-32-348 0z" fill="url(#r)" stroke="${metal[0]}" stroke-width="5" stroke-linejoin="round"/>
    ${boldText(text, 302, 247, text.length > 2 ? 52 : 62, dark)}${sparkle(130, 110, 18)}${sparkle(470, 84, 14)}${sparkle(500, 160, 10)}${sparkle(176, 46, 9)}`,
  )
}

const RED: Metal = ['#FFE9A6', '#FF7A4D', '#D5301F']
const SLATE: Metal = ['#DCE6F7', '#8497BD', '#485A82']
const GREEN: Metal = ['#DDFBEA', '#37C58B', '#0E8058']

const line = (path: string, colour = '#fff', width = 6) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const onDisc = (colour: string, sign: string) => svg(64, 64, `<circle cx="32" cy="32" r="30" fill="${colour}"/>${sign}`)

const NOTE = `${line('M28 41V21l16-4v20', '#fff', 4)}<circle cx="23.500" cy="42" r="6" fill="#fff"/><circle cx="39.500" cy="38" r="6" fill="#fff"/>`
const padlock = (bow: string, colour: string) =>
  svg(48, 48, `${line(bow, colour, 5)}<rect x="9" y="21" width="30" height="23" rx="6" fill="${colour}"/>${line('M24 30v5', '#fff', 4)}`)

function speaker(isPlaying: boolean) {
  // The second wave starts 0.2 seconds after the first, so the sound seems to travel outwards.
  // Unless `isPlaying` is set, no animation is added and both waves stay visible.
  const blink = (begin: number) =>
    `<animate attributeName="opacity" values=".1;1;1;.1" dur=".9s" begin="${begin}s" repeatCount="indefinite"/>`
  const waves = ['M39 25a10 10 0 0 1 0 14', 'M45 19a19 19 0 0 1 0 26'].map(
    (wave, index) => `<g>${line(wave, '#0068d6', 4)}${isPlaying ? blink(index * 0.2) : ''}</g>`,
  )
  return onDisc(
    '#e3f1ff',
    `<path d="M14 26h7l11-9v30l-11-9h-7z" fill="#0068d6" stroke="#0068d6" stroke-width="2" stroke-linejoin="round"/>${waves.join('')}`,
  )
}

/** A ring that the page draws around an avatar. The avatar is 140 wide, with its middle at (100, 130). */
const avatarFrame = (metal: Metal, top: string) =>
  svg(
    200,
    220,
    `<defs>${metalGradient('m', metal)}</defs><circle cx="100" cy="130" r="76" fill="#fff" fill-opacity=".2" stroke="url(#m)" stroke-width="14"/>${top}`,
  )

/**
 * The middle of the lower curve is at y 47, on the outer edge of the ring in `avatarFrame`: 130 -
 * 76 - 14 / 2. If the ring changes its size, this crown has to move too.
 */
const coronet = ([light, middle, dark]: Metal) =>
  `<path d="M72 52 66 20l20 14 14-22 14 22 20-14-6 32q-28-10-56 0z" fill="${middle}" stroke="${light}" stroke-width="3" stroke-linejoin="round"/><circle cx="100" cy="36" r="4" fill="${dark}"/>`

/**
 * The parameter `place` hides the imported function of that name here. The upper 24 units are the
 * lighter top face, and `height` includes them.
 */
const podiumBlock = (place: number, height: number, [light, middle, dark]: Metal) =>
  svg(
    230,
    height,
    `<defs>${gradient('b', [0, middle], [1, dark])}</defs><path d="M20 0h190l20 24H0z" fill="${light}"/><path d="M0 24h230V${height}H0z" fill="url(#b)"/>
    ${boldText(String(place), 118, height / 2 + 20, 64, dark)}`,
  )

const shareCard = () =>
  svg(
    500,
    400,
    `<defs>${gradient('s', [0, '#2F55D4'], [1, '#6A3FD0'])}</defs><rect width="500" height="400" fill="url(#s)"/>
    ${letterCard('P', '#017af6', 80, 190, -12)}${letterCard('K', '#f5483b', 424, 180, 12)}${lumiAt(210, 300, 1.15)}${emoji('trophy', 280, 170, 130)}
    ${sparkle(70, 70, 18)}${sparkle(420, 60, 14)}${boldText('看看我的PK战绩', 250, 366, 46, '#27208C')}`,
  )

/**
 * Returns the drawing function, so the table can hold the result without another arrow function.
 */
const emojiIcon = (emojiName: string) => () => svg(64, 64, emoji(emojiName, 0, 0, 64))

/**
 * Seven ranks give 21 entries: each emblem in colour, in grey and small. At scale 0.3, its 320 by
 * 300 become 96 by 90.
 */
export const battle: Pictures = {
  ...Object.fromEntries(
    RANKS.map((_, index) => index + 1).flatMap((rank) => [
      [`${ASSETS}/level/pk/pka${rank}.png`, () => svg(320, 300, emblem(rank))],
      [`${ASSETS}/level/pk/pk${rank}.png`, () => svg(320, 300, greyed(emblem(rank)))],
      [`${ASSETS}/level/pklv${rank}.png`, () => svg(96, 90, place(emblem(rank), 0, 0, 0.3))],
    ]),
  ),

  // The last two digits of the colour are its opacity: 33 in hexadecimal is 51 of 255, or 20 %.
  [`${PK}/music-on.png`]: () => onDisc('#ffffff33', NOTE),
  [`${PK}/music-off.png`]: () => onDisc('#ffffff33', `<g opacity=".6">${NOTE}</g>${line('M14 14l36 36', '#fff', 4)}`),
  [`${PK}/tile-ranking.png`]: () => emojiTile('trophy', 'blue'),
  [`${PK}/tile-record.png`]: () => emojiTile('sports-medal', 'purple'),
  [`${PK}/tile-notebook.png`]: () => emojiTile('notebook-with-decorative-cover', 'green'),
  [`${PK}/tile-coins.png`]: () => emojiTile('coin', 'teal'),
  [`${PK}/mode-quick.png`]: () =>
    svg(
      260,
      220,
      `<circle cx="110" cy="118" r="92" fill="#fff" opacity=".8"/>${emoji('high-voltage', 150, 26, 120)}${lumiAt(104, 214, 0.96, -6)}${sparkle(226, 176, 14)}${sparkle(22, 50, 11)}`,
    ),
  [`${PK}/mode-classmates.png`]: () =>
    svg(260, 220, `${emoji('girl', 0, 76, 132)}${emoji('boy', 128, 76, 132)}${emoji('crossed-swords', 90, 14, 80)}${sparkle(226, 50, 12)}`),
  [`${PK}/kind-read.png`]: () => emojiTile('eyes', 'blue'),
  [`${PK}/kind-listen.png`]: () => emojiTile('ear', 'green'),
  [`${PK}/close.png`]: () =>
    svg(64, 64, `<circle cx="32" cy="32" r="29" fill="none" stroke="#fff" stroke-width="3"/>${line('M22 22l20 20m0-20L22 42', '#fff', 3)}`),
  [`${PK}/settlement.png`]: () => banner('赛季结算', RED, lumiAt(300, 200, 0.9)),

  [`${PK}/word-speaker.png`]: () => speaker(false),
  [`${PK}/word-speaker.gif`]: () => speaker(true),

  [`${PK}/win.png`]: () => banner('胜利', RED, `${lumiAt(262, 200, 0.88, -6)}${emoji('trophy', 316, 66, 124)}`),
  [`${PK}/lose.png`]: () => banner('惜败', SLATE, `${lumiAt(270, 200, 0.88)}${emoji('flexed-biceps', 340, 96, 88)}`),
  [`${PK}/draw.png`]: () => banner('平局', GREEN, emoji('handshake', 215, 30, 170)),
  [`${PK}/mark-right.png`]: () => onDisc('#22B573', line('m19 33 9 9 17-19')),
  [`${PK}/mark-wrong.png`]: () => onDisc('#F5483B', line('M22 22l20 20m0-20L22 42')),
  [`${PK}/again.png`]: emojiIcon('crossed-swords'),
  [`${PK}/show-off.png`]: emojiIcon('party-popper'),
  [`${ASSETS}/images/home/pk-result.jpg`]: shareCard,
  [`${ASSETS}/images/home/pk-result.png`]: shareCard,

  [`${PK}/midnight.png`]: emojiIcon('alarm-clock'),
  [`${PK}/frame-1.png`]: () => avatarFrame(GOLD, coronet(GOLD)),
  [`${PK}/frame-2.png`]: () => avatarFrame(SILVER, coronet(SILVER)),
  [`${PK}/frame-3.png`]: () => avatarFrame(BRONZE, coronet(BRONZE)),
  [`${PK}/podium-1.png`]: () => podiumBlock(1, 180, GOLD),
  [`${PK}/podium-2.png`]: () => podiumBlock(2, 144, SILVER),
  [`${PK}/podium-3.png`]: () => podiumBlock(3, 132, BRONZE),

  // This bow ends at (31, 10), above the top edge of the body at y 21, so the lock looks open. The
  // bow of the next one comes down to 21 on both sides.
  [`${PK}/unlocked.png`]: () => padlock('M16 21v-7a8 8 0 0 1 15-4', '#22B573'),
  [`${PK}/locked.png`]: () => padlock('M16 21v-6a8 8 0 0 1 16 0v6', '#8FA3BF'),
}
