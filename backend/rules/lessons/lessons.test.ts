/*
 * Runs the timetable, class hours and commissions against a clock that the tests move by hand.
 * Lessons are derived from paid orders at each call, so a test places orders, sets a later time
 * and asks again. Nothing here empties the shared state between tests, which is why each test
 * creates its own families and looks only at those.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PayOrderStatus } from '@/api/payments'
import { demoStudents } from '../../api/students'
import { courses } from '../../content/courses'
import { newParent, nextId, type Parent } from '../../state'
import { addPastCourseOrder } from '../courses/orders'
import { saveTrialForm } from '../courses/trialForm'
import { addDays, today } from '../ledger'
import { orderNumberOf } from '../wallet/payments'
import { commissionsOf } from './commissions'
import { demoLessons } from './demo'
import { classHoursOf, hourTotalsOf } from './hours'
import { lessonsOf } from './lessons'
import type { Lesson } from './timetable'

const [MATHS_TRIAL, MATHS, CHINESE] = [12, 31, 41]
/**
 * Without fake timers switched on, Vitest replaces only the date, and timers go on running. A time
 * without a zone is local, as are the days of the timetable.
 */
const setTime = (time: string) => vi.setSystemTime(new Date(time))

beforeEach(() => void setTime('2026-03-02 12:00'))
afterEach(() => void vi.useRealTimers())

/**
 * The first child has an account, which `lessonsOf` demands. The number from `nextId` keeps the
 * families' phones apart.
 */
function newFamily() {
  const parent = newParent(`139000${nextId()}`)
  demoStudents(parent)
  return { parent, student: parent.students[0]! }
}

type Order = ReturnType<typeof addPastCourseOrder>

function sendTrialForm(parent: Parent, trial: Order, gradeId: number) {
  const time = { classDate: `${addDays(today(), 5)} 00:00:00`, startTime: '14:00:00', endTime: '15:00:00' }
  saveTrialForm(parent, { experienceOrderId: orderNumberOf(trial), gradeId, edition: '人教版', remark: '', ...time })
}

/**
 * Cuts off the year: "2026-03-04" becomes "03-04".
 */
const daysOf = (lessons: Lesson[]) => lessons.map(({ day }) => day.slice(5))

test('a paid course has one lesson a week, and each uses up a class hour when it is over', () => {
  const { parent, student } = newFamily()
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student })
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student, status: PayOrderStatus.Refunded })
  // The second paid order joins the same class. Its lessons start a week after 03-25, the last one
  // of the first order, and so on 04-01. The refunded order adds none.
  setTime('2026-03-05 12:00')
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student })
  const lessons = () => lessonsOf(parent, student.id)
  expect(daysOf(lessons())).toEqual(['03-04', '03-11', '03-18', '03-25', '04-01', '04-08', '04-15', '04-22'])

  // The lesson of 03-11 ends at 20:00:00. A minute before, only that of 03-04 is used; at 20:00
  // sharp the second counts too, as the comparison includes the end itself.
  setTime('2026-03-11 19:59')
  expect(hourTotalsOf(parent)).toEqual({ used: 1, remaining: 7 })
  setTime('2026-03-11 20:00')
  expect(classHoursOf(parent)[0]).toMatchObject({
    useClassHourDetail: [{ subjectName: '小学数学', courseGoodsType: 1, classHourNum: 2 }],
    remainingClassHourDetail: [{ subjectName: '小学数学', courseGoodsType: 1, classHourNum: 6 }],
  })
})

test('each course on sale begins within a week, in its own class and at its own hour', () => {
  const { parent, student } = newFamily()
  const variants = courses.flatMap(({ type, offSale, variants }) => (type === 1 && !offSale ? variants : []))
  for (const { id, minHours } of variants) addPastCourseOrder(parent, today(), { variantId: id, num: minHours, student })
  const lessons = lessonsOf(parent, student.id)
  // `lessonsOf` sorts by time, so the first match is the course's earliest lesson.
  const firsts = variants.map(({ id }) => lessons.find(({ order }) => order.item.variantId === id)!)
  expect(new Set(firsts.map((lesson) => lesson.class.name)).size).toBe(variants.length)
  expect(new Set(firsts.map(({ start }) => start)).size).toBe(variants.length)
  // Comparing the filtered list with an empty one makes a failure show the lessons outside the
  // range, which runs from tomorrow to seven days ahead.
  expect(firsts.filter(({ day }) => day <= today() || day > addDays(today(), 7))).toEqual([])
  for (const { order, class: courseClass } of firsts) expect(order.item.subjectName).toBe(courseClass.book.subjectName)
})

test('a trial lesson has no date until its form is sent, and takes place at the hour and in the grade of the form', () => {
  const { parent, student } = newFamily()
  const order = addPastCourseOrder(parent, today(), { variantId: MATHS_TRIAL, student })
  // Six days pass without a form: the hour stays unused, since there is no lesson that could
  // finish.
  setTime('2026-03-08 12:00')
  expect(hourTotalsOf(parent)).toEqual({ used: 0, remaining: 1 })
  const time = { classDate: '2026-03-14 00:00:00', startTime: '14:00:00', endTime: '15:00:00' }
  saveTrialForm(parent, { experienceOrderId: orderNumberOf(order), gradeId: 150, edition: '人教版', remark: '', ...time })
  expect(lessonsOf(parent, student.id)).toMatchObject([
    { day: '2026-03-14', start: '14:00:00', end: '15:00:00', class: { startHour: 14, book: { gradeName: '五年级上册' } } },
  ])
  setTime('2026-03-14 15:00')
  expect(hourTotalsOf(parent)).toEqual({ used: 1, remaining: 0 })
})

test('a course is taught in the grade that was known when it was paid: a later form changes no lesson', () => {
  const { parent, student } = newFamily()
  const buy = (variantId: number) => addPastCourseOrder(parent, today(), { variantId, num: variantId === MATHS_TRIAL ? 1 : 12, student })
  // Picks lessons by class id. A trial lesson bears its order's id as class id, so it doesn't get
  // mixed in with the formal ones.
  const taught = (classId: number) =>
    lessonsOf(parent, student.id).flatMap(({ class: { classId: id, book }, topic }) =>
      id === classId ? `${book.subjectName}${book.gradeName} ${topic}` : [],
    )
  const trial = buy(MATHS_TRIAL)
  buy(CHINESE)
  const chinese = taught(503)
  // No form has been sent yet, so the class falls back to the third grade.
  expect(chinese[0]).toBe('小学语文三年级上册 多音字')
  setTime('2026-04-02 12:00')
  sendTrialForm(parent, trial, 170)
  buy(MATHS)
  const maths = taught(501)
  expect(maths[0]).toBe('初中数学七年级上册 有理数的加减')

  // Tries to disturb the lessons in three ways: another grade in the form, a second Chinese order
  // and a refund of the trial. The new Chinese lessons come after the first twelve, hence the
  // slice.
  sendTrialForm(parent, trial, 110)
  buy(CHINESE)
  trial.status = PayOrderStatus.Refunded
  expect(taught(503).slice(0, 12)).toEqual(chinese)
  expect(taught(501)).toEqual(maths)
})

test('the grade is also found when the phone orders for a child without knowing its new account', () => {
  const { parent } = newFamily()
  // A copy, so it still says that the child has no account after the first order has changed the
  // stored child.
  const named = { ...parent.students.find(({ formal }) => !formal)! }
  sendTrialForm(parent, addPastCourseOrder(parent, today(), { variantId: MATHS_TRIAL, student: named }), 150)
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student: named })
  // One trial lesson and four formal ones make five.
  expect(lessonsOf(parent, named.id).map((lesson) => lesson.class.book.gradeName)).toEqual(Array(5).fill('五年级上册'))
})

test("a course bought for another family's child is shown only to that child's parent", () => {
  // The giver pays, but the hours belong to the child, and `payersOf` finds the giver's order by
  // the child's id.
  const [giver, { parent, student }] = [newFamily().parent, newFamily()]
  addPastCourseOrder(giver, today(), { variantId: MATHS, num: 4, student })
  expect([parent, giver].map((one) => hourTotalsOf(one).remaining)).toEqual([4, 0])
  expect(() => lessonsOf(giver, student.id)).toThrow('没有找到这位学生')
})

test('the demo lessons take place as time passes, last for a year, and keep their ids and days', () => {
  const { parent, student } = newFamily()
  demoLessons(parent)
  const days = () => lessonsOf(parent, student.id).map(({ id, day }) => `${id} ${day}`)
  const ahead = () => lessonsOf(parent, student.id).filter(({ isFinished }) => !isFinished).length
  // Both are read before the clock moves, as later calls derive the lessons anew.
  const [daysAtFirst, aheadAtFirst] = [days(), ahead()]
  setTime('2026-03-16 12:00')
  // The elder child has five weekly courses, so two weeks finish ten lessons.
  expect(aheadAtFirst - ahead()).toBe(2 * 5)
  // 64 weekly lessons span 441 days. The orders are 70 to 77 days old, so some lessons still lie
  // ahead 364 days later.
  setTime('2027-03-01 12:00')
  expect(ahead()).toBeGreaterThan(0)
  expect(days()).toEqual(daysAtFirst)
})

test('a partner earns a commission on finished lessons, also after changing their phone number, and no other parent sees it', () => {
  const [partner, { parent, student }] = [newFamily().parent, newFamily()]
  partner.profile.roleId = 3
  const { cents } = addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student, inviterId: partner.id })
  // This order has no inviter, so its finished lessons must not raise the total.
  addPastCourseOrder(parent, today(), { variantId: MATHS, num: 4, student: parent.students[1]! })
  // Orders refer to the inviter by id, so a new phone number loses nothing.
  partner.phone = '13700000001'
  setTime('2026-03-12 12:00')
  const oneDay = { beginTime: '2026-03-11 00:00:00', endTime: '2026-03-11 23:59:59' }
  const askedBy = (asker: Parent) => commissionsOf(asker, { parentId: partner.id, ...oneDay, pageNum: 1, pageSize: 10, accountStatus: 1 })
  // The price in cents is divided by 4 hours, by 10 for the 10 percent of role 3, and by 100 to
  // get yuan. By 03-12 two lessons are finished, but only that of 03-11 is in the range.
  const money = cents / 4 / 10 / 100
  expect(askedBy(partner)).toMatchObject({
    commissionTotal: 2 * money,
    queryCommissionTotal: money,
    records: [{ studentName: '林小满', money }],
  })
  expect(() => askedBy(parent)).toThrow('只能查看自己的课时收入')
})
