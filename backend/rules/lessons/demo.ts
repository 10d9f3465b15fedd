import { avatarOf } from '../../media/pictures/content'
import { newParent, nextId, type Parent } from '../../state'
import { madeUpPhone } from '../classmates'
import { addPastCourseOrder } from '../courses/orders'
import { addDays, today } from '../ledger'
import { orderNumberOf } from '../wallet/payments'

const VARIANTS = { englishTrial: 11, mathsTrial: 12, english: 21, phonics: 101, maths: 31, mathsGroup: 32, chinese: 41 }

/** Class hours of a demo course: enough for one lesson a week, from eleven weeks ago until a year from now. */
const HOURS_PER_COURSE = 64

type Purchase = [course: keyof typeof VARIANTS, daysAgo: number]

function addOrders(parent: Parent, student: Parent['students'][number], purchases: Purchase[], inviterId?: number) {
  for (const [course, daysAgo] of purchases) {
    const isTrial = course.endsWith('Trial')
    const day = addDays(today(), -daysAgo)
    const order = addPastCourseOrder(parent, day, { variantId: VARIANTS[course], num: isTrial ? 1 : HOURS_PER_COURSE, student, inviterId })
    if (!isTrial) continue
    order.item.form = {
      ...{ experienceOrderId: orderNumberOf(order), gradeId: 130, edition: '彩虹版', remark: '' },
      ...{ classDate: `${addDays(day, 2)} 00:00:00`, startTime: '19:00:00', endTime: '20:00:00' },
    }
  }
}

/**
 * Adds courses: the elder child has had some ten lessons in each class, the younger a few. No lesson is today: the time of day
 * would decide whether it counts as finished.
 */
export function demoLessons(parent: Parent) {
  const [elder, younger] = parent.students
  if (!elder || !younger) return
  addOrders(parent, elder, [
    ['maths', 77],
    ['chinese', 72],
    ['english', 72],
    ['mathsGroup', 71],
    ['phonics', 70],
  ])
  addOrders(parent, younger, [['english', 26]])
}

const FAMILIES: Record<string, Purchase[]> = {
  顾一凡: [
    ['mathsTrial', 88],
    ['maths', 80],
  ],
  许诗涵: [
    ['english', 61],
    ['chinese', 44],
  ],
  唐子墨: [['mathsGroup', 52]],
  宋雨桐: [
    ['englishTrial', 23],
    ['phonics', 15],
  ],
  韩嘉树: [['mathsTrial', 4]],
}

/** Adds families whose courses were ordered with this partner as the inviter. */
export function demoCommissions(partner: Parent) {
  Object.entries(FAMILIES).forEach(([name, purchases], index) => {
    const id = nextId()
    const family = newParent(madeUpPhone(137, id))
    const student = { id, name, phone: family.phone, formal: true, isDefault: true }
    Object.assign(family.profile, { name: `${name}妈妈`, nickname: `${name}妈妈`, imagePath: avatarOf(index) })
    family.students.push(student)
    addOrders(family, student, purchases, partner.id)
  })
}
