import { PaymentMethod, PayOrderType, type YeePayOrderRequest } from '@/api/payments'
import { getCachedUserId } from '@/api/student'
import { createYeePayOrder } from '@/api/yeePay'
import { fieldsOf } from '@/http/fields'
import { idempotency } from '@/http/idempotency'
import { isOutcomeUnknown, isRefusal, isServerError } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { findOutcome } from '@/shared/errands/delivery'
import type { PurchaseForm } from '@/shared/errands/earlierPurchases'
import { addErrand, entryFieldsOf, newKey, pendingErrands, updateEntry } from '@/shared/errands/journal'
import { notifyUnconfirmed, unansweredTextOf } from '@/shared/errands/news'
import { findPayment, UNPAID } from '@/shared/errands/orderPayment'
import { persistErrand, recordSuccessWhenVisible, setSendingPage } from '@/shared/errands/outcomes'
import { useErrand } from '@/shared/errands/useErrand'
import { useUserStore } from '@/store/user'
import { extractYeePayOrderId, isPaymentSuccessMessage, parseYeePayOrderPayload } from './orderAnswer'
import { invokeYeePayPayment } from './paymentStep'

const NAME = '支付'

/** Returns the reason that WeChat or the phone gives for a failed payment. */
const reasonOf = (failure: unknown) => String(fieldsOf(failure).message || fieldsOf(failure).errMsg || '支付失败，请稍后重试')

/** Whether two orders are for the same: the amount of a top-up, or the lessons of a student. */
function buysSame(sent: YeePayOrderRequest, order: YeePayOrderRequest) {
  const contentsOf = (one: YeePayOrderRequest) =>
    one.type === PayOrderType.TopUp ? [one.orderAmount] : [one.courseGoodsItemId, one.num, one.studentId ?? one.studentName, one.phone]
  return sent.type === order.type && contentsOf(sent).join() === contentsOf(order).join()
}

/** When to look up an order that is paid in the browser, in milliseconds after the dialog with its address was closed. */
const LOOKUP_DELAYS = [3000, 10_000, 30_000]

interface PaymentOptions extends Partial<PurchaseForm<YeePayOrderRequest>> {
  /** Refuses to take money for an order without an id: its payment could not be looked up later. */
  needsOrderId?: boolean
}

/**
 * Returns a function that places an order and takes the money: `const pay = usePayment()`, `const order = await pay(request)`.
 * While `pay.busy`, another call does nothing. `pay` never rejects. It resolves with
 * - `{ orderId, paid: true }` after the payment, as soon as the parent looks at the page (never, if it is closed before);
 * - `{ orderId, paid: false }` if the parent was sent to the browser to pay, and the server has not confirmed the payment yet. A
 *   toast has told them;
 * - undefined if the payment has failed, and the parent has read why, or if they have cancelled it or left the page.
 *
 * Pass the price that the parent sees as `price` if the `request` does not contain it: if the price changes, a new order is placed, as
 * the earlier one keeps its price. If the page has waited since the parent's tap, pass the time of the tap as `tappedAt`.
 *
 * `pay.resolveEarlier` and `pay.assertNoSuccessSince` are described in `errands/earlierPurchases.ts`.
 */
export function usePayment({
  needsOrderId = false,
  onEarlierSuccess = () => {},
  isUnchanged = () => true,
  recordsPath,
}: PaymentOptions = {}) {
  const page = usePage()
  const payment = useErrand(createYeePayOrder, NAME, { onEarlierSuccess, isUnchanged, buysSame, recordsPath })

  /**
   * The latest order that was to be paid in WeChat or in the browser. If the parent confirms the same purchase again while that order can
   * still be paid, the request is sent with the same idempotency key: a server that honours keys returns the same order, and does not create a
   * second one.
   */
  let latest = { request: '', key: '', isPlaced: false }

  async function placeOrder(request: YeePayOrderRequest, price?: number) {
    const json = JSON.stringify([request, price])
    const isClosed = latest.isPlaced && !pendingErrands().some(({ key }) => key === latest.key)
    if (isClosed || !idempotency.isSupported || latest.request !== json) latest = { request: json, key: newKey(), isPlaced: false }
    const parentId = getCachedUserId()
    try {
      const answer = await createYeePayOrder(request, latest.key)
      latest.isPlaced = true
      return answer
    } catch (failure) {
      const isUnclear = isServerError(failure) || (isOutcomeUnknown(failure) && !idempotency.isSupported)
      // With the same key, the server would repeat its answer.
      if (isRefusal(failure) || isUnclear) latest.request = ''
      // An unpaid order costs nothing, but the server may already have taken the part from the balance.
      if (isUnclear && request.payPassword && getCachedUserId() === parentId) {
        const entry = addErrand({ ...entryFieldsOf(createYeePayOrder, request), name: NAME })
        // Remembers the pay password: if the parent corrects it, they can pay again without a question.
        payment.begin(entry, request)
        notifyUnconfirmed(entry, failure)
      }
      throw failure
    }
  }

  /** Takes the money for an order, unless the server's `answer` says that the order is already paid. */
  async function collect(answer: unknown, request: YeePayOrderRequest, key?: string) {
    const payload = parseYeePayOrderPayload(answer)
    const orderId = extractYeePayOrderId(payload)
    if (isPaymentSuccessMessage(payload?.message)) return { orderId, paid: true }

    const { request: sent } = entryFieldsOf(createYeePayOrder, request)
    const order = orderId === null ? undefined : persistErrand({ request: sent, kind: 'purchase', orderId, name: NAME, key })
    if (order) setSendingPage(order, page)
    const lookUp = () => (orderId === null ? Promise.reject(UNPAID) : findPayment(sent, orderId))
    let atCashier = false

    async function takeMoney() {
      try {
        atCashier = (await invokeYeePayPayment(answer, { needsOrderId })).atCashier
      } catch (failure) {
        const isCancelled = reasonOf(failure).includes('取消')
        // WeChat may report a failure although the money has arrived.
        const outcome: unknown = isCancelled ? UNPAID : await lookUp().catch((reason: unknown) => reason)
        if (isPaymentSuccessMessage(fieldsOf(outcome).message)) return
        const isUnpaid = outcome === UNPAID || isRefusal(outcome)
        if (order && isUnpaid) updateEntry(order, { hasFailedInWechat: true })
        if (!isCancelled) {
          latest.request = ''
          toast(isUnpaid ? reasonOf(failure) : unansweredTextOf(NAME))
        }
        throw failure
      }
      if (atCashier) await lookUp()
    }

    try {
      await (order ? findOutcome(order, takeMoney) : takeMoney())
    } catch (failure) {
      if (!atCashier) throw failure
      // The server may learn of the payment, or list it, only later.
      toast(isRefusal(failure) ? '尚未支付' : '正在确认支付结果，\n到账后会自动提醒', { duration: 3000 })
      for (const delay of LOOKUP_DELAYS) page.after(delay, () => payment.check())
      return { orderId, paid: false }
    }
    if (!order || (await recordSuccessWhenVisible(order, page))) return { orderId, paid: true }
  }

  const pay = useSubmitOnce(async (request: YeePayOrderRequest, price?: number, tappedAt: number = Date.now()) => {
    if (request.payment === PaymentMethod.Wallet) return collect(await payment.send(request, tappedAt), request)
    await useUserStore().ensureUserInfo('网络错误，换个网络试试')
    const parentId = getCachedUserId()
    await payment.resolveEarlier(tappedAt, request)
    await payment.waitForMessages(tappedAt)
    // The parent may have left meanwhile, or another parent may have signed in: the order could take money from the wrong balance.
    if (!page.alive || getCachedUserId() !== parentId) return
    const answer = await placeOrder(request, price)
    // Some servers close an unpaid earlier order for the same purchase. Check again: the parent may have paid it just before.
    await payment.resolveEarlier(tappedAt)
    // If the parent has left, the order stays unpaid, and expires.
    if (page.alive && getCachedUserId() === parentId) return collect(answer, request, latest.key)
  })

  return Object.assign(pay, { resolveEarlier: () => payment.resolveEarlier(), assertNoSuccessSince: payment.assertNoSuccessSince })
}
