/*
 * The course pages take their order from parameters alone, so one constant serves both success
 * pages, with `num` changed for the second.
 */
import type { Visits } from '../visit'

const ORDER = { orderId: 1, num: 8, subjectName: '小学数学', studentName: '林小满', studentAccount: 'lm10002', phone: '13800000000' }

export const visits: Visits = {
  'pkg-extra/course-goods/detail': () => ({ id: 2 }),
  'pkg-extra/course-goods/pay-success': () => ORDER,
  'pkg-extra/course-goods/submit-success': () => ({ ...ORDER, num: 1 }),
}
