import { PayOrderStatus, type YeePayOrderRequest } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import type { Id } from '@/api/records'
import { createYeePayOrder } from '@/api/yeePay'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { invokeYeePayPayment } from './paymentStep'

/** An order that can't be looked up is not known to be paid. */
async function isPaid(orderId: Id | null) {
  const latest = await getAddPointLog({ pageNum: 1, pageSize: 10 }).catch(() => undefined)
  return !!latest?.list?.some((order) => String(order.orderId) === String(orderId) && order.status === PayOrderStatus.Paid)
}

/** A payment that the parent cancelled is no news to them. */
export function tellPaymentFailure(failure: unknown) {
  const { message, errMsg } = (failure ?? {}) as { message?: string; errMsg?: string }
  const text = String(message || errMsg || '')
  if (!text.includes('取消')) toast(text || '支付失败，请稍后重试')
}

/** What is bought, however it is paid. */
const purchaseOf = (request: YeePayOrderRequest) =>
  JSON.stringify({ ...request, payment: undefined, payPassword: undefined, points: undefined })

const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

/**
 * Orders and pays, one payment at a time (`pay.busy`). Resolves with nothing when it failed, which
 * the parent has been told. `paid` is false while the cashier still waits for the money.
 * `needsOrderId`: no money is asked for an order that could not be found again.
 */
export function usePayment({ needsOrderId = false } = {}) {
  const page = usePage()
  // A try that seemed to fail may have been paid, with only its reply lost. The next one bears the same key.
  const keys = new Map<string, string>()

  return useSubmitOnce(async (request: YeePayOrderRequest) => {
    const purchase = purchaseOf(request)
    if (!keys.has(purchase)) keys.set(purchase, newKey())
    try {
      const answer = await createYeePayOrder(request, keys.get(purchase))
      if (!page.alive) return
      const { orderId, atCashier } = await invokeYeePayPayment(answer, { needsOrderId })
      keys.delete(purchase)
      return { orderId, paid: !atCashier || (await isPaid(orderId)) }
    } catch (failure) {
      tellPaymentFailure(failure)
    }
  })
}
