/*
 * Checks the helpers for a course's goods and for an order's student with awkward input: blanks,
 * placeholders, missing values and numbers out of range.
 */
import { expect, test } from 'vitest'
import { normalizeCourseGoodsInfo } from '@/api/goods'
import {
  getCourseGoodsCover,
  getCourseGoodsMinVipPrice,
  parseCourseGoodsImages,
  resolveCourseGoodsPayPrice,
  resolveSpecMinPurchaseNum,
} from './goods'
import { appendStudentQueryParams, resolveOrderStudentName, sanitizeScoreInput } from './orderStudent'

test.each([
  [' a, ,b _____c_____d', ['a', 'b'], ['c']],
  ['_____c', [], ['c']],
  [null, [], []],
])('separates the pictures of %j', (images, mainImages, detailImages) => {
  // In the first row, the blank between the commas is filtered out, and "d" is dropped because
  // only the first two parts are used.
  expect(parseCourseGoodsImages(images)).toEqual({ mainImages, detailImages })
  expect(getCourseGoodsCover(images, 'none')).toMatch(mainImages.length ? /^http.+\/a$/ : 'none')
})

// The role may be text, as it is converted to a number. A `vipPrice` of 0 counts as a price; only
// a missing one falls back to `price`.
test.each([
  [80, '2', 80],
  [80, 1, 100],
  [80, undefined, 100],
  [0, 2, 0],
  [null, 2, 100],
])('if the price for members is %j, a parent with the role %j pays %i', (vipPrice, roleId, price) =>
  expect(resolveCourseGoodsPayPrice(normalizeCourseGoodsInfo({ price: 100, vipPrice }), roleId)).toBe(price),
)

test('finds the lowest price for members, and the smallest number that can be bought', () => {
  // Negative and missing prices are left out, so 70 is the lower of 90 and 70. Without any price
  // the result is 0, not the Infinity of an empty `Math.min`.
  expect(getCourseGoodsMinVipPrice({ courseGoodsInfoList: [{ vipPrice: 90 }, { vipPrice: -1 }, {}, { vipPrice: 70 }] })).toBe(70)
  expect(getCourseGoodsMinVipPrice({})).toBe(0)
  expect([{ smallNum: 2.7 }, { smallNum: 0.5 }, null].map(resolveSpecMinPurchaseNum)).toEqual([2, 1, 1])
})

test('ignores placeholders in place of names and phones', () => {
  expect(resolveOrderStudentName(' NULL ', '未命名学生', '-', undefined, ' 小满 ')).toBe('小满')
  const parts = ['id=1']
  appendStudentQueryParams(parts, { nickname: '未命名', username: ' ', phone: ' 13800000000 ' })
  // This phone is not valid, so only the name and the account are added.
  appendStudentQueryParams(parts, { nickname: 'A&B', username: 'u1', phone: '12800000000' })
  expect(parts).toEqual(['id=1', 'phone=13800000000', 'studentName=A%26B', 'studentAccount=u1'])
})

// The digits are cut before the comparison: "1234" becomes "123", which is below 200, while "250"
// is replaced by the maximum. Leading zeros stay, as the result is text.
test('a typed exam score has at most three digits, and is at most 200', () =>
  expect(['98分', '1234', '250', 'abc', '007'].map((typed) => sanitizeScoreInput(typed))).toEqual(['98', '123', '200', '', '007']))
