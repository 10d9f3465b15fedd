/*
 * Checks where the floating buttons start, when a touch counts as a drag and where dragging stops,
 * mostly on a screen of 375 x 600.
 */
import { expect, test } from 'vitest'
import { homeButton, isDrag, movePosition, proButtons } from './floating'

const small = { windowWidth: 375, windowHeight: 600 }

test('the initial position depends on the size of the screen', () => {
  expect(homeButton(small).initialPosition).toEqual({ left: 311, top: 196 })
  // 300 / 2 - 24 - 80 would be 46, so the minimum of 100 applies.
  expect(homeButton({ windowWidth: 375, windowHeight: 300 }).initialPosition.top).toBe(100)
  expect(proButtons(small)).toMatchObject({ taskCentre: { left: 316, top: 152 }, leaderboard: { left: 316, top: 273 } })
})

// The limit of 6 applies to each axis on its own, so 6 in both directions is still a tap.
test.each([
  [6, -6, false],
  [7, 0, true],
  [0, -7, true],
])('a touch that moves by %i, %i is a drag: %s', (dx, dy, drag) => expect(isDrag(dx, dy)).toBe(drag))

test('a dragged button stays on the screen', () => {
  const home = homeButton(small)
  expect(movePosition(home.initialPosition, -20, 30, home.bounds)).toEqual({ left: 291, top: 226 })
  expect(movePosition(home.initialPosition, 900, -900, home.bounds)).toEqual({ left: 319, top: 8 })
  // The picture begins 10 px above this position and is 65 px high. So it ends at 526, above the tab bar, which begins at 535.
  expect(movePosition(home.initialPosition, 0, 900, home.bounds).top).toBe(471)
  const pro = proButtons(small)
  // These buttons may touch the left edge, and at the bottom they stop at 600 - 60 - 8 = 532.
  expect(movePosition(pro.leaderboard, -900, 900, pro.bounds)).toEqual({ left: 0, top: 532 })
})
