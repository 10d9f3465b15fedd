/*
 * Checks the conversion of a level's times to seconds.
 */
import { expect, test } from 'vitest'
import { analysisTime } from './recording'

// The extra second of level 5205 applies to times with a colon, so " 12 " stays 12.
test.each([
  ['00:02.5', 1, 2.5],
  ['00:02.5', 5205, 3.5],
  ['0:01:05', 1, 65],
  [' 12 ', 5205, 12],
  [-2, 1, 0],
  ['', 1, undefined],
  ['soon', 1, undefined],
  [null, 1, undefined],
])('the time %j of level %i is %s seconds', (time, unitId, seconds) => expect(analysisTime(time, unitId)).toBe(seconds))
