/*
 * Draws the tall background of the study record page, a sky that fades from dark blue to near
 * white, and a calendar tile. Both are functions, run when the picture is needed.
 */
import { svg, type Pictures } from '../draw'
import { cloud, emojiTile, gradient, sparkle } from './scenery'

const IMAGES = 'data/front-end-assets/pomelind/images'

export const studyRecordPictures: Pictures = {
  [`${IMAGES}/me/record/bg.png`]: () =>
    svg(
      750,
      1276,
      `${gradient('sky', [0, '#0058c2'], [0.26, '#0a6fdc'], [0.55, '#a9d4ff'], [1, '#fafafa'])}<rect width="750" height="1276" fill="url(#sky)"/>
      ${cloud(520, 96, 1.1, 0.14)}${cloud(-30, 300, 1.3, 0.16)}${sparkle(170, 130, 10, 0.7)}${sparkle(700, 160, 8, 0.7)}`,
    ),
  [`${IMAGES}/home/85be20e6d91e4c3cbd3517bb4b094219.png`]: () => emojiTile('spiral-calendar', 'blue'),
}
