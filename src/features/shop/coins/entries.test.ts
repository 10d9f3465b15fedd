/*
 * Checks the titles and signed amounts of coin ledger entries.
 */
import { expect, test } from 'vitest'
import { getAmountText, getTitle } from './entries'

// Source '12' as text finds its label, while 10 has none and gets the general one.
test.each([
  [{ source: 7, remark: '铅笔' }, '兑换扣除 - 铅笔'],
  [{ source: '12' as unknown as number, remark: '' }, '音标学习'],
  [{ source: 10 }, '学币变动'],
  [{ remark: '每日签到' }, '学币变动 - 每日签到'],
])('%j is titled %s', (entry, title) => expect(getTitle(entry)).toBe(title))

test('shows a change of 0 as a gain', () => {
  expect([5, 0, -30, undefined].map((addIntegral) => getAmountText({ addIntegral }))).toEqual(['+5', '+0', '-30', ''])
})
