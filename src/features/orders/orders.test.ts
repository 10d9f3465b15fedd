/*
 * Checks how raw orders become cards, facts and links, using the real mapping functions without
 * mocks. The cases for courses start from one shared order and override single fields, so a change
 * to its defaults shifts the expected amounts, tabs and addresses. Several cases run a card and a
 * fact function on the same order, to pin down where the list and the page agree or differ.
 */
import { describe, expect, test } from 'vitest'
import type { CoinOrder, CourseGoodsOrder, OrderRemark } from '@/api/orders'
import { filterCourseGoodsByTab, mapCoinOrder, mapCourseGoodsOrder, productTabs } from './cards'
import { examRows, formatClassTime, formatTeacherRequirement, mapStatus, purchaseFacts, studentFacts, type Fact } from './facts'
import { orderDetailUrl, trialFormUrl } from './links'

/**
 * The money of 70 and the points of 30 add up to 100 for 3 lessons, a price that has no exact
 * decimal form.
 */
const order = (fields: Partial<CourseGoodsOrder> = {}): CourseGoodsOrder => ({
  ...{ id: 12, title: '体验课', images: '', payment: 0, status: 1, createTime: '2024-05-01 10:00:00', num: 3, money: 70, points: 30 },
  ...fields,
})
const byLabel = (facts: Fact[]) => Object.fromEntries(facts.map(({ label, value }) => [label, value]))

// Of 3 lessons, 2 used or null still count as open, and 3 used as completed. Without `useNum`, or
// with status 4, none of the filtered tabs takes the order.
test.each<[Partial<CourseGoodsOrder>, string[]]>([
  [{ useNum: 2 }, ['待收货']],
  [{ useNum: null }, ['待收货']],
  [{ useNum: 3 }, ['已完成']],
  [{}, []],
  [{ useNum: 0, status: 4 }, []],
])('a course order with %j is in the tabs %j', (fields, labels) => {
  const tabs = productTabs.filter((tab) => tab.filter && filterCourseGoodsByTab([order(fields)], tab).length)
  expect(tabs.map(({ label }) => label)).toEqual(labels)
})

test('amounts are not rounded', () => {
  expect(mapCourseGoodsOrder(order())).toMatchObject({ payAmount: 100, price: 100 / 3 })
  // A count of 0 gives a price of 0 instead of a division of 70 by 0, and missing points add
  // nothing.
  expect(mapCourseGoodsOrder(order({ num: 0, points: undefined }))).toMatchObject({ payAmount: 70, price: 0 })
})

test.each([
  [0, '未支付 ￥100'],
  [1, undefined],
  [2, '失败，无需支付'],
  [3, '过期，无需支付'],
  [5, undefined],
])('the text for an unpaid course order of status %i is %s', (status, text) =>
  expect(mapCourseGoodsOrder(order({ status })).unpaidText).toBe(text),
)

// The page looks at the delivery unless the status is 0 or 2, so status 7 with delivery 1 reads
// 已发货 there, while the card shows 已拒绝.
test.each([
  [0, 2, '待审核', '待审核'],
  [1, 0, '已完成', '已支付'],
  [1, 1, '已完成', '已发货'],
  [1, 2, '已完成', '已完成'],
  [2, 1, '已拒绝', '已拒绝'],
  [7, 1, '已拒绝', '已发货'],
])('an exchange of status %i and delivery %i shows %s on its card and %s on its page', (status, orderStatus, onCard, onPage) => {
  const exchange = { status, orderStatus } as CoinOrder
  expect([mapCoinOrder(exchange).statusText, mapStatus(exchange)]).toEqual([onCard, onPage])
})

test('the link to the form of a trial lesson contains only valid data of the student', () => {
  const waiting = order({ studentName: '未命名', nickname: '小满', username: 'a&b', phone: '123' })
  // The set holds text, so the numeric id 12 must be matched as '12'.
  const card = mapCourseGoodsOrder(waiting, new Set(['12']))
  expect(orderDetailUrl(card)).toBe('/pkg-extra/order/course-detail?id=12&needFill=1&fillInfoOrderId=12')
  // Neither a name nor the phone '123' reaches the address. The & in the account is encoded, as it
  // would otherwise begin a new parameter.
  expect(trialFormUrl(card, 0)).toBe('/pkg-extra/course-goods/order-submit?orderId=12&num=3&educationStage=0&studentAccount=a%26b')
  expect(byLabel(studentFacts({ ...waiting, num: 0 }))).toEqual({ 课时数: '0课时', 学生姓名: '小满', 学生账号: 'a&b' })
})

test('shows a combined payment that is being refunded', () => {
  // The order has no `orderId`, so its number comes from the remark.
  expect(byLabel(purchaseFacts(order({ payment: 2, status: 4, experienceOrderRemark: { experienceOrderNum: 'T1' } })))).toMatchObject({
    订单编号: 'T1',
    支付时间: '-',
    支付方式: '组合支付 (余额: 30; 微信支付: 70)',
    状态: '退款中',
  })
})

describe("a trial lesson's form", () => {
  test('lists the exams of which anything is filled in', () => {
    expect(examRows({ examScoreOne: 0, examTypeTwo: 0, examTotalScoreTwo: 0, examTypeThree: 2, examTotalScoreThree: 120 })).toEqual([
      { type: '-', total: '-', score: '0' },
      { type: '月考', total: '120分', score: '-' },
    ])
  })

  test.each<[OrderRemark, string]>([
    [{ classDate: '2024-05-03 00:00:00', startTime: '9:5:00', endTime: '10:30:00' }, '05-03 (周五) 09:05-10:30'],
    [{ classDate: '2024-05-03', startTime: '09:00:00', endTime: '' }, '05-03 (周五)'],
    [{ classDate: '下周' }, '下周'],
    [{ startTime: '09:00', endTime: '10:00' }, ''],
  ])('the class time of %j is %s', (form, text) => expect(formatClassTime(form)).toBe(text))

  test('shows the names of known qualities, and unknown ones as they are', () => {
    // The empty tag between the two commas ends as an empty text and is filtered out, while 9 has
    // no name and stays.
    expect(formatTeacherRequirement({ tags: '1, 3,,9', remark: ' 耐心 ' })).toBe('幽默风趣，温柔，9，耐心')
  })
})
