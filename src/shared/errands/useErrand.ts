import type { Errand } from '@/api/errand'
import { getCachedUserId } from '@/api/student'
import { isBlockedByExpiredLogin, isOutcomeUnknown, isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { findOutcome, isBeingSent } from './delivery'
import { isSameRequest, useEarlierPurchases, type PurchaseForm } from './earlierPurchases'
import { entryFieldsOf, isOwn, pendingErrands, recordRefusal, removeEntry } from './journal'
import { withLock } from './lock'
import { canNotify, unansweredTextOf } from './news'
import { closeWhenVisible, persistErrand, setSendingPage } from './outcomes'

/** Required for a purchase: it says how the page reacts when an earlier one turns out to have succeeded. */
type FormArgument<Body, Kind> = Kind extends 'purchase' ? [form: PurchaseForm<Body>] : [form?: PurchaseForm<Body>]

/**
 * Sends a request that must take effect exactly once: `const gift = useErrand(createPointsTransfer, '余额赠送', form)`,
 * `const answer = await gift.send({ points, payPassword })`. If the reply is lost, or the page or the app is closed, the
 * outcome is found out later and told to the parent. `name` is what messages call it.
 *
 * `send` resolves with the server's answer. It rejects if
 * - the server has refused: the parent has read why, unless the errand hides error toasts;
 * - there is no answer: the parent has read that the outcome is still unknown;
 * - the login has expired: the parent is signed out and the login page opens, unless the errand hides error toasts;
 * - a purchase was not sent, because the parent was told of an earlier one or its outcome is unknown: see `resolveEarlier`;
 * - the parent has left the page, or is no longer signed in;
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
  /** Returns the latest time at which the parent can have tapped: now or, on a hidden page, when it was hidden. */
  const latestTapTime = () => (page.hidden ? hiddenAt : Date.now())

  /** Sends the request, unless it turns out to be a retry of one that is pending or has succeeded. */
  async function begin(body: Body, tappedAt: number, parentId?: number) {
    if (isPurchase) {
      const success = await earlier.resolveEarlier(tappedAt, body)
      if (success) return { entry: success.sent, outcome: Promise.resolve(success.answer) }
      await earlier.waitForMessages(tappedAt)
      // Meanwhile the parent may have left, and have begun anew on another page.
      if (!page.alive || getCachedUserId() !== parentId) throw new Error('the parent has left')
    }
    const same = isPurchase ? undefined : pendingErrands(errand.url).find((pending) => isSameRequest(errand, pending, body))
    const entry = same ?? persistErrand({ ...entryFieldsOf(errand, body), name, parentId })
    setSendingPage(entry, page)
    if (isPurchase) earlier.setLatest(entry)
    const wasBeingSent = isBeingSent(entry)
    // Must be sent before the lock is released. Otherwise another window would send it without the pay password, and have it refused.
    const outcome = findOutcome(entry, () => errand(body, entry.key, { unansweredText: unansweredTextOf(name) }))
    return { entry, wasBeingSent, outcome }
  }

  /** `tappedAt` is when the parent began to confirm, if that takes several taps. */
  async function send(body: Body, tappedAt = latestTapTime()) {
    await useUserStore().ensureUserInfo('网络错误，换个网络试试')
    const parentId = getCachedUserId()
    const { entry, wasBeingSent, outcome } = await withLock(errand.url, () => begin(body, tappedAt, parentId))
    try {
      const answer = await outcome
      if (await closeWhenVisible(entry, page)) {
        earlier.setLatest(undefined)
        return answer as Answer
      }
    } catch (failure) {
      if (isRefusal(failure) && !isOwn(entry)) throw new Error('somebody else has signed in')
      if (isRefusal(failure) && canNotify(entry)) recordRefusal(entry)
      // It was being sent in the background, which shows no toast.
      if (wasBeingSent && isOutcomeUnknown(failure)) toast(unansweredTextOf(name))
      // The purchase has not taken effect. Without its pay password it can't be sent again.
      if (isPurchase && isBlockedByExpiredLogin(failure)) {
        removeEntry(entry)
        earlier.setLatest(undefined)
      }
      // The login has expired, and the outcome is unknown: an earlier try of a purchase may have arrived. Anything else is sent
      // again after the next sign-in.
      else if (!isRefusal(failure) && !isOutcomeUnknown(failure)) throw new Error('the outcome is unknown')
      throw failure
    }
    throw new Error('the parent has left')
  }

  const { resolveEarlier, waitForMessages, assertNoSuccessSince } = earlier
  return { send, resolveEarlier: (tappedAt = latestTapTime()) => resolveEarlier(tappedAt), waitForMessages, assertNoSuccessSince }
}
