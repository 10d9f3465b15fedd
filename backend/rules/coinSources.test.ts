/*
 * Books one deduction on top of a new demo parent's history and checks the converted log as a
 * whole.
 */
import { expect, test } from 'vitest'
import { newDemoParent } from '../demo'
import { coinChangesOf } from './coinSources'
import { grantCoins } from './ledger'

test('the coin log adds up to the balance, and coins for study have a source number', () => {
  const parent = newDemoParent('13700009999')
  grantCoins(parent, -5, '兑换扣除：铅笔')
  const changes = coinChangesOf(parent)
  expect(changes[0]).toMatchObject({ source: 7, remark: '铅笔', addIntegral: -5 })
  expect(changes.reduce((sum, { addIntegral }) => sum + addIntegral, 0)).toBe(parent.coins)
  expect(changes.map(({ source }) => source)).toEqual(expect.arrayContaining([1, 2, 3, 4]))
  // An unknown source name falls back to 0, so only sign-ins, tasks and battles may have it.
  expect(changes.filter(({ source, remark = '' }) => !source && !/签到|任务|PK/.test(remark))).toEqual([])
})
