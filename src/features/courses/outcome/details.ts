/*
 * Turns the page's parameters into labelled rows, cleaning the student's name and phone with
 * shared helpers before blank rows are dropped.
 */
import { resolveOrderStudentName, resolveOrderStudentPhone } from '@/shared/courses/orderStudent'

export type OutcomeQuery = Partial<Record<'orderId' | 'num' | 'subjectName' | 'studentName' | 'studentAccount' | 'phone', string>>

export type Detail = [label: string, value: string]

/** Returns the rows that describe the order in the page's parameters. A missing value gets no row. */
export function detailsOf(query: OutcomeQuery, { subjectLast = false } = {}): Detail[] {
  const { num = '', subjectName = '', studentName = '', studentAccount = '', phone = '' } = query
  // A blank number becomes 1, so this row is never filtered out.
  const hours: Detail = ['购买课时', num.trim() || '1']
  const subject: Detail = ['科目', subjectName]
  const student: Detail[] = [
    ['上课学生', resolveOrderStudentName(studentName)],
    ['学生端账号', studentAccount],
    ['联系方式', resolveOrderStudentPhone(phone)],
  ]
  // The filter runs last, so a blank subject leaves no gap in either order.
  return (subjectLast ? [hours, ...student, subject] : [hours, subject, ...student]).filter(([, value]) => value.trim())
}
