/*
 * Checks the poster's size in pixels per kind of device. A tablet 800 pixels wide gives 0.55 * 800
 * = 440, and 440 / 630 * 1120 rounds to 782.
 */
import { expect, test } from 'vitest'
import { POSTER, posterScale } from './checkinPoster'

test.each([
  ['app-phone', 375, 315, 560],
  ['app-phone', 414, 348, 618],
  ['app-tablet', 1024, 530, 942],
  ['app-tablet', 800, 440, 782],
  ['h5-phone', 375, 300, 533],
  ['h5-tablet', 1024, 420, 747],
])('on an %s %i pixels wide the poster takes %i x %i', (device, windowWidth, width, height) => {
  const scale = posterScale(device, windowWidth)
  expect([Math.round(POSTER.width * scale), Math.round(POSTER.height * scale)]).toEqual([width, height])
})
