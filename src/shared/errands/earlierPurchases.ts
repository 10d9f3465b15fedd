import type { Errand } from '@/api/errand'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { hideToast, toast } from '@/phone/screen'
import { findOutcome } from './delivery'
import {
  entryFieldsOf,
  hasSucceeded,
  isKeyExpired,
  isOwn,
  isPending,
  isPurchase,
  pendingErrands,
  recordRefusal,
  successfulPurchases,
  unreadErrands,
  type ErrandEntry,
} from './journal'
import { canNotify, notifyRefusal, notifySuccess, shownAt, showUnreadNews } from './news'
import { checkRegularly } from './onResolved'
import { UNPAID } from './orderPayment'
import { isSendingPage, notifySuccessOnce, resolveErrands } from './outcomes'

/*
 * Keeps a parent from paying twice by mistake. "Earlier" purchases are those sent to the same url. A new purchase is stopped
 *
 * - by `findSuccess`, as long as the outcome of an earlier one is unknown, and when the parent is told that an earlier one has failed;
 * - by `resolveEarlier`, when an earlier one turns out to have succeeded;
 * - by `waitForMessages`, when the parent had still to read what became of an earlier one;
 * - by `assertNoSuccessSince`, when another window has told them of a success since they began to confirm.
 *
 * An earlier purchase with a known outcome stops only one try. An order that is still to be paid stops none.
 */

/** How a form reacts when an earlier purchase turns out to have succeeded, for example after a lost reply. */
export interface PurchaseForm<Body> {
  /** Called after the parent was told. If `isInForm`, the form still shows this very purchase, and must be closed or emptied. */
  onEarlierSuccess: (isInForm: boolean, sent: Body) => unknown
  /** Whether everything that the parent sees in the form is still as it was sent. `sent` has no pay password. */
  isUnchanged: (sent: Body) => boolean
}

export const isSameRequest = <Body extends object>(errand: Errand<Body, unknown>, sent: ErrandEntry, body: Body) =>
  JSON.stringify(sent.request) === JSON.stringify(entryFieldsOf(errand, body).request)

/**
 * Returns the checks that a page runs before a new purchase: `resolveEarlier`, `waitForMessages` and `assertNoSuccessSince`.
 *
 * While the page is visible, it also finds out regularly what became of earlier requests to the same url, and tells the parent.
 * Errands that are no purchases need only that.
 */
export function useEarlierPurchases<Body extends object, Answer>(errand: Errand<Body, Answer>, name: string, form?: PurchaseForm<Body>) {
  const page = usePage()
  /** The last purchase sent from this page, until the page knows its outcome. */
  let latest: ErrandEntry | undefined
  /** Returns `latest`, in a list, if another window has told the parent of its success. */
  const successInOtherWindow = () => (latest && hasSucceeded(latest) ? [latest] : [])

  const bodyOf = ({ request }: ErrandEntry) => (request.data ?? request.query) as Body
  const isStillInForm = (sent: ErrandEntry) => page.onTop.value && isSendingPage(page, sent) && !!form?.isUnchanged(bodyOf(sent))

  function reportSuccess(sent: ErrandEntry, isInForm = isStillInForm(sent)) {
    notifySuccessOnce(sent, isInForm)
    latest = undefined
    if (page.alive) form?.onEarlierSuccess(isInForm, bodyOf(sent))
  }

  checkRegularly(() => {
    successInOtherWindow().forEach((sent) => reportSuccess(sent))
    return resolveErrands(errand.url, (sent) => reportSuccess(sent))
  })

  /**
   * Returns an earlier purchase with its answer if it has succeeded, or undefined if it has failed or is an unpaid order.
   * Throws if its outcome is unknown, or if the parent was told just now that it has failed.
   */
  async function findSuccess(sent: ErrandEntry, isRetry: boolean) {
    try {
      return { sent, answer: (await findOutcome(sent)) as Answer }
    } catch (failure) {
      if (isRefusal(failure)) {
        // A retry replaces the failed first try without a message. With an expired key the first try may have succeeded, so the
        // parent must be told.
        if (isRetry && !isKeyExpired(sent)) return recordRefusal(sent)
        if (!isOwn(sent) || !isPending(sent)) return
        notifyRefusal(sent)
        // Stops the new purchase, which the message would seem to be about. For an order, there is no message.
        return sent.orderId === undefined ? stopFor(sent) : undefined
      }
      if (failure === UNPAID) return
      if (isOwn(sent)) toast(`${name}还没有结果，请稍后再试`)
      throw failure
    }
  }

  /**
   * Waits for the outcome of all earlier purchases, and tells the parent. `body` is the purchase that the parent is confirming, and
   * `tappedAt` the time of their first tap.
   *
   * Returns undefined if `body` can be sent. If it was sent from this page before, and has succeeded, returns that purchase with
   * its answer. Throws if nothing must be sent now: an outcome is unknown, the parent has left, or they were told of an earlier
   * purchase since `tappedAt`. An earlier purchase stops only one try.
   */
  async function resolveEarlier(tappedAt: number, body?: Body) {
    const checkedKeys = new Set<string>()
    const next = () =>
      [...pendingErrands(errand.url), ...successInOtherWindow()].find((sent) => isPurchase(sent) && !checkedKeys.has(sent.key))
    // Hides the toast "no result yet": the result may arrive now.
    if (next()) hideToast()
    // Reads the journal again each time: another purchase may have been sent while this waited.
    for (let sent = next(); sent; sent = next()) {
      checkedKeys.add(sent.key)
      const isRetry = isSendingPage(page, sent) && !!body && isSameRequest(errand, sent, body)
      const wasPending = isPending(sent)
      const success = await findSuccess(sent, isRetry)
      if (!success) continue
      if (isRetry) return success
      if (!canNotify(sent)) throw new Error('the parent has left')
      // With a `body`, the form shows that new purchase, and not `sent`.
      reportSuccess(sent, !body && isStillInForm(sent))
      if (wasPending) stopForSuccess(sent)
    }
    assertNoSuccessSince(tappedAt)
  }

  /**
   * Waits until the parent has read all messages: during the new purchase, they would seem to be about that. Throws if they
   * have left, or if one of the messages was about an earlier purchase.
   */
  async function waitForMessages(tappedAt: number) {
    const unread = unreadErrands().filter((sent) => isPurchase(sent) && sent.request.url === errand.url)
    await showUnreadNews()
    if (unreadErrands().length) throw new Error('the parent has left')
    const news = unread.find((sent) => shownAt(sent)! > tappedAt && !stoppedForKeys.has(sent.key))
    if (news) stopFor(news)
    assertNoSuccessSince(tappedAt)
  }

  /** Keys of the earlier purchases that have stopped a new one. Each does so only once. */
  const stoppedForKeys = new Set<string>()

  function stopFor({ key }: ErrandEntry): never {
    stoppedForKeys.add(key)
    throw new Error('the parent was told of an earlier purchase')
  }

  /**
   * Stops the new purchase, and shows that the earlier one has succeeded, even if the parent has read that before: they must see why
   * nothing is sent.
   */
  function stopForSuccess(sent: ErrandEntry): never {
    if (unreadErrands().some(({ key }) => key === sent.key)) void showUnreadNews()
    else notifySuccess(sent)
    stopFor(sent)
  }

  /** Throws if the parent was told since `tappedAt`, perhaps in another window, that an earlier purchase has succeeded. */
  function assertNoSuccessSince(tappedAt: number) {
    const news = successfulPurchases(errand.url).find((sent) => sent.closedAt! > tappedAt && !stoppedForKeys.has(sent.key))
    if (news) stopForSuccess(news)
  }

  return {
    resolveEarlier,
    waitForMessages,
    assertNoSuccessSince,
    setLatest: (sent?: ErrandEntry) => void (latest = sent),
  }
}
