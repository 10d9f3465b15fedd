import type { ExperienceOrderRemark } from '@/api/goods'
import { PayOrderStatus, PayOrderType } from '@/api/payments'
import { GRADE_LIST, nameIn, parseDatePart } from '@/shared/courses/trialLesson'
import { classFor, type TutoredClass } from '../../content/classes'
import { inGrade } from '../../content/schoolwork'
import type { Parent } from '../../state'
import { addDays, timeOn } from '../ledger'
import { paymentsOf, type Payment } from '../wallet/payments'

/*
 * No lesson is stored. A paid course is given week by week, an hour at a time, and a lesson is finished
 * once its hour has passed; so lessons, class hours and orders can't disagree.
 */

/** What the timetable reads of a course that was bought. */
export interface Booking {
  variantId: number
  studentId?: number
  studentName: string
  subjectId: number
  subjectName: string
  courseType: number
  /** 0 trial, 1 formal. */
  goodsType: number
  /** Class hours. */
  num: number
  inviterId?: number
  /** Sent after a trial lesson was paid. */
  form?: ExperienceOrderRemark
  gradeId?: number
}

export interface Lesson {
  /** Its order's, with three more digits. */
  id: number
  order: Payment<Booking>
  class: TutoredClass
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

/** A trial lesson is a class of its own, at the hour that the parent chose. Until then there is none. */
function classOf({ id, item }: Payment<Booking>): TutoredClass | undefined {
  const { variantId, goodsType, form } = item
  const ofCourse = classFor(variantId)
  if (!ofCourse || (goodsType === 0 && !form)) return undefined
  const gradeId = form?.gradeId ?? item.gradeId ?? THIRD_GRADE
  const tutored = inGrade(ofCourse, gradeId)
  if (!form) return tutored
  return { ...tutored, classId: id, name: `${nameIn(GRADE_LIST, gradeId)}${tutored.name}体验课`, startHour: parseInt(form.startTime) }
}

/** The lessons of all that a parent has paid for, earliest first. */
export function lessonsPaidBy(parent: Parent): Lesson[] {
  const now = timeOn()
  const lessons: Lesson[] = []
  for (const order of paidCoursesOf(parent)) {
    const { studentId, form, num } = order.item
    const own = classOf(order)
    if (!own) continue
    // More hours in the same class follow those bought before, in the same book.
    const before = lessons.filter((lesson) => lesson.class.classId === own.classId && lesson.order.item.studentId === studentId)
    const tutored = before[0]?.class ?? own
    const earliest = parseDatePart(form?.classDate) || addDays((order.payTime ?? order.createTime).slice(0, 10), tutored.startsAfter)
    const nextFree = before.length ? addDays(before.at(-1)!.day, 7) : earliest
    const firstDay = nextFree > earliest ? nextFree : earliest
    const [start, end] = [oClock(tutored.startHour), oClock(tutored.startHour + 1)]
    for (let week = 0; week < num; week++) {
      const day = addDays(firstDay, week * 7)
      const topic = tutored.topics[(before.length + week) % tutored.topics.length]!
      lessons.push({ id: order.id * 1000 + week, order, class: tutored, topic, day, start, end, isFinished: `${day} ${end}` <= now })
    }
  }
  return lessons.sort(byTime)
}

export const byTime = (one: Lesson, other: Lesson) => `${one.day} ${one.start}`.localeCompare(`${other.day} ${other.start}`)

export const usedHoursOf = (parent: Parent, { id }: { id: number }) =>
  lessonsPaidBy(parent).filter(({ order, isFinished }) => order.id === id && isFinished).length
