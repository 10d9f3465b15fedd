/*
 * Checks with one table both when a quick battle is refused and what the note on its button says.
 */
import { expect, it } from 'vitest'
import { refusalOfQuickBattle, usedQuickBattlesText } from './quickBattles'

// Coins are checked first, so 1 coin gives the toast about coins although no battle is left
// either.
it.each([
  [2, { freeCount: 10, useCount: 10 }, undefined, '(0/10)'],
  [2, { freeCount: 10, useCount: 3 }, undefined, '(7/10)'],
  [2, { freeCount: 10, useCount: 0 }, '明日再来哦~', '(10/10)'],
  [1, { freeCount: 10, useCount: 0 }, '学币不足~', '(10/10)'],
  [9, { freeCount: 0, useCount: 0 }, '明日再来哦~', ''],
  [undefined, {}, undefined, ''],
])('the quick battle with %s coins and %o', (coins, allowance, refusal, text) => {
  expect([refusalOfQuickBattle(coins, allowance), usedQuickBattlesText(allowance)]).toEqual([refusal, text])
})
