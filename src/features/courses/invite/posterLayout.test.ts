/*
 * Checks the poster's size and the place of its QR code in two windows, the second of which has a
 * width that needs rounding.
 */
import { expect, test } from 'vitest'
import { posterSizeFor, resolvePosterQrRect } from './posterLayout'

test.each([
  [375, { width: 320, height: 571, cardWidth: 340, buttonWidth: 240 }, { qrX: 211, qrY: 463, qrSize: 84 }],
  [414, { width: 353, height: 629 }, { qrX: 233, qrY: 510, qrSize: 93 }],
])('in a window of %d px, the QR code is in its frame', (windowWidth, size, code) => {
  expect(posterSizeFor(windowWidth)).toMatchObject(size)
  expect(resolvePosterQrRect(size.height, windowWidth / 750)).toEqual(code)
})
