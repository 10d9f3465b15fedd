import { PayOrderStatus, type YeePayOrderRequest } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import type { Id } from '@/api/records'
import { createYeePayOrder } from '@/api/yeePay'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { invokeYeePayPayment } from './paymentStep'
import { usePurchaseKeys } from './purchaseKeys'

/** An order that can't be looked up is not known to be paid. */
async function isPaid(orderId: Id | null) {
  const latest = await getAddPointLog({ pageNum: 1, pageSize: 10 }).catch(() => undefined)
  return !!latest?.list?.some((order) => String(order.orderId) === String(orderId) && order.status === PayOrderStatus.Paid)
}

/** A payment that the parent cancelled is no news to them. */
function tellPaymentFailure(failure: unknown) {
  const { message, errMsg } = (failure ?? {}) as { message?: string; errMsg?: string }
  const text = String(message || errMsg || '')
  if (!text.includes('取消')) toast(text || '支付失败，请稍后重试')
}

/** What is bought, however it is paid. */
const purchaseOf = (request: YeePayOrderRequest) => ({ ...request, payment: undefined, points: undefined })

/**
 * Orders and pays, one payment at a time (`pay.busy`). Resolves with nothing when it failed, which
 * the parent has been told. `paid` is false while the cashier still waits for the money.
 * `needsOrderId`: no money is asked for an order that could not be found again.
 */
export function usePayment({ needsOrderId = false } = {}) {
  const page = usePage()
  const withKey = usePurchaseKeys()

  async function orderAndPay(request: YeePayOrderRequest, key: string) {
    const answer = await createYeePayOrder(request, key)
    if (!page.alive) return
    const { orderId, atCashier } = await invokeYeePayPayment(answer, { needsOrderId })
    return { orderId, paid: !atCashier || (await isPaid(orderId)) }
  }

  return useSubmitOnce(async (request: YeePayOrderRequest) => {
    try {
      return await withKey(purchaseOf(request), (_, key) => orderAndPay(request, key))
    } catch (failure) {
      tellPaymentFailure(failure)
    }
  })
}
