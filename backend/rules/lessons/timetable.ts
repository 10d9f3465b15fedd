import dayjs from 'dayjs'
import { PayOrderStatus, PayOrderType } from '@/api/payments'
import { classFor, type TutoredClass } from '../../content/classes'
import type { Parent } from '../../state'
import { addDays, timeOn, today } from '../ledger'
import { paymentsOf, type Payment } from '../wallet/payments'

/*
 * No lesson is stored. A paid course is given week by week, an hour at a time, and a lesson is finished
 * once its hour has passed; so lessons, class hours and orders can't disagree.
 */

declare module '../../state' {
  interface Parent {
    /** A made-up past was made on this day. Its lessons move along with the days, so that some always lie ahead. */
    timetableDay?: string
  }
}

/** What the timetable reads of a course that was bought. */
export interface Booking {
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

function countedFrom({ timetableDay }: Parent, { payTime, createTime }: Payment) {
  const day = (payTime ?? createTime).slice(0, 10)
  return timetableDay && day < timetableDay ? addDays(day, dayjs(today()).diff(timetableDay, 'day')) : day
}

/** The lessons of all that a parent has paid for, earliest first. */
export function lessonsPaidBy(parent: Parent): Lesson[] {
  const now = timeOn()
  const lessons: Lesson[] = []
  for (const order of paidCoursesOf(parent)) {
    const tutored = classFor(order.item)
    if (!tutored) continue
    // More hours in the same class follow those bought before.
    const before = lessons.filter((lesson) => lesson.class === tutored && lesson.order.item.studentId === order.item.studentId)
    const earliest = addDays(countedFrom(parent, order), tutored.startsAfter)
    const nextFree = before.length ? addDays(before.at(-1)!.day, 7) : earliest
    const firstDay = nextFree > earliest ? nextFree : earliest
    const [start, end] = [oClock(tutored.startHour), oClock(tutored.startHour + 1)]
    for (let week = 0; week < order.item.num; week++) {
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
