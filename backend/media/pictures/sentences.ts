import { emoji, svg, type Pictures } from '../draw'
import { landscape } from './landscape'
import { disc, soundingWaves, speaker } from './lesson'
import { sunray } from './level-map'
import { FONT, gradient, sparkle } from './scenery'

const APP = 'data/front-end-assets/pomelind'

/** The map of the sentence levels has the same landscape as the map of the word levels. */
export const sentenceLand: Pictures = { [`${APP}/imgs/cjbg.png`]: landscape }

/** The top of the dialog after a level. Its lower edge is white, like the dialog. */
const clearedCard = () =>
  svg(
    620,
    360,
    `${gradient('dawn', [0, '#ffe9a8'], [1, '#fff'])}${gradient('rays', [0.5, '#fff', 0.7], [1, '#fff', 0])}<rect width="620" height="360" fill="url(#dawn)"/>
    <path transform="translate(-50 -400) scale(2.400)" d="${Array.from({ length: 18 }, (_, ray) => sunray((ray * Math.PI) / 9)).join('')}" fill="url(#rays)"/>
    ${emoji('party-popper', 66, 50, 84)}${emoji('trophy', 470, 50, 84)}${sparkle(178, 44, 12, 1)}${sparkle(448, 40, 10, 1)}`,
  )

/** Pictures of the sentence levels, in which a child builds sentences from words. */
export const sentences: Pictures = {
  ...sentenceLand,
  [`${APP}/images/tanchuan/level-cleared.png`]: clearedCard,
  [`${APP}/images/bnt-bg-1.png`]: () =>
    svg(
      460,
      156,
      `<rect x="14" y="30" width="432" height="124" rx="62" fill="#1b4d12" opacity=".2"/>
      <rect x="6" y="14" width="448" height="130" rx="65" fill="#cfe0ee"/><rect x="6" y="4" width="448" height="130" rx="65" fill="#fff"/>`,
    ),
  [`${APP}/images/btn-bg-2.png`]: () =>
    svg(
      420,
      108,
      `${gradient('face', [0, '#ffd45e'], [1, '#ffa326'])}
      <rect y="10" width="420" height="98" rx="49" fill="#e2770a"/><rect width="420" height="98" rx="49" fill="url(#face)"/>
      <path d="M28 36q8-18 34-20" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" opacity=".7"/>
      <path d="M98 32v34l28-17z" fill="#4d2600" stroke="#4d2600" stroke-width="8" stroke-linejoin="round"/>
      <text x="152" y="64" font-family="${FONT}" font-size="42" font-weight="800" fill="#4d2600">开始闯关</text>`,
    ),
  [`${APP}/images/sentence/play.png`]: () => disc(112, '#4fb0ff', '#017af6', speaker(23.5, 20, 2.7)),
  [`${APP}/images/home/29453a207cea4f8b9b5b3b3d1f80afe2.gif`]: () =>
    disc(112, '#5fd6a1', '#22b573', speaker(23.5, 20, 2.7, '#fff', soundingWaves)),
  [`${APP}/images/sentence/time.png`]: () => svg(48, 48, emoji('alarm-clock', 2, 2, 44)),
}
