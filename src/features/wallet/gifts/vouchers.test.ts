/*
 * Pins down which gift amounts are refused, when a voucher is unused, and where a redemption code
 * is found.
 */
import { expect, test } from 'vitest'
import type { PointsTransfer } from '@/api/points'
import { isUnused, resolveCodeFromOptions, transferCodeOf, validateGiftAmount } from './vouchers'

// "一百" becomes NaN and is refused like an empty field, while "1e3" is 1000 and just equals the
// balance.
test.each([
  ['', '请输入赠送余额'],
  ['一百', '请输入赠送余额'],
  ['99.99', '最低赠送100余额'],
  [' 100 ', undefined],
  ['1e3', undefined],
  ['1000.01', '可赠送余额不足'],
])('the objection to a gift of %o from a balance of 1000 is %s', (typed, objection) => {
  expect(validateGiftAmount(typed, 1000)).toBe(objection)
})

test('only a status of 0 is unused', () => {
  expect([0, '0', 1, 2, null, undefined].filter((status) => isUnused({ status } as PointsTransfer))).toEqual([0, '0'])
})

test.each([
  ['AB', 'AB'],
  [{ code: '', redemptionCode: 'AB', data: { code: 'CD' } }, 'AB'],
  [{ data: { transferCode: 'CD' } }, 'CD'],
  [{ id: 3 }, ''],
  [null, ''],
])('the answer %j contains the code %o', (answer, code) => {
  expect(transferCodeOf(answer)).toBe(code)
})

// An empty first `code` ends the search of `scene`, so `q` is tried next. In the last link the
// text between the two "?" is split before decoding, which keeps "A%26B" whole.
test.each([
  [{ code: 'A%20B', scene: 'code=C' }, 'A%20B'],
  [{ scene: 'code=A+B=' }, 'A+B='],
  [{ scene: 'AB' }, ''],
  [{ scene: 'code=&code=A', q: 'code=B' }, 'B'],
  [{ scene: 'code=A%', q: 'code=B' }, 'A%'],
  [{ q: 'https://example.com/?from=1&code=A%26B&x=2?code=C' }, 'A&B'],
])('a page opened with %j fills in the code %o', (link, code) => {
  expect(resolveCodeFromOptions(link)).toBe(code)
})
