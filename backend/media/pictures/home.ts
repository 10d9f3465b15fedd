/*
 * Draws the home tab's images as SVG on demand: icon tiles, two floating buttons, and the guide
 * figure with its dotted lines. A helper for each kind supplies the size, gradients and frame,
 * while the table passes in colours and the markup of the subject. `home` then puts the asset
 * folder before the keys without calling a drawing function, so a lookup by full path runs just
 * the requested one. Ids such as `soft` recur with different settings in `tile` and
 * `floatingButton`. This works because each helper makes its own svg call; nesting one result in
 * another's body would make the ids clash.
 */
import { emoji, svg, type Pictures } from '../draw'
import { outlinedText } from '../outlinedText'
import { lumi } from './level-map'

/** A coloured tile, 176 x 176, with a drawing on it. Used for icons, such as those of the features on the home tab. */
export const tile = (light: string, dark: string, body: string) =>
  svg(
    176,
    176,
    `<defs><linearGradient id="ground" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
    <filter id="soft" x="-20%" y="-20%" width="140%" height="150%"><feDropShadow dx="0" dy="5" stdDeviation="4" flood-color="#17365c" flood-opacity=".2"/></filter></defs>
    <rect x="4" y="6" width="168" height="168" rx="54" fill="${dark}"/><rect x="4" y="2" width="168" height="164" rx="54" fill="url(#ground)"/>
    <path d="M24 62c2-24 14-38 38-42" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" opacity=".75"/>
    <g filter="url(#soft)">${body}</g>`,
  )

/** A paper card with a letter. `turn` is in degrees. */
const letterCard = (letter: string, x: number, turn: number, colour: string) =>
  `<g transform="rotate(${turn} ${x + 30} 90)"><rect x="${x}" y="46" width="62" height="84" rx="13" fill="#fff"/><rect x="${x + 7}" y="53" width="48" height="70" rx="8" fill="${colour}" opacity=".16"/>${outlinedText(letter, x + 31, 105, 48, colour)}</g>`

/** A button that floats over the home tab, 238 x 258: a drawing above a ribbon with the button's name. */
const floatingButton = (name: string, [light, dark, edge]: [string, string, string], body: string) =>
  svg(
    238,
    258,
    `<defs><linearGradient id="ribbon" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
    <radialGradient id="halo"><stop offset=".5" stop-color="#fff" stop-opacity=".95"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
    <filter id="soft" x="-20%" y="-20%" width="140%" height="150%"><feDropShadow dx="0" dy="6" stdDeviation="6" flood-color="#17365c" flood-opacity=".28"/></filter></defs>
    <circle cx="119" cy="112" r="112" fill="url(#halo)"/><g filter="url(#soft)">${body}</g>
    <path d="M14 186l-8 44 24-8zM224 186l8 44-24-8z" fill="${edge}"/>
    <rect x="14" y="178" width="210" height="60" rx="30" fill="${edge}"/><rect x="14" y="172" width="210" height="60" rx="30" fill="url(#ribbon)"/>
    ${outlinedText(name, 119, 217, 40, '#fff')}`,
  )

/** Lumi, who explains the home tab to new users in several steps. */
const guide = (width: number, height: number, transform: string, extra: string) =>
  svg(width, height, `<g transform="${transform}">${lumi}</g>${extra}`)

/** The dotted line between Lumi's speech bubble and the control that it explains. A larger dot at `dotY` marks the control. */
const guideLine = (height: number, dotY: number) =>
  svg(
    12,
    height,
    `<path d="M6 6V${height - 6}" stroke="#fff" stroke-width="3" stroke-linecap="round" stroke-dasharray="7 8"/><circle cx="6" cy="${dotY}" r="6" fill="#ffd23f"/>`,
  )

/**
 * Keys are bare file names; `home` below adds the folder, so a full path here would be prefixed
 * twice. Within a body, later markup is painted over earlier markup, which is why badges and
 * labels follow the emoji they overlap. In the `guide` entries the emoji stands outside the scaled
 * group, so its coordinates are picture units: with translate(18 4) scale(.82), Lumi's point (100,
 * 100) lands at (100, 86). `guideLine(96, 90)` puts the dot at the lower end of a line from 6 to
 * 90, and `guideLine(180, 6)` at the upper end of one from 6 to 174.
 */
const drawings: Pictures = {
  'lumi.png': () =>
    svg(200, 230, `${lumi}<g transform="rotate(-6 100 186)">${emoji('open-book', 62, 146, 76)}</g>${emoji('sparkles', 150, 18, 40)}`),
  'MissionCenter.png': () =>
    floatingButton(
      '任务中心',
      ['#ffb84d', '#ff8a1f', '#d96400'],
      `<rect x="58" y="34" width="122" height="146" rx="20" fill="#3f9bff"/><rect x="70" y="50" width="98" height="120" rx="12" fill="#fff"/>
      <rect x="92" y="22" width="54" height="30" rx="12" fill="#ffd23f"/><circle cx="119" cy="32" r="6" fill="#d98a00"/>
      <g fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M82 80l7 8 13-15M82 112l7 8 13-15" stroke="#22b573" stroke-width="8"/><path d="M116 82h38M116 114h38M84 146h42" stroke="#c9dcf0" stroke-width="9"/></g>
      ${emoji('coin', 136, 112, 72)}`,
    ),
  'rank_icon.png': () => floatingButton('排行榜', ['#6fb6ff', '#1c80f2', '#0a5cbd'], emoji('trophy', 50, 26, 138)),

  'review.png': () =>
    tile(
      '#efeaff',
      '#cabdff',
      `${emoji('brain', 34, 28, 96)}<circle cx="124" cy="118" r="31" fill="#fff"/><circle cx="124" cy="118" r="26" fill="#7a5cf0"/>${outlinedText('21', 124, 129, 31, '#fff')}`,
    ),
  'vocabulary.png': () =>
    tile(
      '#dcf8e6',
      '#9fe3b8',
      `<g><rect x="38" y="92" width="24" height="40" rx="8" fill="#ffb02e"/><rect x="70" y="68" width="24" height="64" rx="8" fill="#3f9bff"/><rect x="102" y="42" width="24" height="90" rx="8" fill="#ff6f61"/></g>${emoji('magnifying-glass-tilted-left', 84, 74, 68)}`,
    ),
  'dictation.png': () =>
    tile(
      '#fff0d4',
      '#ffcf8a',
      `${emoji('memo', 50, 58, 76)}<path d="M42 96V80a46 46 0 0 1 92 0v16" fill="none" stroke="#2b8cf5" stroke-width="11" stroke-linecap="round"/>
      <rect x="28" y="84" width="26" height="42" rx="12" fill="#ff6f61"/><rect x="122" y="84" width="26" height="42" rx="12" fill="#ff6f61"/>`,
    ),
  'reading.png': () =>
    tile(
      '#dff0ff',
      '#a3d0ff',
      `${emoji('open-book', 32, 46, 106)}<g><rect x="102" y="24" width="52" height="36" rx="14" fill="#017af6"/><path d="M114 56l-4 14 16-12z" fill="#017af6"/>${outlinedText('AI', 128, 51, 25, '#fff')}</g>`,
    ),
  'ranking.png': () => tile('#ffe9e2', '#ffb9a3', emoji('trophy', 34, 28, 108)),
  'calendar.png': () =>
    tile(
      '#d9f7f3',
      '#95e0d6',
      `${emoji('spiral-calendar', 34, 26, 100)}<circle cx="124" cy="116" r="27" fill="#fff"/><circle cx="124" cy="116" r="22" fill="#22b573"/><path d="M113 116l8 9 15-17" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>`,
    ),
  'phonetics.png': () =>
    tile(
      '#e2e9ff',
      '#adc0ff',
      `<path d="M54 38h68a22 22 0 0 1 22 22v36a22 22 0 0 1-22 22H84l-26 22 4-22h-8a22 22 0 0 1-22-22V60a22 22 0 0 1 22-22z" fill="#fff"/>${outlinedText('/æ/', 88, 94, 46, '#4d67e8')}`,
    ),
  'animation.png': () => tile('#ffe3f0', '#ffb0d2', emoji('clapper-board', 32, 30, 110)),
  'more.png': () =>
    tile(
      '#fff8d6',
      '#ffdf7e',
      `<rect x="38" y="34" width="46" height="46" rx="14" fill="#ff7a45"/><rect x="92" y="34" width="46" height="46" rx="14" fill="#3f9bff"/><rect x="38" y="88" width="46" height="46" rx="14" fill="#22b573"/>
      <circle cx="115" cy="111" r="27" fill="#fff"/><path d="M115 97v28M101 111h28" stroke="#7a5cf0" stroke-width="10" stroke-linecap="round"/>`,
    ),
  'flashcards.png': () => tile('#f0fad2', '#cfe98b', letterCard('A', 34, -12, '#ff7a45') + letterCard('b', 78, 10, '#017af6')),
  'battle.png': () =>
    tile(
      '#ffe4e0',
      '#ffab9f',
      `${emoji('crossed-swords', 32, 20, 110)}<rect x="50" y="104" width="76" height="40" rx="20" fill="#f5483b"/>${outlinedText('VS', 88, 134, 30, '#fff')}`,
    ),

  '28fe07dc867f45679d1b8c7647d83703.png': () => guide(234, 150, 'translate(20 4) scale(.9)', emoji('waving-hand', 168, 40, 54)),
  '595f0471fd014837827a3a5c337a40b1.png': () => guide(200, 190, 'translate(18 4) scale(.82)', emoji('open-book', 64, 118, 70)),
  '7bec6096498e40c29ae1daaee7eccc3c.png': () => guide(200, 190, 'translate(18 4) scale(.82)', emoji('speaker-high-volume', 148, 10, 46)),
  '7f73bff0f34140469fe8ac870b5de066.png': () => guideLine(96, 90),
  'd0500c00da714ae5888ad4f939db9c11.png': () => guideLine(180, 6),
}

/** Pictures of the home tab. */
export const home: Pictures = Object.fromEntries(
  Object.entries(drawings).map(([name, draw]) => [`data/front-end-assets/pomelind/images/home/${name}`, draw]),
)
