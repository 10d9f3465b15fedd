/*
 * Draws the paper logo: Lumi, with a magnifying glass joined on last and therefore in front.
 */
import { emoji, svg, type Pictures } from '../draw'
import { lumiAt } from './scenery'

export const paperPictures: Pictures = {
  'data/front-end-assets/parents/static/imgs/paper/icon-logo.png': () =>
    svg(240, 260, lumiAt(130, 250, 1.04, 3) + emoji('magnifying-glass-tilted-left', 0, 140, 96)),
}
