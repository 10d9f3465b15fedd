import { avatarOf } from '../../media/pictures/content'
import { newParent, nextId, type Parent } from '../../state'
import { madeUpPhone } from '../classmates'
import { addPastCourseOrder } from '../courses/orders'
import { addDays, today } from '../ledger'
import { orderNumberOf } from '../wallet/payments'

const VARIANTS = { englishTrial: 11, mathsTrial: 12, english: 21, phonics: 101, maths: 31, mathsGroup: 32, chinese: 41 }

/** Enough for a year after the weeks that have passed. */
const HOURS = 64

type Purchase = [course: keyof typeof VARIANTS, daysAgo: number]

function buy(parent: Parent, student: Parent['students'][number], purchases: Purchase[], inviterId?: number) {
  for (const [course, daysAgo] of purchases) {
    const isTrial = course.endsWith('Trial')
    const day = addDays(today(), -daysAgo)
    const order = addPastCourseOrder(parent, day, { variantId: VARIANTS[course], num: isTrial ? 1 : HOURS, student, inviterId })
    if (!isTrial) continue
    order.item.form = {
      ...{ experienceOrderId: orderNumberOf(order), gradeId: 130, edition: '彩虹版', remark: '' },
      ...{ classDate: `${addDays(day, 2)} 00:00:00`, startTime: '19:00:00', endTime: '20:00:00' },
    }
  }
}

/** The elder child has had ten weeks in every class, the younger a few lessons. None falls on today, whose hour would decide. */
export function demoLessons(parent: Parent) {
  const [elder, younger] = parent.students
  if (!elder || !younger) return
  buy(parent, elder, [
    ['maths', 77],
    ['chinese', 72],
    ['english', 72],
    ['mathsGroup', 71],
    ['phonics', 70],
  ])
  buy(parent, younger, [['english', 26]])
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

/** Families who have bought courses on this partner's word. */
export function demoCommissions(partner: Parent) {
  Object.entries(FAMILIES).forEach(([name, purchases], index) => {
    const id = nextId()
    const family = newParent(madeUpPhone(137, id))
    const student = { id, name, phone: family.phone, formal: true, isDefault: true }
    Object.assign(family.profile, { name: `${name}妈妈`, nickname: `${name}妈妈`, imagePath: avatarOf(index) })
    family.students.push(student)
    buy(family, student, purchases, partner.id)
  })
}
