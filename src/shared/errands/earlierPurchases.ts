import type { Errand } from '@/api/errand'
import { isRefusal, isServerError } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { hideToast, modal, toast } from '@/phone/screen'
import { pause } from '@/shared/time/pause'
import { findOutcome } from './delivery'
import {
  entryFieldsOf,
  hasSucceeded,
  isFromCurrentParent,
  isPending,
  isPurchase,
  pendingErrands,
  recordRefusal,
  removeEntry,
  removeUnconfirmed,
  successfulPurchases,
  unconfirmedPurchases,
  unreadErrands,
  type ErrandEntry,
} from './journal'
import { canNotify, notifyRefusal, notifySuccess, shownAt, showUnreadMessages, UNCONFIRMED } from './news'
import { checkRegularly } from './onResolved'
import { UNPAID } from './orderPayment'
import { isSendingPage, notifySuccessOnce, resolveErrands } from './outcomes'

/*
 * Keeps a parent from paying twice by mistake. "Earlier" purchases are those sent to the same url. The functions below throw to stop a
 * new purchase if
 *
 * - there is no answer to an earlier purchase (`resolveEarlier`);
 * - an equal purchase may have succeeded, and the parent wants to look at the records first (`resolveEarlier`);
 * - the outcome of an earlier purchase has only now been found out (`resolveEarlier`);
 * - the parent had still to read a message about an earlier purchase (`waitForMessages`);
 * - the parent was told of a success after they began to confirm, for example in another window (`assertNoSuccessSince`).
 *
 * An earlier purchase with a known outcome stops a new one only once: the parent can then confirm again.
 */

/** How a form reacts when an earlier purchase turns out to have succeeded, for example after a lost reply. */
export interface PurchaseForm<Body> {
  /** Called after the parent was told. `isInForm`: the form still shows this purchase, and must be closed or emptied. */
  onEarlierSuccess: (isInForm: boolean, sent: Body) => unknown
  /** Compares the form on the screen with the purchase that was sent. `sent` lacks the pay password, which is never stored. */
  isUnchanged: (sent: Body) => boolean
  /** Whether both requests buy the same, even if they pay for it in different ways. By default, if they are equal. */
  buysSame?: (sent: Body, body: Body) => boolean
  /** Address of the page on which the parent can see whether a purchase has succeeded. */
  recordsPath?: string
  /** Called in place of opening `recordsPath` if the form's own page shows the purchases: reloads them, and closes what covers them. */
  showRecords?: () => unknown
}

export const isSameRequest = <Body extends object>(errand: Errand<Body, unknown>, sent: ErrandEntry, body: Body) =>
  JSON.stringify(sent.request) === JSON.stringify(entryFieldsOf(errand, body).request)

/** How long `resolveEarlier` waits for the look-up of earlier orders. */
const MAX_LOOKUP_WAIT = 5000

/** By idempotency key, the digests of the pay passwords of purchases. They are never stored. */
const passwords = new Map<string, unknown>()

/**
 * Returns the checks that a page runs before a new purchase: `resolveEarlier`, `waitForMessages` and `assertNoSuccessSince`.
 *
 * While the page is visible, this function also checks every minute what became of earlier requests to the same url, and tells the parent.
 * For errands other than purchases, `useErrand` needs only this check.
 */
export function useEarlierPurchases<Body extends object, Answer>(errand: Errand<Body, Answer>, name: string, form?: PurchaseForm<Body>) {
  const page = usePage()
  const passwordIn = (body: Body) => errand.payPasswordField && body[errand.payPasswordField as keyof Body]
  /** The last purchase that was sent from this page, as long as the page does not know the outcome. */
  let latest: ErrandEntry | undefined
  /** Returns `latest` in a list if another window has recorded its success, or else an empty list. */
  const successInOtherWindow = () => (latest && hasSucceeded(latest) ? [latest] : [])

  /** Keys of the earlier purchases that the parent knows of: each has already stopped a new one, or they have chosen to go on. */
  const noticedKeys = new Set<string>()

  const bodyOf = ({ request }: ErrandEntry) => (request.data ?? request.query) as Body
  const isStillInForm = (sent: ErrandEntry) => page.onTop.value && isSendingPage(page, sent) && !!form?.isUnchanged(bodyOf(sent))

  function reportSuccess(sent: ErrandEntry, isInForm = isStillInForm(sent)) {
    notifySuccessOnce(sent, isInForm)
    latest = undefined
    if (page.alive) form?.onEarlierSuccess(isInForm, bodyOf(sent))
  }

  function check() {
    successInOtherWindow().forEach((sent) => reportSuccess(sent))
    return resolveErrands(errand.url, (sent) => reportSuccess(sent))
  }
  checkRegularly(check)

  /** Whether only one of two purchases can have succeeded: they have different pay passwords, and only one is right. */
  const hasOtherPassword = ({ key }: ErrandEntry, body: Body) =>
    passwords.has(key) && !!passwordIn(body) && passwords.get(key) !== passwordIn(body)

  /**
   * If one of the `unclear` purchases was for the same as `body`, asks the parent before they pay for it again. Throws if they want to look
   * at the records first.
   */
  async function askBeforeRepeating(unclear: ErrandEntry[], body: Body) {
    const isRepeated = (sent: ErrandEntry) =>
      (form?.buysSame ? form.buysSame(bodyOf(sent), body) : isSameRequest(errand, sent, body)) && !hasOtherPassword(sent, body)
    // The message that a purchase was not confirmed does not replace the question. If the parent has chosen to go on, the entry is removed.
    const repeated = unclear.filter((sent) => isRepeated(sent) && (sent.isUnconfirmed || !noticedKeys.has(sent.key)))
    if (!repeated.length) return
    // The message about the earlier purchase would cover the question.
    hideToast()
    const content = `上一笔相同的${name}还没有得到确认，可能已经成功。请先查看记录，以免重复提交。`
    const answer = await modal({ title: '提示', content, confirmText: '查看记录', cancelText: '继续提交' })
    if (answer === 'cancel') {
      for (const { key } of repeated) noticedKeys.add(key)
      return repeated.forEach(removeUnconfirmed)
    }
    if (answer === 'confirm') void (form?.recordsPath ? page.open(form.recordsPath) : form?.showRecords?.())
    throw new Error('the parent looks at the records')
  }

  /**
   * Finds out the outcome of an earlier purchase. Returns
   *
   * - the purchase and the server's answer if it has succeeded;
   * - "unclear" if only the parent can find out: its order seems unpaid or was not looked up in time, or the server has answered with an error;
   * - undefined if it has failed.
   *
   * Throws if this function has just told the parent that the earlier purchase has failed. Also throws if there is no answer to a purchase from
   * the balance. `isRetry`: the parent is now confirming the same purchase again, on the same page.
   */
  async function findSuccess(sent: ErrandEntry, isRetry: boolean, lookupLimit: Promise<never>) {
    try {
      const outcome = findOutcome(sent)
      return { sent, answer: (await (sent.orderId === undefined ? outcome : Promise.race([outcome, lookupLimit]))) as Answer }
    } catch (failure) {
      if (isRefusal(failure)) {
        // If the parent retries a refused purchase, no message is needed. An unconfirmed one may have succeeded: a message must say so.
        if (isRetry && failure !== UNCONFIRMED) return recordRefusal(sent)
        if (!isFromCurrentParent(sent) || !isPending(sent)) return
        notifyRefusal(sent, failure)
        // Stop the new purchase: the parent would believe that the message about `sent` is about the new one. If `sent` is an order that
        // was never paid, there is no message, and the new purchase goes on.
        return sent.orderId === undefined ? stopBecauseOf(sent) : undefined
      }
      if (failure === UNPAID && sent.hasFailedInWechat) return
      if (sent.orderId !== undefined || isServerError(failure)) return 'unclear'
      if (isFromCurrentParent(sent)) toast(`${name}还没有结果，请稍后再试`)
      throw failure
    }
  }

  /**
   * Waits for the outcome of all earlier purchases before a new one is sent, and tells the parent. `body` is the new purchase, and
   * `tappedAt` the time at which the parent has confirmed it. A purchase that is paid in WeChat or in the browser is passed as `order`.
   *
   * - Returns undefined if the new purchase may be sent.
   * - Returns an earlier purchase, and the server's answer to it, if the parent has only confirmed this purchase again (same `body`, same page),
   *   and it has succeeded after all.
   * - Throws if the new purchase must not be sent now: see the top of this file.
   */
  async function resolveEarlier(tappedAt: number, body?: Body, order?: Body) {
    const checkedKeys = new Set<string>()
    const next = () =>
      [...pendingErrands(errand.url), ...successInOtherWindow()].find((sent) => isPurchase(sent) && !checkedKeys.has(sent.key))
    // Hide the toast "no result yet" of the previous try: the result may arrive now.
    if (next()) hideToast()
    const unclear = unconfirmedPurchases(errand.url)
    const lookupLimit = pause(MAX_LOOKUP_WAIT).then(() => Promise.reject(new Error('the look-up takes too long')))
    lookupLimit.catch(() => {})
    // Look up all orders at the same time.
    for (const sent of pendingErrands(errand.url)) if (sent.orderId !== undefined) findOutcome(sent).catch(() => {})
    // `next` reads the journal again each time: another purchase may have been sent while this loop waited.
    for (let sent = next(); sent; sent = next()) {
      checkedKeys.add(sent.key)
      const isRetry = isSendingPage(page, sent) && !!body && isSameRequest(errand, sent, body)
      const wasPending = isPending(sent)
      const success = await findSuccess(sent, isRetry, lookupLimit)
      if (success === 'unclear') {
        unclear.push(sent)
        continue
      }
      if (!success) continue
      if (isRetry) return success
      if (!canNotify(sent)) throw new Error('the parent has left')
      // `body` is the new purchase that the parent is confirming. If it is given, the form no longer shows the earlier one.
      reportSuccess(sent, !body && isStillInForm(sent))
      if (wasPending) stopAndShowSuccess(sent)
    }
    const confirmed = body ?? order
    if (confirmed) await askBeforeRepeating(unclear, confirmed)
    assertNoSuccessSince(tappedAt)
  }

  /**
   * Waits until the parent has read all messages: one that appeared while the new purchase is being sent would look like its outcome.
   * Throws if the parent has left, or if one of the messages was about an earlier purchase.
   */
  async function waitForMessages(tappedAt: number) {
    const unreadPurchases = unreadErrands().filter((sent) => isPurchase(sent) && sent.request.url === errand.url)
    await showUnreadMessages()
    if (unreadErrands().length) throw new Error('the parent has left')
    const justRead = unreadPurchases.find((sent) => shownAt(sent)! > tappedAt && !noticedKeys.has(sent.key))
    if (justRead) stopBecauseOf(justRead)
    assertNoSuccessSince(tappedAt)
  }

  /** Stops the new purchase because of an earlier one, whose outcome the parent must notice first. */
  function stopBecauseOf({ key }: ErrandEntry): never {
    noticedKeys.add(key)
    throw new Error('the parent was told of an earlier purchase')
  }

  /**
   * Stops the new purchase, and shows the message that the earlier one has succeeded. It is shown again even if the parent has read it
   * before: they must see why nothing is sent.
   */
  function stopAndShowSuccess(sent: ErrandEntry): never {
    if (unreadErrands().some(({ key }) => key === sent.key)) void showUnreadMessages()
    else notifySuccess(sent)
    stopBecauseOf(sent)
  }

  /** Throws if the parent was told since `tappedAt`, perhaps in another window, that an earlier purchase has succeeded. */
  function assertNoSuccessSince(tappedAt: number) {
    const success = successfulPurchases(errand.url).find((sent) => sent.closedAt! > tappedAt && !noticedKeys.has(sent.key))
    if (success) stopAndShowSuccess(success)
  }

  /** Remembers a purchase of this page and, in memory only, its pay password. */
  function begin(sent: ErrandEntry, body: Body) {
    latest = sent
    passwords.set(sent.key, passwordIn(body))
  }

  /** Called when a purchase has succeeded. Earlier ones with another pay password have failed. */
  function finish(body: Body) {
    latest = undefined
    for (const sent of pendingErrands(errand.url)) if (hasOtherPassword(sent, body)) removeEntry(sent)
    for (const sent of unconfirmedPurchases(errand.url)) if (hasOtherPassword(sent, body)) removeUnconfirmed(sent)
  }

  return { check, resolveEarlier, waitForMessages, assertNoSuccessSince, begin, finish, forgetLatest: () => void (latest = undefined) }
}
