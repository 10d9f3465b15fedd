import dayjs from 'dayjs'
import type { ByTime } from '@/api/learningReport'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { addDays, DAY } from '../ledger'
import { classesOf, pupilOf } from './pupils'
import type { Moment } from './work'

/** Both days belong to it. */
export interface Period {
  first: string
  last: string
}

/** A `ReportQuery` as it arrives, in a body or in an address. */
type Asked = Partial<Record<'studentId' | 'classId' | 'bookId' | 'createTime' | 'weekTime' | 'endTime', unknown>>

const LONGEST = 31

const isDay = (text: unknown): text is string => typeof text === 'string' && dayjs(text).format(DAY) === text && dayjs(text).isValid()

function periodOf({ createTime, weekTime, endTime }: Asked): Period {
  const [first, last] = createTime ? [createTime, createTime] : [weekTime, endTime]
  if (!isDay(first) || !isDay(last) || last < first || last >= addDays(first, LONGEST)) throw new Refusal('请选择正确的日期')
  return { first, last }
}

/** The child, the class and the days that a report is asked about. Without a class it is the first that uses the book. */
export function scopeOf(viewer: Parent, query: Asked) {
  const pupil = pupilOf(viewer, query.studentId)
  const ofBook = classesOf(pupil).filter(({ book }) => book.bookId === Number(query.bookId))
  const tutored = Number(query.classId) ? ofBook.find(({ classId }) => classId === Number(query.classId)) : ofBook[0]
  if (!tutored) throw new Refusal('没有找到这门课程')
  return { pupil, tutored, period: periodOf(query) }
}

export type Scope = ReturnType<typeof scopeOf>

export const itemsInPeriod = <Dated extends { day: string }>({ first, last }: Period, items: Dated[]) =>
  items.filter(({ day }) => day >= first && day <= last)

/** The calendar month in which a period begins, or one some months before. */
export function monthOf({ first }: Period, monthsBefore = 0): Period {
  const start = dayjs(first).startOf('month').subtract(monthsBefore, 'month')
  return { first: start.format(DAY), last: start.endOf('month').format(DAY) }
}

/** Counts for each day of a period; of a single day, for each of its 24 hours. `count` gets a filter for what happened then. */
export function byTime<Counts>({ first, last }: Period, count: (happenedThen: (moment: Moment) => boolean) => Counts): ByTime<Counts> {
  if (first === last) {
    const hours = Array.from({ length: 24 }, (_, hour) => hour)
    const keyOf = (hour: number) => `${first} ${String(hour).padStart(2, '0')}`
    return Object.fromEntries(hours.map((hour) => [keyOf(hour), count((moment) => moment.day === first && moment.hour === hour)]))
  }
  const days = Array.from({ length: dayjs(last).diff(first, 'day') + 1 }, (_, index) => addDays(first, index))
  return Object.fromEntries(days.map((day) => [day, count((moment) => moment.day === day)]))
}
