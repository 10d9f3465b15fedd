import { PaymentMethod, type YeePayOrderRequest } from '@/api/payments'
import { getCachedUserId } from '@/api/student'
import { createYeePayOrder } from '@/api/yeePay'
import { fieldsOf } from '@/http/fields'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { deliver } from '@/shared/errands/delivery'
import type { Form } from '@/shared/errands/earlierPurchases'
import { describe, newKey, openErrands } from '@/shared/errands/journal'
import { paymentOf, UNPAID } from '@/shared/errands/orderPayment'
import { openText } from '@/shared/errands/news'
import { answerFor, conclude, openInWriting } from '@/shared/errands/outcomes'
import { useErrand } from '@/shared/errands/useErrand'
import { useUserStore } from '@/store/user'
import { extractYeePayOrderId, isPaymentSuccessMessage, parseYeePayOrderPayload } from './orderAnswer'
import { invokeYeePayPayment } from './paymentStep'

const NAME = '支付'

/** What WeChat or the phone says of a failed payment. */
const textOf = (failure: unknown) => String(fieldsOf(failure).message || fieldsOf(failure).errMsg || '支付失败，请稍后重试')

interface PaymentOptions extends Partial<Form<YeePayOrderRequest>> {
  /** No money is asked for an order that could not be found again. */
  needsOrderId?: boolean
}

/**
 * Orders and pays, one payment at a time (`pay.busy`). Resolves with nothing when it failed, which the parent
 * has been told, as they have when the cashier still waits for the money: then `paid` is false. Where the request
 * doesn't tell the `price`, it is given beside it: an order keeps the price at which it was made; `tappedAt` is when the
 * parent began to confirm, if that takes several taps. `pay.clear()`
 * rejects when an earlier payment has gone through after all, or may have.
 */
export function usePayment({ needsOrderId = false, show = () => {}, stands = () => true }: PaymentOptions = {}) {
  const page = usePage()
  const payment = useErrand(createYeePayOrder, NAME, { show, stands })

  /** The latest order for WeChat or the cashier. Asked for again, unchanged, it is the same one for as long as it can be paid. */
  let latest = { request: '', key: '', isMade: false }

  async function orderFor(request: YeePayOrderRequest, price?: number) {
    const wanted = JSON.stringify([request, price])
    const isOver = latest.isMade && !openErrands().some(({ key }) => key === latest.key)
    if (isOver || latest.request !== wanted) latest = { request: wanted, key: newKey(), isMade: false }
    try {
      const answer = await createYeePayOrder(request, latest.key)
      latest.isMade = true
      return answer
    } catch (failure) {
      if (isRefusal(failure)) latest.request = ''
      throw failure
    }
  }

  async function collect(answer: unknown, request: YeePayOrderRequest, key?: string) {
    const payload = parseYeePayOrderPayload(answer)
    const orderId = extractYeePayOrderId(payload)
    if (isPaymentSuccessMessage(payload?.message)) return { orderId, paid: true }

    const arrival = () => (orderId === null ? Promise.reject(UNPAID) : paymentOf(orderId))
    let atCashier = false

    async function takeMoney() {
      try {
        atCashier = (await invokeYeePayPayment(answer, { needsOrderId })).atCashier
        if (atCashier) await arrival()
      } catch (failure) {
        if (atCashier) toast(failure === UNPAID || isRefusal(failure) ? '尚未支付' : openText(NAME))
        // A payment that the parent cancelled is no news to them.
        else if (!textOf(failure).includes('取消')) {
          const outcome: unknown = await arrival().catch((reason: unknown) => reason)
          if (isPaymentSuccessMessage(fieldsOf(outcome).message)) return
          latest.request = ''
          toast(outcome === UNPAID || isRefusal(outcome) ? textOf(failure) : openText(NAME))
        }
        throw failure
      }
    }

    const described = describe(createYeePayOrder, request)
    const order = orderId === null ? undefined : openInWriting({ ...described, key, name: NAME, orderId })
    if (order) answerFor(order, page)
    try {
      await (order ? deliver(order, takeMoney) : takeMoney())
    } catch (failure) {
      if (!atCashier) throw failure
      return { orderId, paid: false }
    }
    if (!order || (await conclude(order, page))) return { orderId, paid: true }
  }

  const pay = useSubmitOnce(async (request: YeePayOrderRequest, price?: number, tappedAt: number = Date.now()) => {
    if (request.payment === PaymentMethod.Wallet) return collect(await payment.send(request, tappedAt), request)
    await useUserStore().ensureUserInfo('网络错误，换个网络试试')
    const payer = getCachedUserId()
    await payment.clear(tappedAt)
    await payment.allRead(tappedAt)
    const answer = await orderFor(request, price)
    // By now an earlier order for the same is closed, unless it was paid in the meantime.
    await payment.clear(tappedAt)
    // An order that nobody pays closes by itself.
    if (page.alive && getCachedUserId() === payer) return collect(answer, request, latest.key)
  })

  return Object.assign(pay, { clear: () => payment.clear(), checkNews: payment.checkNews })
}
