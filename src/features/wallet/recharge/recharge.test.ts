/*
 * Checks the top-up field and the rows of the top-up list. An amount is followed from the typed
 * text to what remains after the field loses focus; an order is followed from the raw record
 * through `mapItem` to its refund state.
 */
import { expect, test } from 'vitest'
import type { RechargeLogItem } from '@/api/points'
import { formatAmountOnBlur, objectionToTopUp, sanitizeAmountInput } from './amount'
import { mapItem, refundStateOf } from './rows'

// "0.001" is cut to "0.00", which is no amount, so leaving the field clears it. The upper limit is
// applied on leaving too, not while typing.
test.each([
  ['abc', '', ''],
  ['a12.345', '12.34', '12.34'],
  ['1.2.3', '1.23', '1.23'],
  ['012.30', '012.30', '12.3'],
  ['0.001', '0.00', ''],
  ['.', '.', ''],
  ['.5', '.5', '0.5'],
  ['10000.01', '10000.01', '10000'],
])('typing %o shows %o, and %o after the field has lost the focus', (typed, shown, left) => {
  expect(sanitizeAmountInput(typed)).toBe(shown)
  expect(formatAmountOnBlur(shown)).toBe(left)
})

test('accepts top-ups from 0.01 to 10000 yuan', () => {
  expect([0, 0.01, 10000, 10000.01].map(objectionToTopUp)).toEqual(['充值金额不能低于0.01元', undefined, undefined, '单次充值最多10000元'])
})

const TOP_UP = { id: 1, type: 0, payment: 0, status: 1, money: 100, orderId: 7, createTime: '2024-05-01 10:00:00' }
const rowOf = (change: object) => mapItem({ ...TOP_UP, ...change } as RechargeLogItem)

// The lookups are strict, so a type of '0' or a status of '1' as text finds no entry.
test.each([
  [{}, '微信充值余额（微信支付）', '成功', '+100'],
  [{ status: 4, money: '99.50' }, '微信充值余额（微信支付）', '退款中', '99.5'],
  [{ type: 1, payment: 1 }, '购买课程（余额支付）', '成功', '100'],
  [{ type: '0', payment: 2, status: '1', money: null }, '余额变动', '未知状态', '0'],
])('an order with %j shows the title %s, the status %s and the amount %s', (change, title, statusText, amountText) => {
  expect(rowOf(change)).toMatchObject({ title, statusText, amountText })
})

// The clock stands exactly seven days after `TOP_UP`, which is still open; one second more is
// expired. "上周" parses to NaN, and a comparison with NaN is false, hence 'open'.
test.each([
  [{}, 'open'],
  [{ createTime: '2024-05-01 09:59:59' }, 'expired'],
  [{ createTime: '2024-04-20T10:00:00Z' }, 'expired'],
  [{ createTime: '上周' }, 'open'],
  [{ createTime: null, type: 1 }, 'open'],
  [{ orderId: ' ' }, 'none'],
  [{ status: 4 }, 'none'],
])('after seven days, the refund of an order with %j is %s', (change, state) => {
  expect(refundStateOf(rowOf(change), new Date(2024, 4, 8, 10).getTime())).toBe(state)
})
