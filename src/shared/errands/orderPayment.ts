import { PayOrderStatus, type PaymentId, type YeePayOrderResult } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import { IN_BACKGROUND } from '@/http/http'
import { refusalOf } from '@/http/messages'

/** Nobody has paid the order yet, and it can still be paid. */
export const UNPAID = new Error('unpaid')

const PAGE_SIZE = 100
/** An answer that was on its way for longer, in milliseconds, may be out of date. */
const FRESH = 8000

/** An order that the list lacks for so long, in milliseconds, was never paid ... */
const LATE = 60_000
/** ... and after a day nobody can pay it any more. */
const OVER = 24 * 60 * 60 * 1000

/** Nothing when the server has no such order, or not yet. Fails when the list doesn't come, whatever the server answers instead. */
async function statusOf(orderId: PaymentId, pageSize = PAGE_SIZE): Promise<PayOrderStatus | undefined> {
  const asked = Date.now()
  const page = await getAddPointLog({ pageNum: 1, pageSize }, IN_BACKGROUND).catch(() => undefined)
  if (!page) throw new Error('nothing known')
  const order = page.list.find((one) => String(one.orderId) === String(orderId))
  if (!order) return page.total > pageSize ? statusOf(orderId, page.total) : undefined
  if (order.status === PayOrderStatus.Unpaid && Date.now() - asked >= FRESH) throw new Error('out of date')
  return order.status
}

/** WeChat and the cashier may take the money after everybody has stopped looking: then only the list of payments tells. */
export async function paymentOf(orderId: PaymentId, age = 0): Promise<YeePayOrderResult> {
  const listed = await statusOf(orderId)
  if (listed === undefined && age < LATE) throw new Error('nothing known')
  const status = listed ?? (age < OVER ? PayOrderStatus.Unpaid : PayOrderStatus.Expired)
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  throw status === PayOrderStatus.Unpaid ? UNPAID : refusalOf({ message: '订单已关闭' })
}
