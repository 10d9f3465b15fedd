import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PayOrderStatus } from '@/api/payments'
import { demoStudents } from '../../api/students'
import { newParent, nextId, type Parent } from '../../state'
import { addPastCourseOrder } from '../courses/orders'
import { today } from '../ledger'
import { commissionsOf } from './commissions'
import { demoLessons } from './demo'
import { classHoursOf, hourTotalsOf } from './hours'
import { lessonsOf } from './lessons'

const [MATHS_TRIAL, MATHS] = [12, 31]
const itIs = (time: string) => vi.setSystemTime(new Date(time))

beforeEach(() => void itIs('2026-03-02 12:00'))
afterEach(() => void vi.useRealTimers())

function family() {
  const parent = newParent(`139000${nextId()}`)
  demoStudents(parent)
  return { parent, student: parent.students[0]! }
}

test('paid hours are given week by week, and used up as they pass', () => {
  const { parent, student } = family()
  addPastCourseOrder(parent, today(), { variantId: MATHS_TRIAL, student })
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student })
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student, status: PayOrderStatus.Refunded })
  expect(lessonsOf(parent, student.id).map(({ day }) => day.slice(5))).toEqual(['03-04', '03-11', '03-18', '03-25', '04-01'])

  itIs('2026-03-11 19:59')
  expect(hourTotalsOf(parent)).toEqual({ used: 1, remaining: 4 })
  itIs('2026-03-11 20:00')
  expect(classHoursOf(parent)[0]).toMatchObject({
    useClassHourDetail: [0, 1].map((courseGoodsType) => ({ courseGoodsType, classHourNum: 1 })),
    remainingClassHourDetail: [{ subjectName: '小学数学', courseGoodsType: 1, classHourNum: 3 }],
  })
})

test("a course bought for another family's child shows to that child's parent alone", () => {
  const [giver, { parent, student }] = [family().parent, family()]
  addPastCourseOrder(giver, today(), { variantId: MATHS, num: 4, student })
  expect([parent, giver].map((one) => hourTotalsOf(one).remaining)).toEqual([4, 0])
  expect(() => lessonsOf(giver, student.id)).toThrow('没有找到这位学生')
})

test('the demo children have the same lessons behind and ahead a year later', () => {
  const { parent, student } = family()
  demoLessons(parent)
  const ahead = () => lessonsOf(parent, student.id).flatMap(({ id, isFinished }) => (isFinished ? [] : [id]))
  const atFirst = ahead()
  expect(atFirst.length).toBeGreaterThan(10)
  itIs('2027-03-05 23:00')
  expect(ahead()).toEqual(atFirst)
})

test('a partner earns a share of finished lessons, also with a new phone, and nobody else sees it', () => {
  const [partner, { parent, student }] = [family().parent, family()]
  partner.profile.roleId = 3
  const { cents } = addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student, inviterId: partner.id })
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student: parent.students[1]! })
  partner.phone = '13700000001'
  itIs('2026-03-12 12:00')
  const oneDay = { beginTime: '2026-03-11 00:00:00', endTime: '2026-03-11 23:59:59' }
  const askedBy = (asker: Parent) => commissionsOf(asker, { parentId: partner.id, ...oneDay, pageNum: 1, pageSize: 10, accountStatus: 1 })
  const money = cents / 4 / 10 / 100
  expect(askedBy(partner)).toMatchObject({
    commissionTotal: 2 * money,
    queryCommissionTotal: money,
    records: [{ studentName: '林小满', money }],
  })
  expect(() => askedBy(parent)).toThrow('只能查看自己的课时收入')
})
