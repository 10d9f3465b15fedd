import type { Errand } from '@/api/errand'
import { getCachedUserId } from '@/api/student'
import { isRefusal, isTurnedAway, isUnanswered } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { alone } from './alone'
import { deliver, isUnderWay } from './delivery'
import { isSame, useEarlierPurchases, type Form } from './earlierPurchases'
import { describe, isOwn, openErrands, refuse, strike } from './journal'
import { hears, openText } from './news'
import { answerFor, conclude, openInWriting } from './outcomes'

/**
 * Sends what must count exactly once: `const gift = useErrand(createPointsTransfer, '余额赠送')`,
 * `await gift.send({ points, payPassword })`. Whatever becomes of the reply, the page and the app, its outcome is found
 * out and told.
 *
 * `send` rejects when the server has refused or nothing is known yet; both have been told. No purchase is sent while an
 * earlier one of its kind is open. Should that one have counted, it was this when the parent only tried again on the
 * same page; else it is told and nothing is sent.
 */
export function useErrand<Body extends object, Answer>(errand: Errand<Body, Answer>, name: string, form?: Form<Body>) {
  const page = usePage()
  const earlier = useEarlierPurchases(errand, name, form)

  let hiddenAt = 0
  page.onHide(() => void (hiddenAt = Date.now()))
  /** What a page still does while it is hidden, somebody has asked for before. */
  const tapTime = () => (page.hidden ? hiddenAt : Date.now())

  /** Sends it, unless it turns out to have been sent before. */
  async function begin(body: Body, tappedAt: number, parent?: number) {
    const described = describe(errand, body)
    if (errand.isPurchase) {
      const counted = await earlier.clear(tappedAt, body)
      if (counted) return { sent: counted.sent, outcome: Promise.resolve(counted.answer) }
      await earlier.allRead(tappedAt)
      // Whoever has left while earlier ones were looked for may have begun anew elsewhere.
      if (!page.alive || getCachedUserId() !== parent) throw new Error('left')
    }
    const same = errand.isPurchase ? undefined : openErrands(errand.url).find((sent) => isSame(errand, sent, body))
    const sent = same ?? openInWriting({ ...described, name, parent })
    answerFor(sent, page)
    if (errand.isPurchase) earlier.follow(sent)
    const isJoined = isUnderWay(sent)
    // At once: another window that asked about it first, without its password, would have it refused.
    const outcome = deliver(sent, () => errand(body, sent.key, { unanswered: openText(name) }))
    return { sent, isJoined, outcome }
  }

  /** `tappedAt` tells when the parent began to confirm it, if that takes several taps. */
  async function send(body: Body, tappedAt = tapTime()) {
    await useUserStore().ensureUserInfo('网络错误，换个网络试试')
    const parent = getCachedUserId()
    const { sent, isJoined, outcome } = await alone(errand.url, () => begin(body, tappedAt, parent))
    try {
      const answer = await outcome
      if (await conclude(sent, page)) {
        earlier.forget()
        return answer as Answer
      }
    } catch (failure) {
      // Whoever uses the phone by now has not sent it.
      if (isRefusal(failure) && !isOwn(sent)) throw new Error('left')
      if (isRefusal(failure) && hears(sent)) refuse(sent)
      // It was being asked about in the background, without a word.
      if (isJoined && isUnanswered(failure)) toast(openText(name))
      // Nothing has moved, and without its password nothing can.
      if (errand.isPurchase && isTurnedAway(failure)) {
        strike(sent)
        earlier.forget()
      }
      // An expired login that an earlier try has not met says nothing about that one.
      else if (!isRefusal(failure) && !isUnanswered(failure)) throw new Error('nothing known')
      throw failure
    }
    throw new Error('left')
  }

  const { allRead, checkNews } = earlier
  return { send, clear: (since = tapTime()) => earlier.clear(since), allRead, checkNews }
}
