import { PayOrderStatus, type PaymentId, type YeePayOrderResult } from '@/api/payments'
import { getAddPointLog } from '@/api/points'

/** Nobody has paid the order yet, and it can still be paid. */
export const UNPAID = new Error('unpaid')

/** WeChat and the cashier may take the money after everybody has stopped looking: then only the list of payments tells. */
export async function paymentOf(orderId: PaymentId): Promise<YeePayOrderResult> {
  const { list } = await getAddPointLog({ pageNum: 1, pageSize: 10 }, { hideErrorToast: true, hideBizErrorToast: true, unanswered: '' })
  const status = list.find((order) => String(order.orderId) === String(orderId))?.status
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  throw status === PayOrderStatus.Unpaid ? UNPAID : { code: status, message: '订单已关闭' }
}
