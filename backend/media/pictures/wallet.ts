/*
 * Builds the SVG pictures for the wallet and two related folders, keyed by the path under which
 * each is requested. Small helpers return SVG fragments, which the larger pictures join into one
 * body and hand to `svg` with a canvas size. Later fragments cover earlier ones, so the order
 * within a template decides what lies in front. Nearly all drawing waits until an entry of the
 * exported table is called.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, coinAt, gradient, lumiAt, place, sparkle } from './scenery'

const IMAGES = 'data/front-end-assets/pomelind/images'

/** A red envelope, 80 x 108 at a scale of 1. Its middle is at (x, y). */
const envelopeAt = (x: number, y: number, scale: number, turn = 0) =>
  place(
    `<rect x="-40" y="-54" width="80" height="108" rx="12" fill="#e8382c"/>
    <path d="M-40-42a12 12 0 0 1 12-12h56a12 12 0 0 1 12 12v20Q0 4-40-22z" fill="#ff6250"/>
    <circle cy="-8" r="15" fill="#ffd257"/>
    <path d="M-6-16l6 7 6-7M0-9V1M-6-8H6M-6-3H6" fill="none" stroke="#c25300" stroke-width="2.400" stroke-linecap="round"/>`,
    x,
    y,
    scale,
    turn,
  )

/**
 * Drawn around its own origin, so that `place` can scale and turn it. The two tilted cards come
 * first, and the blue body then hides their lower parts.
 */
const purse = `<rect x="-70" y="-78" width="132" height="80" rx="12" fill="#58cf94" transform="rotate(-9)"/>
  <rect x="-56" y="-68" width="128" height="80" rx="12" fill="#ffd257" transform="rotate(6)"/>
  <rect x="-96" y="-44" width="192" height="128" rx="26" fill="#1f7ff0"/>
  <rect x="-85" y="-33" width="170" height="106" rx="18" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="3" stroke-dasharray="8 8"/>
  <rect x="34" y="-4" width="72" height="48" rx="22" fill="#0058c2"/><circle cx="60" cy="20" r="10" fill="#ffd257"/>`

/** The background of a withdrawal. A card covers it from y = 340, and its lower edge has the page's background colour. */
const sky = () =>
  svg(
    750,
    666,
    `<defs>${gradient('sky', [0, '#a9d4ff'], [0.55, '#d6eaff'], [1, '#f4f8fd'])}</defs><path fill="url(#sky)" d="M0 0h750v666H0z"/>
    ${cloud(-24, 250, 1.3, 0.8)}${cloud(640, 120, 0.8, 0.55)}${cloud(190, 290, 0.9, 0.6)}
    ${lumiAt(610, 366, 0.86)}${place(purse, 440, 290, 0.86, -6)}
    ${coinAt(322, 236, 44, -16)}${coinAt(524, 196, 30, 14)}${sparkle(368, 190, 11)}${sparkle(704, 232, 10)}`,
  )

/**
 * The group's opacity multiplies that of the inner circle: with 0.2, the white disc is drawn at
 * 0.5 x 0.2 = 0.1.
 */
const glow = (x: number, y: number, colour: string, opacity: number) =>
  `<g fill="${colour}" opacity="${opacity}"><circle cx="${x}" cy="${y}" r="176"/><circle cx="${x}" cy="${y}" r="130" fill="#fff" opacity=".5"/></g>`

/** Lumi with a present and red envelopes, 600 x 400. */
const lumiWithGifts = `${glow(300, 230, '#5aa9ff', 0.2)}${envelopeAt(452, 300, 1.1, 18)}${lumiAt(300, 384, 1.36)}${emoji('wrapped-gift', 78, 246, 144)}
  ${envelopeAt(128, 132, 0.7, -18)}${coinAt(470, 130, 56, 14)}${coinAt(534, 220, 36, -10)}${coinAt(58, 222, 34, -14)}
  ${sparkle(204, 70, 14)}${sparkle(410, 62, 10)}${sparkle(550, 96, 9)}`

/**
 * The glow reaches 176 from (210, 180), so it spans 34 to 386 across and 4 to 356 down, just
 * inside the canvas. The green badge follows Lumi in the template to stay in front.
 */
const success = () =>
  svg(
    420,
    360,
    `${glow(210, 180, '#d6eaff', 1)}${envelopeAt(92, 262, 0.96, -16)}${lumiAt(210, 330, 1.24)}
    <circle cx="322" cy="276" r="46" fill="#1fab69" stroke="#fff" stroke-width="8"/>
    <path d="M301 277l15 15 27-31" fill="none" stroke="#fff" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"/>
    ${coinAt(76, 104, 46, -14)}${coinAt(346, 92, 36, 12)}${sparkle(122, 44, 13, 1)}${sparkle(384, 170, 11, 1)}`,
  )

/**
 * At 0.82, the 600 x 400 group shrinks to 492 x 328. Placed at (4, 36), it leaves equal margins of
 * 4 at the sides and 36 above and below.
 */
const shareCard = () =>
  svg(
    500,
    400,
    `<defs>${gradient('night', [0, '#020b57'], [1, '#0d70e2'])}</defs><path fill="url(#night)" d="M0 0h500v400H0z"/>${place(lumiWithGifts, 4, 36, 0.82)}`,
  )

export const walletPictures: Pictures = {
  [`${IMAGES}/me/wallet/bg.png`]: sky,
  // Turned by 12 degrees, the envelope reaches about 50 sideways and 61 up and down from (92, 64),
  // so it still fits into 150 x 130.
  [`${IMAGES}/me/wallet/red-envelope.png`]: () =>
    svg(150, 130, `${envelopeAt(92, 64, 1, 12)}${coinAt(40, 92, 50, -14)}${sparkle(24, 34, 11, 1)}`),
  [`${IMAGES}/me/wallet/gift.png`]: () => svg(32, 32, emoji('wrapped-gift')),
  // The same string as on the share card, here at full size and without a background.
  [`${IMAGES}/me/wallet/receive.png`]: () => svg(600, 400, lumiWithGifts),
  [`${IMAGES}/me/vip/success.png`]: success,
  [`${IMAGES}/me/vip/share.png`]: shareCard,
  [`${IMAGES}/home/acd61b9e238c41a59daa91fc29a0c959.png`]: () =>
    svg(150, 130, `${coinAt(92, 62, 76, 14)}${coinAt(40, 90, 48, -16)}${sparkle(30, 30, 13, 1)}`),
}
