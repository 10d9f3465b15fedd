/*
 * Builds the addresses of the pages behind an order's card. The category decides which detail page
 * is opened, and the form of a trial lesson gets the student's data as query parameters.
 */
import { appendStudentQueryParams } from '@/shared/courses/orderStudent'
import type { OrderListItem } from './cards'

export function orderDetailUrl({ category, id, fillInfoOrderId }: OrderListItem) {
  if (category === 'coin') return `/pkg-extra/order/detail?id=${id}`
  const form = fillInfoOrderId && `&needFill=1&fillInfoOrderId=${encodeURIComponent(fillInfoOrderId)}`
  return `/pkg-extra/order/course-detail?id=${id}${form}`
}

export function trialFormUrl({ fillInfoOrderId, quantity, studentName, username, phone }: OrderListItem, educationStage?: number | null) {
  const parts = [`orderId=${encodeURIComponent(fillInfoOrderId)}`, `num=${quantity ?? 1}`]
  // Stage 0 is a real value and is sent. A test for truthiness would drop it.
  if (educationStage !== undefined && educationStage !== null) parts.push(`educationStage=${educationStage}`)
  appendStudentQueryParams(parts, { nickname: studentName, username, phone })
  return `/pkg-extra/course-goods/order-submit?${parts.join('&')}`
}
