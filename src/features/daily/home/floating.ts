/* The initial positions of the floating buttons, and how far they can be dragged. All in pixels, unless a comment says otherwise. */

export interface Position {
  left: number
  top: number
}

interface Screen {
  windowWidth: number
  windowHeight: number
}

/** The upper left and the lower right limit of a button's position. */
export type Bounds = [Position, Position]

/** Space between a dragged button and the edge of the screen. */
const EDGE_MARGIN = 8
/** A touch that moves farther than this is a drag, not a tap. */
const MAX_TAP_MOVEMENT = 6

/** Width and height of the button on the first home page, for the calculation of its positions. Its picture is a little larger. */
const SIGN_BTN_SIZE = 48
/** In design units. The button can't be dragged behind the tab bar, where the user could not reach it any more. */
const TAB_BAR_HEIGHT = 130

export const homeButton = ({ windowWidth: width, windowHeight: height }: Screen) => ({
  initialPosition: { left: width - SIGN_BTN_SIZE - 16, top: Math.max(100, height / 2 - SIGN_BTN_SIZE / 2 - 80) },
  bounds: [
    { left: EDGE_MARGIN, top: EDGE_MARGIN },
    {
      left: width - SIGN_BTN_SIZE - EDGE_MARGIN,
      top: height - Math.round((TAB_BAR_HEIGHT * width) / 750) - SIGN_BTN_SIZE - 2 * EDGE_MARGIN,
    },
  ] as Bounds,
})

/** Height of a button on the second home page, for the calculation of its lowest position. */
const FLOAT_BTN_SIZE = 60
/** In design units. */
const FLOAT_BTN_WIDTH = 119
/** Design units from the page's top to a line in the textbook card. The buttons' initial positions are measured from that line. */
const CARD_LINE = 295

/** Returns the initial positions of the two buttons on the second home page, at the right edge of the screen, and their bounds. */
export function proButtons({ windowWidth: width, windowHeight: height }: Screen) {
  const rpx2px = (units: number) => (units / 750) * width
  const left = Math.round(width - rpx2px(FLOAT_BTN_WIDTH))
  const positionBelow = (units: number): Position => ({ left, top: Math.round(rpx2px(CARD_LINE + units)) })
  return {
    taskCentre: positionBelow(8),
    leaderboard: positionBelow(250),
    bounds: [
      { left: 0, top: EDGE_MARGIN },
      { left: width - rpx2px(FLOAT_BTN_WIDTH), top: height - FLOAT_BTN_SIZE - EDGE_MARGIN },
    ] as Bounds,
  }
}

export const isDrag = (dx: number, dy: number) => Math.max(Math.abs(dx), Math.abs(dy)) > MAX_TAP_MOVEMENT

const clamp = (value: number, min: number, max: number) => Math.min(Math.max(value, min), max)

/** Returns a position moved by a drag, but not beyond the bounds. */
export const movePosition = ({ left, top }: Position, dx: number, dy: number, [min, max]: Bounds): Position => ({
  left: clamp(left + dx, min.left, max.left),
  top: clamp(top + dy, min.top, max.top),
})
