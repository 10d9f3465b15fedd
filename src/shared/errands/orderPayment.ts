import { PayOrderStatus, type PaymentId, type YeePayOrderResult } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import { IN_BACKGROUND } from '@/http/http'
import { refusalOf } from '@/http/messages'

/** Thrown for an order that nobody has paid yet, and that can still be paid. */
export const UNPAID = new Error('unpaid')

const PAGE_SIZE = 100
/** "Unpaid" is not believed when the answer took longer: the parent may have paid since. */
const MAX_ANSWER_TIME = 8000
/** A new order may be missing from the list for this time. */
const MAX_LISTING_DELAY = 60_000
/** After this time an order can't be paid any more. */
const ORDER_LIFETIME = 24 * 60 * 60 * 1000

/** Returns the status of an order, or undefined if the server does not list it. Throws if the list did not load or is out of date. */
async function findOrderStatus(orderId: PaymentId, pageSize = PAGE_SIZE): Promise<PayOrderStatus | undefined> {
  const askedAt = Date.now()
  const page = await getAddPointLog({ pageNum: 1, pageSize }, IN_BACKGROUND).catch(() => undefined)
  if (!page) throw new Error('the list of payments did not load')
  const order = page.list.find((one) => String(one.orderId) === String(orderId))
  if (!order) return page.total > pageSize ? findOrderStatus(orderId, page.total) : undefined
  if (order.status === PayOrderStatus.Unpaid && Date.now() - askedAt >= MAX_ANSWER_TIME) throw new Error('the answer is out of date')
  return order.status
}

/**
 * Looks up whether an order was paid in WeChat or in the browser, which may happen long after the parent has left the page.
 * `age` is the time since it was placed. Resolves for a paid order. Throws `UNPAID`, a refusal if it can't be paid any more,
 * or another error if the outcome is unknown.
 */
export async function findPayment(orderId: PaymentId, age = 0): Promise<YeePayOrderResult> {
  const listed = await findOrderStatus(orderId)
  if (listed === undefined && age < MAX_LISTING_DELAY) throw new Error('the order is not listed yet')
  const status = listed ?? (age < ORDER_LIFETIME ? PayOrderStatus.Unpaid : PayOrderStatus.Expired)
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  throw status === PayOrderStatus.Unpaid ? UNPAID : refusalOf({ message: '订单已关闭' })
}
