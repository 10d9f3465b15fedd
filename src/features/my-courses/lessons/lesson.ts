/*
 * Turns the fields of a lesson into texts, and builds the addresses of the pages opened from it.
 * Times go through `formatScheduleLocalTime`, both for the range on the card and for the learning
 * report, so the two have the same form. The text functions accept missing fields and return a
 * fallback.
 */
import type { ScheduleLesson } from '@/api/student'

/* The texts and links on the card of a lesson. The server may leave out any field. */

export type Lesson = Partial<ScheduleLesson>

export type LessonTab = 'finished' | 'upcoming'

/**
 * The finished tab has the same two statuses that `canOpenFinishedCourseAction` accepts. Change
 * both together.
 */
export const getScheduleStatusListByTab = (tab: LessonTab) => (tab === 'finished' ? [1, 2] : [0])

export const canOpenFinishedCourseAction = ({ status }: Lesson) => status === 1 || status === 2

export const trimmed = (text?: string | null) => (text ?? '').trim()

const padTimePart = (value?: number | string | null) => String(value ?? 0).padStart(2, '0')

function parseScheduleTimeString(text: string) {
  // Without a match, `exec` returns null. The empty array then leaves `time` undefined, and the
  // function returns undefined.
  const [time, hour, minute, second = 0] = /^(\d{1,2}):(\d{1,2})(?::(\d{1,2}))?/.exec(text.trim()) ?? []
  return time ? { hour: Number(hour), minute: Number(minute), second: Number(second) } : undefined
}

export function formatScheduleLocalTime(value?: string | { hour?: number; minute?: number } | null) {
  // An object is used as it is: {} becomes "00:00", while null and undefined give ''.
  const time = typeof value === 'string' ? parseScheduleTimeString(value) : value
  return time ? `${padTimePart(time.hour)}:${padTimePart(time.minute)}` : ''
}

/**
 * Leaves out empty parts before joining, so a lesson without an end reads "14:00" and not
 * "14:00-".
 */
const joinGiven = (parts: string[], separator: string) => parts.filter(Boolean).join(separator)

export function formatScheduleTimeRange({ scheduleDate, scheduleStart, scheduleEnd }: Lesson) {
  const range = joinGiven([scheduleStart, scheduleEnd].map(formatScheduleLocalTime), '-')
  return joinGiven([trimmed(scheduleDate), range], ' ') || '-'
}

/** Returns the length in minutes. Rounds only the errors of binary fractions: 4.1 × 60 would be 245.99999999999997. */
export const formatClassHour = ({ classHour }: Lesson) => String(Number(((Number(classHour) || 0) * 60).toPrecision(12)))

export const formatClassroomTitle = ({ classroomTitle }: Lesson) => trimmed(classroomTitle) || '-'
export const formatClassroomLink = ({ classroomLink }: Lesson) => trimmed(classroomLink) || '-'

export const trainingUrl = ({ id }: Lesson) => `/pkg-intensive-training/index?courseId=${id}`

export function learningReportUrl(lesson: Lesson, studentId?: number) {
  // The parameters appear in the address in this order. A missing `bookId` or `studentId` is left
  // out, while the other fields are sent empty.
  const query = {
    classId: lesson.classId ?? '',
    scheduleDate: lesson.scheduleDate ?? '',
    scheduleStartTime: formatScheduleLocalTime(lesson.scheduleStart),
    scheduleEndTime: formatScheduleLocalTime(lesson.scheduleEnd),
    teacherName: lesson.teacherName ?? '',
    ...(lesson.bookId ? { bookId: lesson.bookId } : {}),
    ...(studentId === undefined ? {} : { studentId }),
  }
  // Encodes the values, so that "A&B" becomes "A%26B" and its ampersand doesn't start another
  // parameter.
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  return `/pkg-extra/learn-situation/pages/index/index?${pairs.join('&')}`
}
