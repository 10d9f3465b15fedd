/*
 * Draws the invitation page, the invitation poster and the backgrounds and badge of the team
 * pages. The invitation and the poster share one group of friends, drawn around its own origin and
 * then moved by place to (375, 664) in one and to (320, 730) at scale 0.96 in the other. Markup
 * order is paint order: the friends come after the ground they stand on, and the notice card comes
 * after Lumi and the party poppers, so its top edge hides their lowest part.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, decor, gradient, label, letterCard, lumiAt, place, sparkle } from './scenery'

const IMAGES = 'data/front-end-assets/pomelind/images'

/**
 * The anchor is the middle, so x is the centre of the text and not its left edge: 375 centres it
 * on a 750 wide page, and 320 on the 640 wide poster. Secondary lines pass weight 600.
 */
const headline = (text: string, x: number, y: number, size: number, colour: string, weight = 800) =>
  label(text, x, y, size, colour, { weight, anchor: 'middle' })

/**
 * The opacity on the group applies to both circles as one image, not to each in turn. A halo may
 * reach past the picture: the one on the team background, centred at (660, 90) with radius 200,
 * extends beyond the top and right edges.
 */
const halo = (x: number, y: number, radius: number, opacity = 0.1) =>
  `<g fill="#fff" opacity="${opacity}"><circle cx="${x}" cy="${y}" r="${radius}"/><circle cx="${x}" cy="${y}" r="${radius * 0.68}" opacity=".9"/></g>`

/** Lumi between two friends, standing at the origin. */
const friends = () =>
  `${emoji('rabbit', -262, -166, 176)}${emoji('penguin', 100, -162, 168)}${lumiAt(0, 0, 1.16)}${emoji('wrapped-gift', 62, -66, 84)}`

/** The background of the invitation page. The title bar covers the first 170 units, and the buttons begin at y = 720. */
const invitation = () =>
  svg(
    750,
    1624,
    `<defs>${gradient('sky', [0, '#0060cc'], [0.22, '#0d70e2'], [0.42, '#6db8ff'], [0.7, '#bfdfff'], [1, '#dcecff'])}
    ${gradient('bank', [0, '#fff', 0.85], [1, '#fff', 0])}</defs><path fill="url(#sky)" d="M0 0h750v1624H0z"/>${halo(375, 600, 330)}
    ${headline('邀请好友一起学', 375, 276, 74, '#fff')}${headline('好友购课，你得余额奖励', 375, 340, 32, '#fff3c4', 600)}
    ${cloud(-40, 470, 1.1, 0.45)}${cloud(630, 500, 1, 0.45)}
    <path fill="url(#bank)" d="M0 690q375-120 750 0v110H0z"/>${place(friends(), 375, 664)}
    ${emoji('coin', 96, 388, 64)}${emoji('coin', 540, 392, 48)}${emoji('red-envelope', 620, 400, 76)}
    ${sparkle(210, 420, 14)}${sparkle(60, 220, 11)}${sparkle(694, 300, 13)}${sparkle(508, 470, 9)}`,
  )

/** The invitation poster. The app draws the QR code and the texts below it on the white part. */
const poster = () =>
  svg(
    640,
    1141,
    `<defs>${gradient('sky', [0, '#0060cc'], [0.25, '#1479ea'], [0.58, '#a5d6ff'], [1, '#e6f6ff'])}${gradient('grass', [0, '#a6e07c'], [1, '#5fb94f'])}</defs>
    <path fill="url(#sky)" d="M0 0h640v1141H0z"/>${halo(320, 560, 300)}
    ${headline('Lumetta', 320, 100, 40, '#fff3c4')}${headline('一起快乐学英语', 320, 196, 70, '#fff')}
    ${headline('背单词 · 练听写 · 读故事 · 比高低', 320, 258, 28, '#fff', 600)}
    ${cloud(-30, 400, 1, 0.7)}${cloud(520, 450, 0.9, 0.7)}${sparkle(60, 90, 13)}${sparkle(580, 110, 10)}${sparkle(250, 400, 11)}
    ${letterCard('H', '#017af6', 160, 390, -12, 76)}${letterCard('i', '#ff9f2e', 330, 346, 6, 62)}${letterCard('!', '#f5487f', 486, 394, 12, 68)}
    <path fill="#c6ecab" d="M0 660q160-70 320-20t320-20v300H0z"/>${decor('tree', 36, 670, 1.1)}${decor('blossom', 606, 660, 1.1)}
    <path fill="url(#grass)" d="M0 720q320-90 640 0v240H0z"/>${place(friends(), 320, 730, 0.96)}
    ${decor('daisies', 90, 790, 1)}${decor('daisies', 560, 786, 0.9)}
    <path fill="#fff" d="M0 836q320-110 640 0v305H0z"/>${headline('好友邀请你一起学', 320, 852, 30, '#0a2e5c')}
    ${emoji('books', 76, 930, 96)}${emoji('trophy', 470, 930, 96)}`,
  )

/** The background of the team's pages. The top is dark, as the text there is white. */
const sky = () =>
  svg(
    750,
    1403,
    `<defs>${gradient('sky', [0, '#0060cc'], [0.23, '#0d70e2'], [0.42, '#b5daff'], [0.7, '#e3f1ff'], [1, '#f4f8fd'])}</defs>
    <path fill="url(#sky)" d="M0 0h750v1403H0z"/>${halo(660, 90, 200, 0.08)}${cloud(-40, 400, 1.1, 0.4)}${cloud(620, 340, 1, 0.35)}
    ${sparkle(470, 196, 10)}${sparkle(700, 140, 12)}${sparkle(170, 130, 8)}`,
  )

/** The card of the notice that a team is complete. */
const noticeCard = () =>
  svg(
    640,
    980,
    `<defs>${gradient('card', [0, '#ffefc0'], [0.42, '#fff'], [1, '#fff'])}</defs>
    ${lumiAt(320, 140, 0.62)}${emoji('party-popper', 96, 26, 112)}<g transform="matrix(-1 0 0 1 640 0)">${emoji('party-popper', 96, 26, 112)}</g>
    <rect x="14" y="130" width="612" height="846" rx="48" fill="url(#card)" stroke="#ffd36b" stroke-width="8"/>
    ${sparkle(50, 70, 16)}${sparkle(596, 84, 13)}${emoji('coin', 96, 340, 52)}${emoji('coin', 500, 380, 40)}${emoji('sparkles', 480, 290, 56)}`,
  )

export const teamPictures: Pictures = {
  [`${IMAGES}/home/a16600634df2486ebc23827f0be9044b.png`]: invitation,
  [`${IMAGES}/me/invite/poster.png`]: poster,
  [`${IMAGES}/me/team/bg.png`]: sky,
  // The emoji is 64 units high in a frame of 56. Starting at y = -4 it ends at 60, so 4 units fall
  // outside at the top and 4 at the bottom.
  [`${IMAGES}/me/team/rank.png`]: () => svg(64, 56, emoji('crown', 0, -4, 64)),
  [`${IMAGES}/me/team/show-group-success-modal-bg.png`]: noticeCard,
}
