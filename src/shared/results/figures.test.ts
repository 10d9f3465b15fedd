/*
 * Checks the edge cases of a time text and a star count.
 */
import { expect, test } from 'vitest'
import { formatTime2, starCount } from './figures'

test.each([
  [undefined, '00:00'],
  [0, '00:00'],
  [59, '00:59'],
  [125, '02:05'],
  [3599, '59:59'],
  [3600, '60分钟'],
  [3725, '62分钟'],
])('%s seconds are shown as %s', (seconds, text) => expect(formatTime2(seconds)).toBe(text))

// NaN passes the `typeof` check, so `star || 0` has to turn it into 0.
test.each([
  [3, 3],
  [7, 5],
  [-1, 0],
  [NaN, 0],
  ['3', 0],
  [undefined, 0],
])('a rating of %s fills %i stars', (star, count) => expect(starCount(star)).toBe(count))
