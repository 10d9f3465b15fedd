import dayjs from 'dayjs'
import type { ByTime } from '@/api/learningReport'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { addDays, DAY } from '../ledger'
import { classesOf, pupilOf } from './pupils'
import type { Moment } from './exercises'

/** From the first to the last day, both included. */
export interface Period {
  first: string
  last: string
}

/** The fields of a `ReportQuery`, unchecked: numbers arrive as text if they are sent in the URL. */
type UncheckedQuery = Partial<Record<'studentId' | 'classId' | 'bookId' | 'createTime' | 'weekTime' | 'endTime', unknown>>

const MAX_DAYS = 31

const isDay = (text: unknown): text is string => typeof text === 'string' && dayjs(text).format(DAY) === text && dayjs(text).isValid()

function periodOf({ createTime, weekTime, endTime }: UncheckedQuery): Period {
  const [first, last] = createTime ? [createTime, createTime] : [weekTime, endTime]
  if (!isDay(first) || !isDay(last) || last < first || last >= addDays(first, MAX_DAYS)) throw new Refusal('请选择正确的日期')
  return { first, last }
}

/** Returns the child, the class and the days of a report. Without a `classId`, the class is the child's first with this book. */
export function scopeOf(viewer: Parent, query: UncheckedQuery) {
  const pupil = pupilOf(viewer, query.studentId)
  const ofBook = classesOf(pupil).filter(({ book }) => book.bookId === Number(query.bookId))
  const courseClass = Number(query.classId) ? ofBook.find(({ classId }) => classId === Number(query.classId)) : ofBook[0]
  if (!courseClass) throw new Refusal('没有找到这门课程')
  return { pupil, courseClass, period: periodOf(query) }
}

export type Scope = ReturnType<typeof scopeOf>

export const itemsInPeriod = <Dated extends { day: string }>({ first, last }: Period, items: Dated[]) =>
  items.filter(({ day }) => day >= first && day <= last)

/** Returns the calendar month in which a period begins, or an earlier month. */
export function monthOf({ first }: Period, monthsBefore = 0): Period {
  const start = dayjs(first).startOf('month').subtract(monthsBefore, 'month')
  return { first: start.format(DAY), last: start.endOf('month').format(DAY) }
}

/** Calls `count` for each day of a period, or for each hour of a single day, with a filter for what happened in that day or hour. */
export function countByTime<Counts>({ first, last }: Period, count: (happenedThen: (moment: Moment) => boolean) => Counts): ByTime<Counts> {
  if (first === last) {
    const hours = Array.from({ length: 24 }, (_, hour) => hour)
    const keyOf = (hour: number) => `${first} ${String(hour).padStart(2, '0')}`
    return Object.fromEntries(hours.map((hour) => [keyOf(hour), count((moment) => moment.day === first && moment.hour === hour)]))
  }
  const days = Array.from({ length: dayjs(last).diff(first, 'day') + 1 }, (_, index) => addDays(first, index))
  return Object.fromEntries(days.map((day) => [day, count((moment) => moment.day === day)]))
}
