import { learnKeySupport, type Errand } from '@/api/errand'
import { getCachedUserId } from '@/api/student'
import { idempotency } from '@/http/idempotency'
import { isBlockedByExpiredLogin, isOutcomeUnknown, isRefusal, isServerError } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { findOutcome, isBeingSent } from './delivery'
import { isSameRequest, useEarlierPurchases, type PurchaseForm } from './earlierPurchases'
import { canSendAgain, entryFieldsOf, isFromCurrentParent, pendingErrands, recordRefusal, removeEntry } from './journal'
import { withLock } from './lock'
import { canNotify, notifyUnconfirmed, unansweredTextOf } from './news'
import { persistErrand, recordSuccessWhenVisible, setSendingPage } from './outcomes'

/** The last argument of `useErrand`. Required for a purchase: how the form reacts when an earlier one turns out to have succeeded. */
type FormArgument<Body, Kind> = Kind extends 'purchase' ? [form: PurchaseForm<Body>] : [form?: PurchaseForm<Body>]

/**
 * Sends a request that must take effect exactly once, such as a gift:
 *
 *     const gift = useErrand(createPointsTransfer, '余额赠送', form)
 *     const answer = await gift.send({ points, payPassword })
 *
 * `name` is used in messages: "余额赠送没有成功" (the gift has failed). If the reply is lost, or the page or the app is closed, the app finds
 * out the outcome later and tells the parent.
 *
 * `send` resolves with the server's answer. It rejects if
 * - the server has refused: the parent has read why, unless the errand hides error toasts;
 * - there is no answer: the parent has read that the outcome is still unknown or, if the server ignores idempotency keys, that it was not
 *   confirmed;
 * - the login has expired: the parent is signed out and the login page opens, unless the errand hides error toasts;
 * - a purchase was not sent, because the outcome of an earlier one is unknown, or the parent was told of an earlier one just now: see
 *   `resolveEarlier`;
 * - the parent has left the page (but see below), or is no longer signed in;
 * - the phone's storage is full.
 *
 * After a success on a hidden page, `send` resolves when the parent looks at the page again. If the page is closed before, it
 * never settles.
 */
export function useErrand<Body extends object, Answer, Kind extends 'purchase' | 'other'>(
  errand: Errand<Body, Answer, Kind>,
  name: string,
  ...[form]: FormArgument<Body, Kind>
) {
  const page = usePage()
  const earlier = useEarlierPurchases(errand, name, form)
  const isPurchase = errand.kind === 'purchase'

  let hiddenAt = 0
  page.onHide(() => void (hiddenAt = Date.now()))
  /** Returns the latest time at which the parent can have tapped: now or, if the page is hidden, when it was hidden. */
  const latestTapTime = () => (page.hidden ? hiddenAt : Date.now())

  /** Sends the request. If it is a retry of an errand that is pending or has succeeded, uses that errand instead of a new one. */
  async function startSending(body: Body, tappedAt: number, parentId?: number) {
    if (isPurchase) {
      const success = await earlier.resolveEarlier(tappedAt, body)
      if (success) return { entry: success.sent, outcome: Promise.resolve(success.answer) }
      await earlier.waitForMessages(tappedAt)
      // While this waited, the parent may have left, and may be making the same purchase on another page.
      if (!page.alive || getCachedUserId() !== parentId) throw new Error('the parent has left')
    }
    const previousTry = isPurchase ? undefined : pendingErrands(errand.url).find((pending) => isSameRequest(errand, pending, body))
    const entry = previousTry ?? persistErrand({ ...entryFieldsOf(errand, body), name, parentId })
    setSendingPage(entry, page)
    if (isPurchase) earlier.begin(entry, body)
    const wasBeingSent = isBeingSent(entry)
    // `send` holds the lock until this function returns. Sending must begin before that: another window might otherwise send the stored
    // request, which lacks the pay password and would be refused.
    const unansweredText = canSendAgain(entry) ? unansweredTextOf(name) : ''
    const outcome = findOutcome(entry, () => errand(body, entry.key, { unansweredText }))
    return { entry, wasBeingSent, outcome }
  }

  /** `tappedAt` is the time of the parent's tap. Pass it if the page has waited since, for example to reload the price. */
  async function send(body: Body, tappedAt = latestTapTime()) {
    await useUserStore().ensureUserInfo('网络错误，换个网络试试')
    await learnKeySupport()
    if (idempotency.isSupported === undefined) {
      toast('网络错误，换个网络试试')
      throw new Error('the server does not answer')
    }
    const parentId = getCachedUserId()
    const { entry, wasBeingSent, outcome } = await withLock(errand.url, () => startSending(body, tappedAt, parentId))
    try {
      const answer = await outcome
      if (await recordSuccessWhenVisible(entry, page)) {
        earlier.finish(body)
        return answer as Answer
      }
    } catch (failure) {
      if (isRefusal(failure) && !isFromCurrentParent(entry)) throw new Error('somebody else has signed in')
      if (isRefusal(failure) && canNotify(entry)) recordRefusal(entry)
      // After an error of the server, the parent can try again at once. A purchase stays pending, so that it isn't made twice.
      if ((isOutcomeUnknown(failure) && !canSendAgain(entry)) || (!isPurchase && isServerError(failure))) notifyUnconfirmed(entry, failure)
      // If the errand was already being sent in the background, no toast was shown.
      else if (isOutcomeUnknown(failure) && wasBeingSent) toast(unansweredTextOf(name))
      // The login had expired, and the errand was not executed. A purchase can't be sent again after the next sign-in, as its pay password is
      // not stored.
      if ((isPurchase || !canSendAgain(entry)) && isBlockedByExpiredLogin(failure)) {
        removeEntry(entry)
        earlier.forgetLatest()
      }
      // The login had expired, but the entry stays: an earlier try of the purchase may have reached the server, and any other errand is sent
      // again after the next sign-in.
      else if (!isRefusal(failure) && !isOutcomeUnknown(failure)) throw new Error('the outcome is unknown')
      throw failure
    }
    throw new Error('the parent has left')
  }

  const { check, resolveEarlier, waitForMessages, assertNoSuccessSince, begin } = earlier
  return {
    send,
    begin,
    check,
    resolveEarlier: (tappedAt = latestTapTime(), order?: Body) => resolveEarlier(tappedAt, undefined, order),
    waitForMessages,
    assertNoSuccessSince,
  }
}
