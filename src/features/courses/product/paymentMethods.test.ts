/*
 * Checks the default method together with the split, which is null unless the balance covers only
 * a part: 33.333 of 100 becomes 33.33 and 66.67.
 */
import { expect, test } from 'vitest'
import { calcComboPayAmount, resolveDefaultPaymentMethod } from './paymentMethods'

test.each([
  ['50', 100, 2, { balancePay: 50, wechatPay: 50 }],
  [33.333, 100, 2, { balancePay: 33.33, wechatPay: 66.67 }],
  [80, 80, 1, null],
  ['none', 80, 0, null],
  [100, 0, 0, null],
])('with a balance of %j and a total of %i, the default is method %i', (balance, total, method, split) => {
  expect(resolveDefaultPaymentMethod(balance, 1, total)).toBe(method)
  expect(calcComboPayAmount(balance, 1, total)).toEqual(split)
})
