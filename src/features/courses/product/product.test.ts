/*
 * Checks the rules behind the product page without rendering it: prices and sales texts, course
 * ids, payment options, order requests and the address after the payment. The fixtures below are
 * shared, and single tests override the fields they need.
 */
import { expect, test } from 'vitest'
import { normalizeCourseGoodsInfo } from '@/api/goods'
import { PaymentMethod } from '@/api/payments'
import type { MergedStudent } from '@/shared/account/students'
import { getPendingCourseGoodsId, resolveGoodsIdFromOptions, setPendingCourseGoodsId } from './afterLogin'
import { formatSpecLabel, objectionTo, orderRequestFor, pageAfterPayment, paymentOptionsFor } from './purchase'
import { formatSales, headerPricesOf } from './showcase'

/**
 * The ampersand shows whether the name is encoded in an address.
 */
const spec = normalizeCourseGoodsInfo({ id: 7, subjectId: 402, subjectName: 'A&B' })
const formal: MergedStudent = { id: 5, sourceType: 'formal', nickname: 'Mia', username: 'lm5', phone: '13800000001' }
/**
 * Has the same id as the formal student, so only `sourceType` tells them apart. The spaces around
 * the phone must not reach the order.
 */
const temporary: MergedStudent = { id: 5, sourceType: 'temporary', nickname: 'Leo', phone: ' 13800000002 ' }

test.each([
  [12345, '1w+人付款'],
  [1500, '1千+人付款'],
  [999, '999人付款'],
  [-3, '0人付款'],
  [undefined, '0人付款'],
])('%s sales are shown as %s', (sales, text) => expect(formatSales(sales)).toBe(text))

test('the header shows both prices of the variant that is cheapest for members', () => {
  // The first variant has no member price, so its 50 counts for members too. The others tie at 40,
  // and the earlier one wins with its price of 90.
  const specs = [{ price: 50 }, { price: 90, vipPrice: 40 }, { price: 60, vipPrice: 40 }]
  expect(headerPricesOf(specs)).toEqual({ price: 90, vipPrice: 40 })
  expect(headerPricesOf([])).toEqual({ price: 0, vipPrice: 0 })
})

test('only a positive number is a course id', () => {
  // If both parameters are given, `id` wins over `goodsId`.
  expect([{ goodsId: '12' }, { id: '3', goodsId: '12' }, { id: 'abc' }].map(resolveGoodsIdFromOptions)).toEqual([12, 3, 0])
  // The invalid ids come after 7 and must not overwrite it.
  for (const id of ['7', 0, -3, 'abc']) setPendingCourseGoodsId(id)
  expect(getPendingCourseGoodsId()).toBe(7)
})

test.each([
  ['数学', 0, '数学一对一'],
  ['', 1, '一对多'],
  ['', 2, '默认规格'],
])('the variant %j of type %d is labelled %s', (subjectName, courseType, label) =>
  expect(formatSpecLabel({ subjectName, courseType })).toBe(label),
)

test.each([
  [100, 100, ['钱包余额支付（余额：100）', '微信支付']],
  [30, 100, ['微信支付', '组合支付（钱包余额扣30，微信扣70）']],
  [0, 100, ['微信支付']],
  [30, 0, ['微信支付']],
])('a balance of %d can pay %d by %j', (balance, total, usable) => {
  // A disabled wallet stays in the list, so it is dropped here before comparing.
  expect(paymentOptionsFor(balance, total, total).flatMap(({ label, disabled }) => (disabled ? [] : label))).toEqual(usable)
})

// Each row repairs the problem of the row before. The referrer's phone is wrong from the start,
// but is reported only once the student and the variant are right.
test.each([
  [{}, '1', '请选择上课学生'],
  [{ student: { ...formal, phone: '12800000001' } }, '1', '请选择联系方式正确的上课学生'],
  [{ student: formal }, '1', '请选择课程规格'],
  [{ student: formal, spec }, '1', '请输入正确的推荐人手机号'],
  [{ student: temporary, spec }, '', undefined],
])('the first problem is reported: %#', (choice, typed, objection) => expect(objectionTo(choice, typed)).toBe(objection))

test('an order contains only the fields that its student and its payment method need', () => {
  const paying = { payPassword: 'digest', points: 30 }
  const common = { type: 1, num: 4, source: 1, courseGoodsItemId: 7 }
  // Both requests get the same password and points, but only the combined one may keep them. The
  // strict comparison would also notice a key left with the value undefined.
  const combined = orderRequestFor({ student: formal, spec, count: 4 }, { ...paying, payment: PaymentMethod.Combined, inviterPhone: '' })
  expect(combined).toStrictEqual({ ...common, ...paying, payment: 2, phone: '13800000001', studentId: 5 })
  const wechat = orderRequestFor({ student: temporary, spec, count: 4 }, { ...paying, payment: PaymentMethod.Wechat, inviterPhone: '139' })
  expect(wechat).toStrictEqual({ ...common, payment: 0, phone: '13800000002', inviterPhone: '139', studentName: 'Leo' })
})

test('a trial lesson leads to its form', () => {
  // A missing account must appear as an empty parameter, not as the text "undefined".
  expect(pageAfterPayment(31, { student: { ...formal, username: undefined }, spec, count: 1 }, true)).toBe(
    '/pkg-extra/course-goods/order-submit?orderId=31&required=1&num=1&subjectId=402&subjectName=A%26B&studentName=Mia&studentAccount=&phone=13800000001',
  )
})
