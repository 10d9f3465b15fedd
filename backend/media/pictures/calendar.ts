/*
 * Draws the calendar's images as SVG and lists them by file path. The values in the list are
 * functions, so a picture is built when a caller asks for it and not while the module loads. The
 * sky is a scene of its own, the two arrows share one drawing that differs in its path, and three
 * day marks share one star that differs in its colours.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, gradient, lumiAt, sparkle } from './scenery'

const HOME = 'data/front-end-assets/pomelind/images/home'

/** The sky above the calendar, with Lumi looking over the calendar's edge. The upper part is dark, as the title and the month are white. */
const sky = () =>
  svg(
    750,
    580,
    `<defs>${gradient('sky', [0, '#0058c4'], [0.3, '#0a68d8'], [0.5, '#1470e0'], [0.66, '#6eb5fd'], [0.8, '#bfe0ff'], [1, '#f4f8fd'])}</defs>
    <path fill="url(#sky)" d="M0 0h750v580H0z"/><g fill="#fff" opacity=".1"><circle cx="590" cy="290" r="210"/><circle cx="590" cy="290" r="140"/></g>
    ${cloud(360, 196, 0.55, 0.5)}${cloud(640, 190, 0.6, 0.4)}${cloud(-36, 330, 1, 0.45)}${cloud(420, 330, 1.1, 0.4)}
    ${emoji('spiral-calendar', 632, 262, 92)}${lumiAt(574, 392, 0.92)}${sparkle(478, 236, 12)}${sparkle(712, 238, 10)}${sparkle(420, 300, 7)}`,
  )

const arrow = (path: string) =>
  svg(
    60,
    60,
    `<circle cx="30" cy="30" r="28" fill="#fff" opacity=".28"/><path d="${path}" fill="none" stroke="#fff" stroke-width="5.5" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

/** Marks the days on which the child has checked in. */
const star = (fill: string, edge: string) =>
  svg(
    48,
    48,
    `<path d="m24 6 5.600 11.500 12.600 1.800-9.100 8.900 2.100 12.500L24 34.800l-11.200 5.900 2.100-12.500-9.100-8.900 12.600-1.800z" fill="${fill}" stroke="${edge}" stroke-width="4" stroke-linejoin="round"/>`,
  )

export const calendar: Pictures = {
  [`${HOME}/e643068f9b1849ffa8a63a595a09d1a4.png`]: sky,
  // The line runs from (34, 19) over (23, 30) to (34, 41), so this arrow points left. The next
  // path is its mirror image about x = 30, the middle of the disc.
  [`${HOME}/1ebdddd952c4429eb3d827bd3f34702e.png`]: () => arrow('M34 19 23 30l11 11'),
  [`${HOME}/152b0462ca174b689836e890deede13f.png`]: () => arrow('m26 19 11 11-11 11'),
  // With the same colour for fill and edge, the stroke makes the star larger and rounder instead
  // of outlining it.
  [`${HOME}/124cf4fcf1d44875996e2b322ea09a80.png`]: () => star('#ffe27a', '#ffe27a'),
  [`${HOME}/3bbe9bf5bf0a4a289f295e7cc70aa336.png`]: () => star('#ffc93c', '#f7a81b'),
  [`${HOME}/226c2d4efde84d2780f125ba717b0cae.png`]: () => star('#d7d9dd', '#c4c8ce'),
  [`${HOME}/239e972f0fe34906a611e71fe398b8af.png`]: () =>
    svg(
      48,
      48,
      '<circle cx="24" cy="24" r="22" fill="#0b2a5a" opacity=".1"/><path d="m17 17 14 14m0-14L17 31" stroke="#51627f" stroke-width="3.6" stroke-linecap="round"/>',
    ),
  // Shown when the day's plan is complete.
  [`${HOME}/91b65c01e5c446efba4cb12b9fc0ed94.png`]: () =>
    svg(
      185,
      221,
      `${lumiAt(92, 212, 0.9)}${emoji('party-popper', 128, 148, 56)}${sparkle(22, 44, 11)}${sparkle(160, 60, 14)}${sparkle(26, 150, 8)}`,
    ),
}
