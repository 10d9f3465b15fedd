import { PaymentMethod, type YeePayOrderRequest } from '@/api/payments'
import type { Id } from '@/api/records'
import { createYeePayOrder } from '@/api/yeePay'
import { fieldsOf } from '@/http/fields'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { newKey } from '@/shared/errands/outbox'
import { useErrand } from '@/shared/errands/useErrand'
import { extractYeePayOrderId, parseYeePayOrderPayload } from './orderAnswer'
import { invokeYeePayPayment } from './paymentStep'
import { forgetBeingPaid, isBeingPaid, isPaid, keepBeingPaid, lookForUnseenPayment, tellUnseenPayment } from './unseenPayment'

/** What WeChat or the phone says of a failed payment. */
const textOf = (failure: unknown) => String(fieldsOf(failure).message || fieldsOf(failure).errMsg || '支付失败，请稍后重试')

/** What is bought, however it is paid. */
const purchaseOf = (request: YeePayOrderRequest) =>
  JSON.stringify({ ...request, payment: undefined, points: undefined, payPassword: undefined })

interface PaymentOptions {
  /** No money is asked for an order that could not be found again. */
  needsOrderId?: boolean
  /** An earlier payment, whose end nobody saw, has gone through. It has been told, and nothing else was paid. */
  showEarlier?: () => unknown
}

/**
 * Orders and pays, one payment at a time (`pay.busy`). Resolves with nothing when it failed, which the parent
 * has been told, as they have when the cashier still waits for the money: then `paid` is false. `pay.clear()`
 * rejects when an earlier payment from the wallet has gone through after all, or may have.
 */
export function usePayment({ needsOrderId = false, showEarlier = () => {} }: PaymentOptions = {}) {
  const page = usePage()
  const fromWallet = useErrand(createYeePayOrder, '支付', showEarlier)

  /** What was tried last, and its order once there is one. */
  let latest = { purchase: '', key: '', orderId: undefined as Id | undefined }

  /** Every try to pay the same bears the same key, so that the server closes the order of the try before. */
  function keyFor(purchase: string) {
    const isOver = latest.orderId !== undefined && !isBeingPaid(latest.orderId)
    if (isOver || latest.purchase !== purchase) latest = { purchase, key: newKey(), orderId: undefined }
    return latest.key
  }

  async function collect(answer: unknown) {
    const orderId = extractYeePayOrderId(parseYeePayOrderPayload(answer))
    const hasArrived = async () => orderId !== null && (await isPaid(orderId))
    try {
      const { atCashier } = await invokeYeePayPayment(answer, { needsOrderId })
      if (!atCashier) forgetBeingPaid()
      // Without an answer nobody knows, and the network's failure has been told.
      const paid = !atCashier || (await hasArrived().catch(() => undefined))
      if (paid === false) toast('尚未支付')
      return { orderId, paid: !!paid }
    } catch (failure) {
      // A payment that the parent cancelled is no news to them.
      if (textOf(failure).includes('取消')) throw failure
      if (await hasArrived()) return { orderId, paid: true }
      toast(textOf(failure))
      throw failure
    }
  }

  const pay = useSubmitOnce(async (request: YeePayOrderRequest) => {
    if (await tellUnseenPayment()) return void showEarlier()
    if (request.payment === PaymentMethod.Wallet) return collect(await fromWallet.send(request))
    await fromWallet.clear()
    const answer = await createYeePayOrder(request, keyFor(purchaseOf(request)))
    if (!page.alive) return
    latest.orderId = extractYeePayOrderId(parseYeePayOrderPayload(answer)) ?? undefined
    if (latest.orderId !== undefined) keepBeingPaid(latest.orderId)
    return collect(answer)
  })

  page.onShow(async () => !pay.busy && (await lookForUnseenPayment()) && page.alive && showEarlier())
  return Object.assign(pay, { clear: fromWallet.clear })
}
