import { twoDigits } from '@/shared/time/clock'
import { formatDate } from '../dates'

export interface Month {
  year: number
  /** 1 for January. */
  month: number
}

export interface CalendarDay {
  day: number
  /** False for a day of the previous or next month, which completes the first or last week. */
  isCurrentMonth: boolean
  isToday: boolean
  isChecked: boolean
  /** "YYYY-MM-DD" */
  fullDate: string
}

export const monthOf = (date: string): Month => ({ year: Number(date.slice(0, 4)), month: Number(date.slice(5, 7)) })
export const monthTitle = ({ year, month }: Month) => `${year}.${twoDigits(month)}`
export const isSameMonth = (one: Month, other: Month) => one.year === other.year && one.month === other.month

export function addMonths({ year, month }: Month, count: number): Month {
  const months = year * 12 + month - 1 + count
  return { year: Math.floor(months / 12), month: (months % 12) + 1 }
}

/** Returns the days of the month, completed to whole weeks from Monday to Sunday. */
export function calendarDays({ year, month }: Month, checkinDates: string[], today: string): CalendarDay[] {
  const checked = new Set(checkinDates)
  const daysBefore = (new Date(year, month - 1, 1).getDay() + 6) % 7
  const length = new Date(year, month, 0).getDate()
  return Array.from({ length: Math.ceil((daysBefore + length) / 7) * 7 }, (_, cell) => {
    const date = new Date(year, month - 1, cell - daysBefore + 1)
    const fullDate = formatDate(date)
    const isCurrentMonth = date.getMonth() === month - 1
    return {
      day: date.getDate(),
      isCurrentMonth,
      isToday: isCurrentMonth && fullDate === today,
      isChecked: checked.has(fullDate),
      fullDate,
    }
  })
}
