import type { ExperienceOrderRemark } from '@/api/goods'
import { PayOrderStatus, PayOrderType, type CourseOrderRequest } from '@/api/payments'
import { Refusal } from '../../refusal'
import { nextId, state, type Parent } from '../../state'
import { usedHoursOf } from '../lessons/timetable'
import { rewardInviter } from '../team/teams'
import { sell } from '../wallet/payments'
import { imagesOf, MOST_HOURS, variantWithId } from './catalogue'

/** What an order remembers of the course as it was sold, and of whom it is for. */
export interface CourseItem {
  goodsId: number
  variantId: number
  images: string
  /** 0 a trial lesson, 1 formal lessons. */
  goodsType: number
  courseType: number
  educationStage: number
  subjectId: number
  subjectName: string
  /** Class hours. */
  num: number
  /** Of any account. A temporary student gets one when the order is paid. */
  studentId?: number
  studentName: string
  phone: string
  /** Who was named in the order. By id, as a phone may be changed. */
  inviterId?: number
  /** What the parent told about the child for a trial lesson. */
  form?: ExperienceOrderRemark
  /** The child's, if it was known when the course was paid: what is told later changes no lesson that was held. */
  gradeId?: number
}

type Attendee = Pick<CourseItem, 'studentId' | 'studentName' | 'phone'>

const TRIAL = 0

/** Only the form of a trial lesson tells it. */
const gradeOf = (parent: Parent, studentId: number) =>
  courseOrders.ordersOf(parent).find(({ item }) => item.form && item.studentId === studentId)?.item.form?.gradeId

/** The student's own account, as the order pages show it. */
export const usernameOf = ({ studentId }: CourseItem) => (studentId ? `lm${studentId}` : '')

/** A child of another account is known only to whoever knows its phone, too. */
function attendeeOf(parent: Parent, { studentId, studentName, phone }: CourseOrderRequest): Attendee {
  if (!studentId) {
    const name = String(studentName ?? '').trim()
    if (!name || !/^1[3-9]\d{9}$/.test(phone)) throw new Refusal('请选择联系方式正确的上课学生')
    return { studentName: name, phone }
  }
  const student = state.parents.flatMap(({ students }) => students).find(({ id, formal }) => formal && id === Number(studentId))
  if (!student || (student.phone !== phone && !parent.students.includes(student))) throw new Refusal('没有找到这位学生')
  return { studentId: student.id, studentName: student.name, phone: student.phone }
}

function inviterIdOf(parent: Parent, phone?: string) {
  if (!phone) return undefined
  const inviter = state.parents.find((other) => other !== parent && other.phone === phone)
  if (!inviter) throw new Refusal('推荐人不存在')
  return inviter.id
}

function offerOf(parent: Parent, variantId: number, num: number, order: Attendee & Pick<CourseItem, 'inviterId' | 'form'>) {
  const found = variantWithId(variantId, parent)
  if (!found || found.course.offSale) throw new Refusal('该课程已下架')
  const { course, variant } = found
  const { courseType, educationStage, subjectId, subjectName, fewest } = variant
  if (course.type === TRIAL && num !== 1) throw new Refusal('体验课每次限购1课时')
  if (!Number.isInteger(num) || num < fewest) throw new Refusal(`该课程${fewest}课时起购`)
  if (num > MOST_HOURS) throw new Refusal(`单次最多购买${MOST_HOURS}课时`)
  const item: CourseItem = {
    ...{ goodsId: course.id, variantId: variant.id, images: imagesOf(course), goodsType: course.type },
    ...{ courseType, educationStage, subjectId, subjectName, num },
    ...order,
  }
  return { title: course.title, cents: (Number(parent.profile.roleId) > 1 ? variant.memberCents : variant.cents) * num, item }
}

/** Lessons need an account: a child who was only named gets one with its first course. */
function accountFor(parent: Parent, { studentName, phone }: Attendee) {
  const named = parent.students.find((student) => student.name === studentName && student.phone === phone)
  const student = named ?? { id: nextId(), name: studentName, phone, formal: true, isDefault: false }
  if (!named) parent.students.push(student)
  student.formal = true
  return student.id
}

export const courseOrders = sell<CourseOrderRequest, CourseItem>(PayOrderType.Course, {
  offer(parent, request) {
    const { courseGoodsItemId, num, inviterPhone } = request
    const inviterId = inviterIdOf(parent, inviterPhone)
    return offerOf(parent, courseGoodsItemId, num, { ...attendeeOf(parent, request), inviterId })
  },

  deliver(parent, { item }, day) {
    rewardInviter(parent, item.inviterId, day)
    item.studentId ??= accountFor(parent, item)
    item.gradeId = gradeOf(parent, item.studentId)
  },

  takeBack(parent, order) {
    if (usedHoursOf(parent, order)) throw new Refusal('课程已开始，请联系客服退款')
  },
})

/** Paid trial lessons whose form is still missing, newest first. */
export const unfilledOrdersOf = (parent: Parent) =>
  courseOrders.ordersOf(parent).filter(({ status, item }) => status === PayOrderStatus.Paid && item.goodsType === TRIAL && !item.form)

interface PastOrder extends Pick<CourseItem, 'variantId' | 'inviterId' | 'form'> {
  student: Parent['students'][number]
  num?: number
  walletCents?: number
  status?: PayOrderStatus
}

/** An order of a made-up past: paid by WeChat, unless it says otherwise. */
export function addPastCourseOrder(parent: Parent, day: string, { variantId, num = 1, student, walletCents, status, ...more }: PastOrder) {
  const attendee = { studentId: student.formal ? student.id : undefined, studentName: student.name, phone: student.phone }
  return courseOrders.addPast(parent, day, { ...offerOf(parent, variantId, num, { ...attendee, ...more }), walletCents, status })
}
