/*
 * Draws the pictures of the course pages: emoji on pale discs, a pupil and a tick. `badge` takes a
 * name and returns the function that draws, so it is called in the record below, whereas `pupil`
 * and `tick` are listed uncalled.
 */
import { emoji, svg, type Pictures } from '../draw'
import { gradient, sparkle } from './scenery'

const ME = 'data/front-end-assets/pomelind/images/me'

/** The picture beside a number, such as the remaining lessons. */
const badge = (name: string) => () =>
  svg(160, 160, `<circle cx="80" cy="80" r="70" fill="#fff" opacity=".6"/>${emoji(name, 32, 30, 96)}${sparkle(142, 22, 13, 1)}`)

/**
 * The emoji's box ends at 42 + 124 = 166, 6 below the picture, so the pupil rises from the lower
 * edge.
 */
const pupil = () =>
  svg(
    160,
    160,
    `<defs>${gradient('sky', [0, '#e3f1ff'], [1, '#b3d8ff'])}</defs><path fill="url(#sky)" d="M0 0h160v160H0z"/>${emoji('student-light', 18, 42, 124)}`,
  )

/**
 * The disc fills the picture to its edges: a radius of 48 in a width of 96 leaves no margin.
 */
const tick = () =>
  svg(
    96,
    96,
    `<circle cx="48" cy="48" r="48" fill="#0066d6"/>
    <path d="m27 49 15 15 28-30" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

export const myCoursePictures: Pictures = {
  [`${ME}/courseGoods/left.png`]: badge('books'),
  [`${ME}/courseGoods/right.png`]: badge('hourglass-not-done'),
  [`${ME}/courseGoods/avatar.png`]: pupil,
  [`${ME}/courseGoods/tick.png`]: tick,
  [`${ME}/TotalClassIncome.png`]: badge('money-bag'),
  [`${ME}/MonthTotalClassIncome.png`]: badge('chart-increasing'),
}
