/*
 * Checks the form for trial lessons from purchase to listing, and the textbook search. `buyer`
 * gives each test a fresh parent with a student, and puts orders directly into that parent's
 * state, so no payment has to be played through. The tests then send forms and compare the orders
 * still lacking one.
 */
import { expect, test } from 'vitest'
import type { CatalogueBook } from '@/api/goods'
import type { CourseGoodsOrder } from '@/api/orders'
import { PayOrderStatus } from '@/api/payments'
import type { Paged } from '@/api/records'
import { addPastCourseOrder } from '../rules/courses/orders'
import { daysAgo, today } from '../rules/ledger'
import { orderNumberOf } from '../rules/wallet/payments'
import { newClient } from '../testing'

const student = { id: 1, name: '小满', phone: '13900000001', formal: true, isDefault: true }
/**
 * A complete form that is accepted as it stands. The date is computed, three days ahead, because a
 * fixed one would some day be in the past and be refused.
 */
const FORM = {
  gradeId: 130,
  edition: '小学语文人教版',
  remark: '',
  classDate: `${daysAgo(-3)} 00:00:00`,
  startTime: '09:00:00',
  endTime: '10:00:00',
}

function buyer() {
  const client = newClient({ students: [student] })
  const buy = (order: { variantId: number; num?: number; status?: PayOrderStatus }) =>
    orderNumberOf(addPastCourseOrder(client.parent, today(), { ...order, student }))
  // `fields` come last, so a test can spoil or add a single field and leave the rest valid.
  const send = (experienceOrderId: number, fields = {}) =>
    client.post('/parent/goods/addExperienceOrderRemark', { ...FORM, experienceOrderId, ...fields })
  const unfilled = async () => (await client.get('/parent/goods/getUnfilledExperienceCourseOrders')).data
  return { ...client, buy, send, unfilled }
}

test('a form is saved in its order, which is then no longer listed as lacking a form', async () => {
  const { buy, send, unfilled, post } = buyer()
  // Both orders are for trial lessons, but only the paid one may be listed as lacking a form.
  const [orderId, unpaid] = [buy({ variantId: 11 }), buy({ variantId: 12, status: PayOrderStatus.Unpaid })]
  const listed = async (status: number) => (await post<Paged<CourseGoodsOrder>>('/parent/goods/getCourseGoodsOrder', { status })).data.list
  expect(await unfilled()).toEqual([orderId])

  await send(orderId)
  // A form can be sent again for the same order. The later one adds the score, and the other
  // fields must still be there.
  await send(orderId, { wishScore: 10 })
  expect(await unfilled()).toEqual([])
  expect(await listed(PayOrderStatus.Paid)).toMatchObject([{ orderId, useNum: 0, experienceOrderRemark: { ...FORM, wishScore: 10 } }])
  expect(await listed(PayOrderStatus.Unpaid)).toMatchObject([{ orderId: unpaid, experienceOrderRemark: null }])
})

test("a form is accepted only if it is complete, and only for the parent's own paid trial lesson", async () => {
  const { buy, send, unfilled } = buyer()
  const id = buy({ variantId: 11 })
  // Each attempt breaks one condition: another parent's order, an order that is no trial lesson, a
  // refunded one, no edition, a start time that is not offered, and a date in the past.
  const answers = [
    await buyer().send(id),
    await send(buy({ variantId: 21, num: 4 })),
    await send(buy({ variantId: 12, status: PayOrderStatus.Refunded })),
    await send(id, { edition: '' }),
    await send(id, { startTime: '03:00:00' }),
    await send(id, { classDate: `${daysAgo(1)} 00:00:00` }),
  ]
  expect(answers.filter(({ code }) => code === 0)).toEqual([])
  // A refused form must not be stored, so the first order is still waiting. The other two orders
  // never belonged in this list.
  expect(await unfilled()).toEqual([id])
})

// "七年级" fits both halves of the school year, so two books are expected, the first half before the
// second.
test('textbooks are found by a part of the edition and of the grade', async () => {
  const query = { subjectName: '初中数学', editionName: '北师', gradeName: '七年级' }
  const { data } = await newClient().post<CatalogueBook[]>('/parent/queryBookInfo', query)
  expect(data.map(({ editionName, gradeName }) => editionName + gradeName)).toEqual(['北师大版七年级上', '北师大版七年级下'])
})
