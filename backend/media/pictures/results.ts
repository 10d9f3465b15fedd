/*
 * Draws the backgrounds and small marks of the result pages and share posters. One scene with Lumi
 * serves two backgrounds of different height, placed by the y on which Lumi stands, over a sky
 * whose gradient stretches with the height. Where a picture must fit a box of other proportions,
 * the finished SVG text gets an extra attribute on its root tag.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, gradient, letterCard, lumiAt, sparkle } from './scenery'

/* Pictures of the result pages, and of the posters on which a child shares a result. */

const HOME = 'data/front-end-assets/pomelind/images/home'

/**
 * Twelve beams, 30 degrees apart, start at (0, 0), so the rotation needs no centre and the group
 * around them sets the position. They are 420 long, past the radius of 400 at which the glow has
 * faded out, so their ends do not show.
 */
const rays = Array.from({ length: 12 }, (_, index) => `<path transform="rotate(${index * 30})" d="M0 0-46-420h92z"/>`).join('')

/** Lumi with a trophy, standing at `y` in the middle of a picture that is 750 wide. */
const lumiWithTrophy = (y: number) => `<radialGradient id="glow" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="400">
    <stop stop-color="#fff" stop-opacity=".6"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
  <g transform="translate(375 ${y - 90})" fill="url(#glow)">${rays}</g>
  ${cloud(-30, y - 70, 1.3, 0.8)}${cloud(610, y - 90, 1.2, 0.8)}
  ${letterCard('A', '#ff8a3d', 124, y - 168, -14, 78)}${letterCard('b', '#22b573', 640, y - 184, 12, 70)}
  ${emoji('party-popper', 170, y - 122, 104)}${emoji('trophy', 478, y - 132, 118)}${lumiAt(375, y, 1.15)}
  ${sparkle(244, y - 206, 16)}${sparkle(520, y - 212, 13)}${sparkle(62, y - 96, 11)}`

/**
 * Gradient stops are fractions of the height: the middle colour sits at y = 550 in a picture 1000
 * high.
 */
const sky = (height: number, body: string) =>
  svg(
    750,
    height,
    `${gradient('sky', [0, '#79c0ff'], [0.55, '#cfe8ff'], [1, '#f4f8fd'])}<rect width="750" height="${height}" fill="url(#sky)"/>${body}`,
  )

const star = (fill: string, rim: string) =>
  svg(
    48,
    48,
    `<path d="m24 4 6.200 12.800 14 2-10.200 9.800 2.500 14L24 36l-12.500 6.600 2.500-14L3.800 18.800l14-2z" fill="${fill}" stroke="${rim}" stroke-width="4" stroke-linejoin="round"/>`,
  )

/**
 * `path` must be drawn for the 44 square, whose middle is (22, 22).
 */
const mark = (colour: string, path: string) =>
  svg(
    44,
    44,
    `<circle cx="22" cy="22" r="21" fill="${colour}" stroke="#fff" stroke-width="2"/>
    <path d="${path}" fill="none" stroke="#fff" stroke-width="4.500" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

export const results: Pictures = {
  [`${HOME}/d0fd05fb10de4ea79522603b761e449a.png`]: () => sky(1000, lumiWithTrophy(440)),
  // Posters differ in height. The picture keeps its proportions and is cut off at the bottom.
  [`${HOME}/5ca144977df545a585bcc90eadbcac92.png`]: () =>
    sky(1384, lumiWithTrophy(400)).replace('<svg', '<svg preserveAspectRatio="xMidYMin slice"'),
  // Shares its outline with the next entry and differs in colour alone, so swapping the two moves
  // nothing.
  [`${HOME}/33946c6dadf44096b9a4372256dd5c1e.png`]: () => star('#ffcb2e', '#ffb31a'),
  [`${HOME}/8985b94c6a2547d79590b6b6868eda5f.png`]: () => star('#dfe5ee', '#d1d8e3'),
  [`${HOME}/ffaa6fe1d03649d89a963733d0debd0c.png`]: () => mark('#22b573', 'm12 23 7 7 13-15'),
  [`${HOME}/102e9f7dee524ed4baeabac114c5e0ff.png`]: () => mark('#f5483b', 'm15 15 14 14m0-14L15 29'),
  // With `none` the bar stretches to fill its box in both directions instead of keeping its
  // proportions. `replace` with a string changes the first match, which is the root tag.
  [`${HOME}/1b2a6688a0bd44e696bdbd3b27b01142.png`]: () =>
    svg(128, 18, '<rect y="2" width="128" height="14" rx="7" fill="#bfe0ff"/>').replace('<svg', '<svg preserveAspectRatio="none"'),
  [`${HOME}/result-coin.png`]: () => svg(64, 64, emoji('coin', 0, 0, 64)),
}
