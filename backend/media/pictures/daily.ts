import { emoji, svg, type Pictures } from '../draw'
import { calendar } from './calendar'
import { lumi } from './level-map'
import { me } from './me'
import { overlays } from './overlays'
import { posters } from './posters'
import { cloud, FONT, letterCard, sparkle } from './scenery'
import { tasks } from './tasks'

const lumiOnBook = (x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">
    ${emoji('open-book', 10, 110, 280)}
    <g transform="translate(38 -72) scale(1.12)">${lumi}</g>
  </g>`

/** The upper part of the page on which a parent chooses how to sign in. The page is blue. */
const welcome = () =>
  svg(
    750,
    820,
    `<defs><radialGradient id="glow"><stop stop-color="#fff" stop-opacity=".5"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient></defs>
    <circle cx="375" cy="470" r="300" fill="url(#glow)"/>
    <circle cx="375" cy="440" r="236" fill="#fff" opacity=".12"/>
    ${cloud(40, 250, 0.9, 0.5)}${cloud(560, 330, 0.75, 0.45)}
    ${lumiOnBook(225, 290, 1)}
    ${letterCard('A', '#017af6', 142, 420, -14)}${letterCard('b', '#ff9f2e', 606, 260, 12, 80)}${letterCard('c', '#22b573', 632, 500, 10, 88)}
    ${letterCard('Z', '#f5487f', 200, 262, 8, 64)}
    ${sparkle(300, 214, 20)}${sparkle(500, 190, 14)}${sparkle(92, 560, 16)}${sparkle(690, 400, 14)}${sparkle(70, 200, 12)}${sparkle(520, 640, 12)}
    ${cloud(90, 580, 1.25)}${cloud(500, 596, 1.1)}${cloud(300, 618, 1.05)}
    <text x="375" y="788" text-anchor="middle" font-family="${FONT}" font-size="76" font-weight="800" letter-spacing="2" fill="#fff">Lumetta</text>`,
  )

/** The sky above the sign-in forms. Its lower edge is white, like the page below. */
const formBanner = () =>
  svg(
    750,
    440,
    `<defs><linearGradient id="sky" x2="0" y2="1"><stop offset=".34" stop-color="#017af6"/><stop offset="1" stop-color="#7cc6ff"/></linearGradient></defs>
    <clipPath id="above"><path d="M0 0h750v436H0z"/></clipPath>
    <g clip-path="url(#above)">
    <path fill="url(#sky)" d="M0 0h750v440H0z"/>
    <circle cx="570" cy="300" r="170" fill="#fff" opacity=".14"/>
    ${cloud(330, 196, 0.55, 0.6)}${cloud(14, 186, 0.5, 0.4)}
    ${letterCard('A', '#017af6', 120, 300, -12, 84)}${letterCard('b', '#ff9f2e', 232, 262, 9, 68)}${letterCard('c', '#22b573', 322, 324, -5, 60)}
    ${sparkle(184, 196, 12)}${sparkle(430, 300, 13)}${sparkle(700, 212, 14)}${sparkle(392, 218, 9)}
    ${lumiOnBook(470, 214, 0.62)}
    </g>
    <path fill="#fff" d="M0 392c140-46 250 34 400 22s230-54 350-26v60H0z"/>`,
  )

const LOGIN = 'data/front-end-assets/pomelind/images/login'

/** Pictures of the sign-in, the "me" tab, the task centre, the calendar, the check-in posters and the dialogs of the home tab. */
export const daily: Pictures = {
  [`${LOGIN}/welcome.png`]: welcome,
  [`${LOGIN}/form.png`]: formBanner,
  ...me,
  ...tasks,
  ...calendar,
  ...posters,
  ...overlays,
}
