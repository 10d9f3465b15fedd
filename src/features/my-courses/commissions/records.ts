import dayjs from 'dayjs'
import type { DateRange } from '@/shared/kit/dateRange'

const DAY_FORMAT = 'YYYY-MM-DD'
export const TRIAL_LESSON = 2
const FORMAL_LESSON = 1

export const monthOf = (now: Date): DateRange => ({
  startDate: dayjs(now).startOf('month').format(DAY_FORMAT),
  endDate: dayjs(now).endOf('month').format(DAY_FORMAT),
})

export const getFilterTimeRange = ({ startDate, endDate }: DateRange) => ({
  beginTime: `${startDate} 00:00:00`,
  endTime: `${endDate} 23:59:59`,
})

export const getCurrentMonthTimeRange = (now = new Date()) => getFilterTimeRange(monthOf(now))

/** Returns the used class hours, such as "2.0", or '' if unknown. The server sends them only in the text of the remark. */
export function parseConsumedClassHours(remark?: string | null) {
  const hours = Number(/消耗课时\s*[:：]\s*([\d.]+)/.exec(remark ?? '')?.[1])
  return Number.isFinite(hours) ? hours.toFixed(1) : ''
}

export const formatCommissionCourseType = (type?: number) => (type === TRIAL_LESSON ? '体验课' : type === FORMAL_LESSON ? '正式课' : '课程')
