/*
 * Sets window and screen sizes in turn and checks which size `windowInfo` reports as the screen:
 * the screen's own, the same turned, or the window's.
 */
import { expect, test, vi } from 'vitest'
import { windowInfo } from './device'

test.each([
  ['a phone sideways on Android, beside its buttons', [766, 330], [844, 390], [844, 390]],
  ['a phone sideways on iOS', [844, 340], [390, 844], [844, 390]],
  ['a tablet with its keyboard open', [600, 480], [600, 960], [600, 960]],
  ['a tablet that rounds the widths differently', [601, 480], [600, 960], [600, 960]],
  ['a narrow window on a desktop', [390, 844], [1920, 1080], [390, 844]],
  ['half of a tablet', [400, 700], [1180, 820], [400, 700]],
])('the screen of %s', (_, [innerWidth, innerHeight], [width, height], size) => {
  vi.stubGlobal('innerWidth', innerWidth)
  vi.stubGlobal('innerHeight', innerHeight)
  vi.stubGlobal('screen', { width, height })
  // The window's size is stored at each resize event, so without this one the stubbed size would
  // go unread.
  dispatchEvent(new Event('resize'))
  const { screenWidth, screenHeight } = windowInfo()
  expect([screenWidth, screenHeight]).toEqual(size)
})
