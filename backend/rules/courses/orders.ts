import type { ExperienceOrderRemark } from '@/api/goods'
import { PayOrderStatus, PayOrderType, type CourseOrderRequest } from '@/api/payments'
import { Refusal } from '../../refusal'
import { nextId, state, type Parent } from '../../state'
import { usedHoursOf } from '../lessons/timetable'
import { rewardInviter } from '../team/teams'
import { registerSeller } from '../wallet/payments'
import { imagesOf, MAX_HOURS_PER_ORDER, variantWithId } from './catalogue'

/** Stored with an order: the course as it was when it was sold, and the child who takes it. */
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
  /** The child's account, which may belong to another parent. A child without an account gets one when the order is paid. */
  studentId?: number
  studentName: string
  phone: string
  /** The parent whose phone number was entered as the inviter's. Their id is stored, as the number may change. */
  inviterId?: number
  /** The form that a parent fills in after paying for a trial lesson. */
  form?: ExperienceOrderRemark
  /** The child's grade when the course was paid, if it was known. Stored, so that a later form doesn't change past lessons. */
  gradeId?: number
}

type Attendee = Pick<CourseItem, 'studentId' | 'studentName' | 'phone'>

const TRIAL = 0

/** Returns the child's grade from the form of their latest trial lesson, the only place where the app asks for it. */
const gradeOf = (parent: Parent, studentId: number) =>
  courseOrders.ordersOf(parent).find(({ item }) => item.form && item.studentId === studentId)?.item.form?.gradeId

/** The user name of the child's account, as the order pages show it. */
export const usernameOf = ({ studentId }: CourseItem) => (studentId ? `lm${studentId}` : '')

/** Returns the child whom the course is for. To order for another parent's child, the parent must also know its phone number. */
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
  const { courseType, educationStage, subjectId, subjectName, minHours } = variant
  if (course.type === TRIAL && num !== 1) throw new Refusal('体验课每次限购1课时')
  if (!Number.isInteger(num) || num < minHours) throw new Refusal(`该课程${minHours}课时起购`)
  if (num > MAX_HOURS_PER_ORDER) throw new Refusal(`单次最多购买${MAX_HOURS_PER_ORDER}课时`)
  const item: CourseItem = {
    ...{ goodsId: course.id, variantId: variant.id, images: imagesOf(course), goodsType: course.type },
    ...{ courseType, educationStage, subjectId, subjectName, num },
    ...order,
  }
  return { title: course.title, cents: (Number(parent.profile.roleId) > 1 ? variant.memberCents : variant.cents) * num, item }
}

/** Returns the id of the child's account, and creates the account if there is none: lessons require it. */
function ensureAccount(parent: Parent, { studentName, phone }: Attendee) {
  const known = parent.students.find((student) => student.name === studentName && student.phone === phone)
  const student = known ?? { id: nextId(), name: studentName, phone, formal: true, isDefault: false }
  if (!known) parent.students.push(student)
  student.formal = true
  return student.id
}

export const courseOrders = registerSeller<CourseOrderRequest, CourseItem>(PayOrderType.Course, {
  offer(parent, request) {
    const { courseGoodsItemId, num, inviterPhone } = request
    const inviterId = inviterIdOf(parent, inviterPhone)
    return offerOf(parent, courseGoodsItemId, num, { ...attendeeOf(parent, request), inviterId })
  },

  deliver(parent, { item }, day) {
    rewardInviter(parent, item.inviterId, day)
    item.studentId ??= ensureAccount(parent, item)
    item.gradeId = gradeOf(parent, item.studentId)
  },

  takeBack(parent, order) {
    if (usedHoursOf(parent, order)) throw new Refusal('课程已开始，请联系客服退款')
  },
})

/** Returns paid trial lessons whose form is still missing, newest first. */
export const unfilledOrdersOf = (parent: Parent) =>
  courseOrders.ordersOf(parent).filter(({ status, item }) => status === PayOrderStatus.Paid && item.goodsType === TRIAL && !item.form)

interface PastOrder extends Pick<CourseItem, 'variantId' | 'inviterId' | 'form'> {
  student: Parent['students'][number]
  num?: number
  walletCents?: number
  status?: PayOrderStatus
}

/** Adds an order of an earlier day, for demo data. By default it is paid, and through WeChat. */
export function addPastCourseOrder(parent: Parent, day: string, { variantId, num = 1, student, walletCents, status, ...more }: PastOrder) {
  const attendee = { studentId: student.formal ? student.id : undefined, studentName: student.name, phone: student.phone }
  return courseOrders.addPast(parent, day, { ...offerOf(parent, variantId, num, { ...attendee, ...more }), walletCents, status })
}
