import type { ExperienceOrderRemark } from '@/api/goods'
import { PayOrderStatus, PayOrderType } from '@/api/payments'
import { GRADE_LIST, nameIn, parseDatePart } from '@/shared/courses/trialLesson'
import { classOfVariant, type CourseClass } from '../../content/classes'
import { classInGrade } from '../../content/schoolwork'
import type { Parent } from '../../state'
import { addDays, timeOn } from '../ledger'
import { paymentsOf, type Payment } from '../wallet/payments'

/*
 * Lessons are not stored, but derived from the paid orders. A course has one lesson a week, which takes an hour and is finished
 * when that hour has passed. So lessons, class hours and orders can't disagree.
 */

/** The stored fields of a course order that decide about its lessons. */
export interface Booking {
  variantId: number
  studentId?: number
  studentName: string
  subjectId: number
  subjectName: string
  courseType: number
  /** 0 a trial lesson, 1 formal lessons. */
  goodsType: number
  /** Class hours. */
  num: number
  inviterId?: number
  /** The form that a parent sends after paying for a trial lesson. */
  form?: ExperienceOrderRemark
  gradeId?: number
}

export interface Lesson {
  /** The order's id, followed by three digits that count the order's lessons. */
  id: number
  order: Payment<Booking>
  class: CourseClass
  topic: string
  day: string
  /** "19:00:00" */
  start: string
  end: string
  isFinished: boolean
}

const oClock = (hour: number) => `${String(hour).padStart(2, '0')}:00:00`

/** Oldest first. */
export const paidCoursesOf = (parent: Parent) =>
  paymentsOf(parent)
    .filter(({ type, status }) => type === PayOrderType.Course && status === PayOrderStatus.Paid)
    .reverse() as Payment<Booking>[]

const THIRD_GRADE = 130

/**
 * Returns the class in which a course is taught. A trial lesson is a class of its own, at the hour that the parent has chosen in
 * the form. Until the form is sent, it has no class.
 */
function classOf({ id, item }: Payment<Booking>): CourseClass | undefined {
  const { variantId, goodsType, form } = item
  const ofCourse = classOfVariant(variantId)
  if (!ofCourse || (goodsType === 0 && !form)) return undefined
  const gradeId = form?.gradeId ?? item.gradeId ?? THIRD_GRADE
  const courseClass = classInGrade(ofCourse, gradeId)
  if (!form) return courseClass
  return {
    ...courseClass,
    classId: id,
    name: `${nameIn(GRADE_LIST, gradeId)}${courseClass.name}体验课`,
    startHour: parseInt(form.startTime),
  }
}

/** Returns the lessons of all courses that a parent has paid for, earliest first. */
export function lessonsPaidBy(parent: Parent): Lesson[] {
  const now = timeOn()
  const lessons: Lesson[] = []
  for (const order of paidCoursesOf(parent)) {
    const { studentId, form, num } = order.item
    const orderedClass = classOf(order)
    if (!orderedClass) continue
    // If the child is in this class already, the new lessons follow the earlier ones and go on in the same book.
    const earlierLessons = lessons.filter(
      (lesson) => lesson.class.classId === orderedClass.classId && lesson.order.item.studentId === studentId,
    )
    const courseClass = earlierLessons[0]?.class ?? orderedClass
    const earliest =
      parseDatePart(form?.classDate) || addDays((order.payTime ?? order.createTime).slice(0, 10), courseClass.daysToFirstLesson)
    const nextFree = earlierLessons.length ? addDays(earlierLessons.at(-1)!.day, 7) : earliest
    const firstDay = nextFree > earliest ? nextFree : earliest
    const [start, end] = [oClock(courseClass.startHour), oClock(courseClass.startHour + 1)]
    for (let week = 0; week < num; week++) {
      const day = addDays(firstDay, week * 7)
      const topic = courseClass.topics[(earlierLessons.length + week) % courseClass.topics.length]!
      lessons.push({ id: order.id * 1000 + week, order, class: courseClass, topic, day, start, end, isFinished: `${day} ${end}` <= now })
    }
  }
  return lessons.sort(byTime)
}

export const byTime = (one: Lesson, other: Lesson) => `${one.day} ${one.start}`.localeCompare(`${other.day} ${other.start}`)

export const usedHoursOf = (parent: Parent, { id }: { id: number }) =>
  lessonsPaidBy(parent).filter(({ order, isFinished }) => order.id === id && isFinished).length
