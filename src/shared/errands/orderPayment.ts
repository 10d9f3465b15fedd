import { PayOrderStatus, type PaymentId, type YeePayOrderResult } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import { IN_BACKGROUND } from '@/http/http'

/** Nobody has paid the order yet, and it can still be paid. */
export const UNPAID = new Error('unpaid')

/** The server has no such order, or not yet. */
const MISSING = new Error('missing')

const PAGE_SIZE = 100
/** An answer that was on its way for longer, in milliseconds, may be out of date. */
const FRESH = 8000

/** Fails when the list doesn't come, or lacks the order: whatever the server answers instead says nothing about it. */
async function statusOf(orderId: PaymentId, pageSize = PAGE_SIZE): Promise<PayOrderStatus> {
  const asked = Date.now()
  const page = await getAddPointLog({ pageNum: 1, pageSize }, IN_BACKGROUND).catch(() => undefined)
  const order = page?.list.find((one) => String(one.orderId) === String(orderId))
  if (order && (order.status !== PayOrderStatus.Unpaid || Date.now() - asked < FRESH)) return order.status
  if (page && !order && page.total > pageSize) return statusOf(orderId, page.total)
  throw page && !order ? MISSING : new Error('nothing known')
}

/** WeChat and the cashier may take the money after everybody has stopped looking: then only the list of payments tells. */
export async function paymentOf(orderId: PaymentId, isOld = false): Promise<YeePayOrderResult> {
  const status = await statusOf(orderId).catch((failure) =>
    failure === MISSING && isOld ? PayOrderStatus.Expired : Promise.reject(failure),
  )
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  throw status === PayOrderStatus.Unpaid ? UNPAID : { code: status, message: '订单已关闭' }
}
