import dayjs from 'dayjs'
import type { ExperienceTimeSlot } from '@/api/goods'
import { clockPieces, formatDayLabel, parseDatePart } from '@/shared/courses/trialLesson'

/* The days and times at which a trial lesson can take place. */

export interface OfferedDay {
  /** "2026-03-08" */
  date: string
  label: string
  slots: ExperienceTimeSlot[]
}

export interface LessonTime {
  day: OfferedDay
  slot: ExperienceTimeSlot
}

/** The chosen indexes in the wheel of days and in the wheel of slots. */
export type WheelIndexes = [day: number, slot: number]

const OFFERED_DAY_COUNT = 15

function minutesOf(time: string) {
  const [hours, minutes] = time.split(':')
  return Number(hours) * 60 + Number(minutes ?? 0)
}

/** Returns the days on offer. No lesson begins within 24 hours, so tomorrow has only the slots from the current time of day on. */
export function listOfferedDays(slots: ExperienceTimeSlot[], now: Date): OfferedDay[] {
  const slotsTomorrow = slots.filter(({ startTime }) => minutesOf(startTime) >= now.getHours() * 60 + now.getMinutes())
  const firstDay = slotsTomorrow.length ? 1 : 2
  return Array.from({ length: OFFERED_DAY_COUNT }, (_, index) => {
    const daysAhead = firstDay + index
    const date = dayjs(now).add(daysAhead, 'day').format('YYYY-MM-DD')
    return { date, label: formatDayLabel(date), slots: daysAhead === 1 ? slotsTomorrow : slots }
  })
}

export const slotLabel = ({ startTime, endTime }: ExperienceTimeSlot) => `${startTime}-${endTime}`

/** Lowers the index of the slot if the chosen day has too few slots: the previous day may have had more. */
export const clampIndexes = (days: OfferedDay[], [day = 0, slot = 0]: number[]): WheelIndexes => [
  day,
  Math.max(Math.min(slot, (days[day]?.slots.length ?? 0) - 1), 0),
]

export function timeAt(days: OfferedDay[], indexes: WheelIndexes): LessonTime | undefined {
  const day = days[indexes[0]]
  const slot = day?.slots[indexes[1]]
  return slot && { day, slot }
}

export const formatClassDate = (date: string) => `${parseDatePart(date)} 00:00:00`

export function formatTimeToHms(text: string) {
  if (!text.includes(':')) return text
  const [hours, minutes, seconds = '00'] = clockPieces(text.trim())
  return `${hours}:${minutes}:${seconds.slice(0, 2)}`
}
