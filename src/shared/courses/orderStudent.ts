import { isValidPhone } from '@/shared/forms/phone'

/* The student of an order. Old orders have placeholders, such as "未命名", in place of a missing name or phone. */

const INVALID_STUDENT_NAMES = ['undefined', 'null', '未命名', '未命名学生', '-']

const trimmed = (value: unknown) => String(value ?? '').trim()

const isValidStudentDisplayName = (name: unknown) => !!trimmed(name) && !INVALID_STUDENT_NAMES.includes(trimmed(name).toLowerCase())
export const isValidStudentDisplayPhone = isValidPhone

export const resolveOrderStudentName = (...candidates: unknown[]) => trimmed(candidates.find(isValidStudentDisplayName))
export const resolveOrderStudentPhone = (...candidates: unknown[]) => trimmed(candidates.find(isValidStudentDisplayPhone))

/** Adds the student's name, account and phone, if they are known, to the `parts` of a page's query. */
export function appendStudentQueryParams(parts: string[], student: { nickname?: unknown; username?: unknown; phone?: unknown }) {
  const known = {
    studentName: resolveOrderStudentName(student.nickname),
    studentAccount: trimmed(student.username),
    phone: resolveOrderStudentPhone(student.phone),
  }
  for (const [key, value] of Object.entries(known)) if (value) parts.push(`${key}=${encodeURIComponent(value)}`)
}

export const MAX_EXAM_SCORE = 200
export const MAX_EXAM_SCORE_DIGIT_LENGTH = 3

/** Returns a typed exam score with its first three digits only, and at most `max`. */
export function sanitizeScoreInput(value: unknown, max = MAX_EXAM_SCORE) {
  const digits = trimmed(value).replace(/\D/g, '').slice(0, MAX_EXAM_SCORE_DIGIT_LENGTH)
  return Number(digits) > max ? String(max) : digits
}
