/*
 * Checks both formats around their border at 3600 seconds; 3725 is rounded down to 62 minutes.
 */
import { expect, test } from 'vitest'
import { formatTotalTime } from './totalTime'

test.each([
  [0, '00:00'],
  [59, '00:59'],
  [125, '02:05'],
  [3599, '59:59'],
  [3600, '60分钟'],
  [3725, '62分钟'],
])('%i seconds', (seconds, text) => expect(formatTotalTime(seconds)).toBe(text))
