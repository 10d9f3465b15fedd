/*
 * Checks the three rewards shown for a medal; both ends of the table and unknown rewards use 10
 * less, but not below 0, and 10 more.
 */
import { expect, test } from 'vitest'
import { medalRewardLevels } from './medalRewards'

test.each([
  [10, [0, 10, 30]],
  [30, [10, 30, 100]],
  [5000, [3000, 5000, 10000]],
  [10000, [9990, 10000, 10010]],
  [25, [15, 25, 35]],
  [5, [0, 5, 15]],
  [0, [0, 0, 10]],
])('a medal for %i coins, between the previous and the next one', (reward, levels) => expect(medalRewardLevels(reward)).toEqual(levels))
