import { PayOrderStatus, type PaymentId, type YeePayOrderResult } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import { IN_BACKGROUND } from '@/http/http'

/** Nobody has paid the order yet, and it can still be paid. */
export const UNPAID = new Error('unpaid')

/** More than anybody orders while one is followed. */
const NEWEST = { pageNum: 1, pageSize: 1000 }
/** An answer that was on its way for longer, in milliseconds, may be out of date. */
const FRESH = 3000

/** Fails when the list doesn't come, or lacks the order: whatever the server answers instead says nothing about it. */
async function statusOf(orderId: PaymentId) {
  const page = await getAddPointLog(NEWEST, IN_BACKGROUND).catch(() => undefined)
  const order = page?.list.find((one) => String(one.orderId) === String(orderId))
  if (order) return order.status
  throw new Error('nothing known')
}

/** WeChat and the cashier may take the money after everybody has stopped looking: then only the list of payments tells. */
export async function paymentOf(orderId: PaymentId): Promise<YeePayOrderResult> {
  const asked = performance.now()
  const status = await statusOf(orderId)
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  if (status !== PayOrderStatus.Unpaid) throw { code: status, message: '订单已关闭' }
  throw performance.now() - asked < FRESH ? UNPAID : new Error('nothing known')
}
