/* Where the floating buttons stand and how far they can be dragged, in pixels of the window. */

export interface Place {
  left: number
  top: number
}

interface Screen {
  windowWidth: number
  windowHeight: number
}

/** The least and the greatest place. */
export type Bounds = [Place, Place]

const EDGE = 8
/** Farther than this a touch is a drag, not a tap. */
const TAP_RADIUS = 6

/** The square that the home tab's button is taken for. */
const SIGN_BTN_SIZE = 48
/** In design units. Behind the tab bar the button could be neither tapped nor fetched back. */
const TAB_BAR = 130

export const homeButton = ({ windowWidth: width, windowHeight: height }: Screen) => ({
  place: { left: width - SIGN_BTN_SIZE - 16, top: Math.max(100, height / 2 - SIGN_BTN_SIZE / 2 - 80) },
  bounds: [
    { left: EDGE, top: EDGE },
    { left: width - SIGN_BTN_SIZE - EDGE, top: height - Math.round((TAB_BAR * width) / 750) - SIGN_BTN_SIZE - 2 * EDGE },
  ] as Bounds,
})

/** On the second home page two buttons stand flush with the right edge, beside the textbook card. */
const FLOAT_BTN_SIZE = 60
const FLOAT_BTN_WIDTH = 119
const CARD_LINE = 295

export function proButtons({ windowWidth: width, windowHeight: height }: Screen) {
  const rpx2px = (units: number) => (units / 750) * width
  const left = Math.round(width - rpx2px(FLOAT_BTN_WIDTH))
  const below = (units: number): Place => ({ left, top: Math.round(rpx2px(CARD_LINE + units)) })
  return {
    taskCentre: below(8),
    leaderboard: below(250),
    bounds: [
      { left: 0, top: EDGE },
      { left: width - rpx2px(FLOAT_BTN_WIDTH), top: height - FLOAT_BTN_SIZE - EDGE },
    ] as Bounds,
  }
}

export const isDrag = (dx: number, dy: number) => Math.max(Math.abs(dx), Math.abs(dy)) > TAP_RADIUS

const clamp = (value: number, least: number, greatest: number) => Math.min(Math.max(value, least), greatest)

export const dragged = ({ left, top }: Place, dx: number, dy: number, [least, greatest]: Bounds): Place => ({
  left: clamp(left + dx, least.left, greatest.left),
  top: clamp(top + dy, least.top, greatest.top),
})
