/*
 * Tests the course shop through its requests: listing, prices, paying for trial lessons, refusals
 * and buying for another parent's student. `newBuyer` gives each case a parent with money, a pay
 * password and a `buy` function that sends the order `TRIAL` with some fields changed. The tests
 * then compare the replies with the parent's balance, students and payments.
 */
import { expect, test } from 'vitest'
import type { ListedCourseGoods } from '@/api/goods'
import type { YeePayOrderResult } from '@/api/payments'
import type { Paged } from '@/api/records'
import type { MemberRole } from '@/store/account'
import { drawPicture } from '../media/pictures'
import { courseOrders } from '../rules/courses/orders'
import { digestOf } from '../rules/passwords'
import { balanceOf, changeBalance, MoneyReason } from '../rules/wallet/money'
import { setPayPassword } from '../rules/wallet/payPassword'
import { newClient } from '../testing'

const payPassword = digestOf('123456')
/**
 * A complete order that is accepted as it stands, so a test names only the field it is about.
 */
const TRIAL = { type: 1, payment: 1, payPassword, num: 1, courseGoodsItemId: 11, studentName: '小米', phone: '13800000071' }

function newBuyer(roleId: MemberRole = 1) {
  const client = newClient()
  client.parent.profile.roleId = roleId
  setPayPassword(client.parent, payPassword)
  // Money is counted in cents: 1000_00 is 1000 yuan, enough for the orders below, so that a
  // refusal isn't due to a lack of money.
  changeBalance(client.parent, 1000_00, MoneyReason.TopUp)
  return { ...client, buy: (change = {}) => client.post<YeePayOrderResult>('/parent/yeePay/createYeePayOrder', { ...TRIAL, ...change }) }
}

test('the courses on sale are listed, each with its pictures', async () => {
  const find = async (query: object) => (await newClient().post<Paged<ListedCourseGoods>>('/parent/goods/getCourseGoods', query)).data
  const { list } = await find({ status: 0 })
  // `images` holds several paths in one string, separated by a comma or by five underscores. The
  // path is also given as the message of `expect`, so a failure shows which picture is lacking.
  for (const path of list.flatMap(({ images }) => images.split(/,|_____/))) expect(drawPicture(path), path).toContain('<svg')
  expect((await find({ courseCategoryId: 1 })).list.map(({ type }) => type)).toEqual([0, 0])
  expect((await find({ goodsId: 6, status: 0 })).total).toBe(0)
})

test.each([
  [1, 600_00],
  [2, 500_00],
] as const)('role %d pays %d cents for eight hours', async (role, cents) => {
  const { parent, buy } = newBuyer(role)
  await buy({ courseGoodsItemId: 32, num: 8 })
  expect(balanceOf(parent)).toBe(1000_00 - cents)
})

test('a paid trial lesson is listed as lacking its form; buying a second one does not add the student again', async () => {
  const { parent, buy, get } = newBuyer()
  // An order with payment 0 leaves the list of students empty; the student appears only after the
  // orders below.
  await buy({ payment: 0 })
  expect(parent.students).toEqual([])
  const paid = [(await buy()).data.orderId, (await buy()).data.orderId]
  // An array in `toMatchObject` must also have the same length, so a second entry for the same
  // student would fail here.
  expect(parent.students).toMatchObject([{ name: '小米', formal: true }])
  // Gives the order at the head of the list a form. That is the later of the two paid ones, so
  // only `paid[0]` is still reported as lacking its form. The cast lets an empty object stand for
  // a form.
  courseOrders.ordersOf(parent)[0]!.item.form = {} as never
  expect((await get('/parent/goods/getUnfilledExperienceCourseOrders')).data).toEqual([paid[0]])
})

// Each row changes the valid order just enough to break one rule. 4.5 lessons are more than the
// minimum of 4 but are still refused, as the number must be whole, and 201 is one above the
// maximum.
test.each([
  [{ num: 2 }, '体验课每次限购1课时'],
  [{ courseGoodsItemId: 21, num: 3 }, '该课程4课时起购'],
  [{ courseGoodsItemId: 21, num: 4.5 }, '该课程4课时起购'],
  [{ courseGoodsItemId: 21, num: 201 }, '单次最多购买200课时'],
  [{ courseGoodsItemId: 61, num: 10 }, '该课程已下架'],
  [{ inviterPhone: '13100000000' }, '推荐人不存在'],
])('%j is refused: %s', async (change, message) => {
  const { parent, buy } = newBuyer()
  expect((await buy(change)).msg).toBe(message)
  // A refused order must leave no trace among the payments.
  expect(parent.payments).toEqual([])
})

test("a course can be bought for another parent's student only with the student's phone number", async () => {
  const other = newBuyer()
  await other.buy()
  const studentId = other.parent.students[0]!.id
  const { buy } = newBuyer()
  // The phone differs from the one in `TRIAL` in its last digit only, and the reply is the same as
  // for a student who doesn't exist.
  expect((await buy({ studentId, phone: '13800000072' })).msg).toBe('没有找到这位学生')
  expect((await buy({ studentId })).code).toBe(0)
})
