import { avatarOf } from '../../media/pictures/content'
import { newParent, nextId, type Parent } from '../../state'
import { addPastCourseOrder } from '../courses/orders'
import { addDays, today } from '../ledger'

const VARIANTS = { englishTrial: 11, mathsTrial: 12, english: 21, phonics: 22, maths: 31, mathsGroup: 32, chinese: 41 }

type Purchase = [course: keyof typeof VARIANTS, hours: number, daysAgo: number]

function buy(parent: Parent, student: Parent['students'][number], purchases: Purchase[], inviterId?: number) {
  parent.timetableDay = today()
  for (const [course, num, daysAgo] of purchases)
    addPastCourseOrder(parent, addDays(today(), -daysAgo), { variantId: VARIANTS[course], num, student, inviterId })
}

/** The elder child has had ten weeks in every class, the younger a few lessons. None falls on today, whose hour would decide. */
export function demoLessons(parent: Parent) {
  const [elder, younger] = parent.students
  if (!elder || !younger) return
  buy(parent, elder, [
    ['maths', 16, 77],
    ['chinese', 12, 72],
    ['english', 16, 72],
    ['mathsGroup', 12, 71],
    ['phonics', 12, 70],
  ])
  buy(parent, younger, [['english', 8, 26]])
}

const FAMILIES: Record<string, Purchase[]> = {
  顾一凡: [
    ['mathsTrial', 1, 88],
    ['maths', 24, 80],
  ],
  许诗涵: [
    ['english', 16, 61],
    ['chinese', 12, 44],
  ],
  唐子墨: [['mathsGroup', 16, 52]],
  宋雨桐: [
    ['englishTrial', 1, 23],
    ['phonics', 12, 15],
  ],
  韩嘉树: [['mathsTrial', 1, 4]],
}

/** Families who have bought courses on this partner's word. */
export function demoCommissions(partner: Parent) {
  Object.entries(FAMILIES).forEach(([name, purchases], place) => {
    const id = nextId()
    const family = newParent(`137${String(id).padStart(8, '0')}`)
    const student = { id, name, phone: family.phone, formal: true, isDefault: true }
    Object.assign(family.profile, { name: `${name}妈妈`, nickname: `${name}妈妈`, imagePath: avatarOf(place) })
    family.students.push(student)
    buy(family, student, purchases, partner.id)
  })
}
