import { PayOrderStatus, type PaymentId, type YeePayOrderResult } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import { IN_BACKGROUND } from '@/http/http'
import { refusalOf } from '@/http/messages'

/** Thrown for an order that nobody has paid yet, and that can still be paid. */
export const UNPAID = new Error('unpaid')

const PAGE_SIZE = 100
/** If the answer takes longer than this, "unpaid" may be out of date: the parent may have paid since. */
const MAX_ANSWER_TIME = 8000
/** The server may take this long to list a new order. */
const MAX_LISTING_DELAY = 60_000
/** After this time an order can't be paid any more. */
const ORDER_LIFETIME = 24 * 60 * 60 * 1000

/** Returns the status of an order, or undefined if the server does not list it. Throws if the list did not load, or may be out of date. */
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
 * Looks up whether an order was paid in WeChat or in the browser: the parent may pay long after they have left the page. `age` is the
 * time since the order was placed.
 *
 * Resolves if the order is paid. Throws `UNPAID` if it can still be paid, a refusal (`isRefusal`) if it can't be paid any more, or
 * another error if the outcome is unknown.
 */
export async function findPayment(orderId: PaymentId, age = 0): Promise<YeePayOrderResult> {
  const listed = await findOrderStatus(orderId)
  if (listed === undefined && age < MAX_LISTING_DELAY) throw new Error('the order is not listed yet')
  const status = listed ?? (age < ORDER_LIFETIME ? PayOrderStatus.Unpaid : PayOrderStatus.Expired)
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  throw status === PayOrderStatus.Unpaid ? UNPAID : refusalOf({ message: '订单已关闭' })
}
