import dayjs from 'dayjs'
import type { ExperienceTimeSlot } from '@/api/goods'
import { clockPieces, formatDayLabel, parseDatePart } from '@/shared/courses/trialLesson'

/* When a trial lesson can be had. */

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

/** Where the wheel of days and the wheel of slots stand. */
export type Places = [day: number, slot: number]

const DAYS_OFFERED = 15

function minutesOf(time: string) {
  const [hours, minutes] = time.split(':')
  return Number(hours) * 60 + Number(minutes ?? 0)
}

/** No lesson begins within 24 hours: tomorrow has only the slots from the present time of day on. */
export function offerDays(slots: ExperienceTimeSlot[], now: Date): OfferedDay[] {
  const tomorrows = slots.filter(({ startTime }) => minutesOf(startTime) >= now.getHours() * 60 + now.getMinutes())
  const first = tomorrows.length ? 1 : 2
  return Array.from({ length: DAYS_OFFERED }, (_, index) => {
    const ahead = first + index
    const date = dayjs(now).add(ahead, 'day').format('YYYY-MM-DD')
    return { date, label: formatDayLabel(date), slots: ahead === 1 ? tomorrows : slots }
  })
}

export const slotLabel = ({ startTime, endTime }: ExperienceTimeSlot) => `${startTime}-${endTime}`

/** The slot keeps its place from day to day, as far as the day has that many. */
export const placesWithin = (days: OfferedDay[], [day = 0, slot = 0]: number[]): Places => [
  day,
  Math.max(Math.min(slot, (days[day]?.slots.length ?? 0) - 1), 0),
]

export function timeAt(days: OfferedDay[], places: Places): LessonTime | undefined {
  const day = days[places[0]]
  const slot = day?.slots[places[1]]
  return slot && { day, slot }
}

export const formatClassDate = (date: string) => `${parseDatePart(date)} 00:00:00`

export function formatTimeToHms(text: string) {
  if (!text.includes(':')) return text
  const [hours, minutes, seconds = '00'] = clockPieces(text.trim())
  return `${hours}:${minutes}:${seconds.slice(0, 2)}`
}
