import { resolveOrderStudentName, resolveOrderStudentPhone } from '@/shared/courses/orderStudent'

export type OutcomeQuery = Partial<Record<'orderId' | 'num' | 'subjectName' | 'studentName' | 'studentAccount' | 'phone', string>>

export type Detail = [label: string, value: string]

/** What the parameters tell of the order; what they leave out gets no row. */
export function detailsOf(query: OutcomeQuery, { subjectLast = false } = {}): Detail[] {
  const read = (name: keyof OutcomeQuery) => query[name] ?? ''
  const hours: Detail = ['购买课时', read('num').trim() || '1']
  const subject: Detail = ['科目', read('subjectName')]
  const student: Detail[] = [
    ['上课学生', resolveOrderStudentName(read('studentName'))],
    ['学生端账号', read('studentAccount')],
    ['联系方式', resolveOrderStudentPhone(read('phone'))],
  ]
  return (subjectLast ? [hours, ...student, subject] : [hours, subject, ...student]).filter(([, value]) => value.trim())
}
