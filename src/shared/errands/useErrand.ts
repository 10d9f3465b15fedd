import type { Errand } from '@/api/errand'
import { getCachedUserId } from '@/api/student'
import { isRefusal, isTurnedAway, isUnanswered } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { hideToast, toast } from '@/phone/screen'
import { alone } from './alone'
import { deliver, hears, isUnderWay } from './delivery'
import { isOpen, isOwn, isPurchase, isTold, openErrands, refuse, strike, toldSince, type Errand as Sent } from './journal'
import { onBack } from './onSettled'
import { UNPAID } from './orderPayment'
import { openText, tellRefusal, tellSuccess } from './news'
import { conclude, describe, isOwner, openInWriting, own, settleErrands, tellEarlier } from './outbox'

export interface Form<Body> {
  /** An earlier one has counted after all, and has been told. With `isThis` it is the very one that the form shows, and the form has done its work. */
  show: (isThis: boolean, sent: Body) => unknown
  /** Whether all that the parent sees in the form is still as it was sent from here. */
  stands: (sent: Body) => boolean
}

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
  /** The last purchase from here, until the parent hears of it here. */
  let latest: Sent | undefined
  const toldElsewhere = () => (latest && isTold(latest) ? [latest] : [])

  let hiddenAt = 0
  page.onHide(() => void (hiddenAt = Date.now()))
  /** What a page still does while it is hidden, somebody has asked for before. */
  const tapTime = () => (page.hidden ? hiddenAt : Date.now())

  const isSame = ({ request }: Sent, body: Body) => JSON.stringify(request) === JSON.stringify(describe(errand.requestOf(body)).request)

  /** Not `asThis` when the parent has confirmed something else since. */
  function tell(sent: Sent, asThis = true) {
    const body = (sent.request.data ?? sent.request.query) as Body
    const isThis = asThis && page.onTop.value && isOwner(page, sent) && !!form?.stands(body)
    tellEarlier(sent, isThis)
    latest = undefined
    if (page.alive) form?.show(isThis, body)
  }

  onBack(() => {
    toldElsewhere().forEach((sent) => tell(sent))
    return settleErrands(errand.url, (sent) => tell(sent))
  })

  /** What became of an earlier one: its answer, or nothing when it has not counted. Fails while nobody knows. */
  async function look(sent: Sent, isThis: boolean) {
    try {
      return { sent, answer: (await deliver(sent)) as Answer }
    } catch (failure) {
      if (isRefusal(failure)) {
        // Whoever tries the same again need not hear of the first try.
        if (!isThis && hears(sent) && isOpen(sent)) tellRefusal(sent)
        return refuse(sent)
      }
      if (failure === UNPAID) return
      if (isOwn(sent)) toast(`${name}还没有结果，请稍后再试`)
      throw failure
    }
  }

  /**
   * Resolves once nothing can take the parent's money any more but what they do next, and they have heard of all that has;
   * with an earlier one that has counted if that was `body`, sent from here.
   */
  async function clear(body?: Body, tappedAt = tapTime()) {
    const seen = new Set<string>()
    const next = () => [...openErrands(errand.url), ...toldElsewhere()].find((sent) => isPurchase(sent) && !seen.has(sent.key))
    // That there is no outcome yet may be about to be wrong.
    if (next()) hideToast()
    // One that was sent while this one waited counts as an earlier one, too.
    for (let sent = next(); sent; sent = next()) {
      seen.add(sent.key)
      const isThis = isOwner(page, sent) && !!body && isSame(sent, body)
      const isNews = isOpen(sent)
      const counted = await look(sent, isThis)
      if (!counted) continue
      if (isThis) return counted
      if (!hears(sent)) throw new Error('left')
      tell(sent, !body)
      if (isNews) stopFor(sent)
    }
    checkNews(tappedAt)
  }

  /** Fails if the parent has heard of an earlier one only since the tap, be it from another window or page. */
  function checkNews(tappedAt: number) {
    const told = toldSince(errand.url, tappedAt)
    if (told) stopFor(told)
  }

  function stopFor(earlier: Sent): never {
    tellSuccess(earlier)
    throw new Error('an earlier one has counted')
  }

  /** Sends it, unless it turns out to have been sent before. */
  async function begin(body: Body, tappedAt: number, parent?: number) {
    const described = describe(errand.requestOf(body))
    if (described.asks) {
      const counted = await clear(body, tappedAt)
      if (counted) return { sent: counted.sent, outcome: Promise.resolve(counted.answer) }
      // Whoever has left while earlier ones were looked for may have begun anew elsewhere.
      if (!page.alive || getCachedUserId() !== parent) throw new Error('left')
    }
    const same = described.asks ? undefined : openErrands(errand.url).find((sent) => isSame(sent, body))
    const sent = same ?? openInWriting({ ...described, name, parent })
    own(sent, page)
    if (sent.asks) latest = sent
    const isJoined = isUnderWay(sent)
    // At once: another window that asked about it first, without its password, would have it refused.
    const outcome = deliver(sent, () => errand(body, sent.key, { unanswered: openText(name) }))
    return { sent, isJoined, outcome }
  }

  /** `tappedAt` tells when the parent began to confirm it, if that takes several taps. */
  async function send(body: Body, tappedAt = tapTime()) {
    const parent = getCachedUserId()
    const { sent, isJoined, outcome } = await alone(errand.url, () => begin(body, tappedAt, parent))
    try {
      const answer = await outcome
      if (await conclude(sent, page)) {
        latest = undefined
        return answer as Answer
      }
    } catch (failure) {
      // Whoever uses the phone by now has not sent it.
      if (isRefusal(failure) && !isOwn(sent)) throw new Error('left')
      if (isRefusal(failure) && hears(sent)) refuse(sent)
      // It was being asked about in the background, without a word.
      if (isJoined && isUnanswered(failure)) toast(openText(name))
      // Nothing has moved, and without its password nothing can.
      if (sent.asks && isTurnedAway(failure)) latest = void strike(sent)
      // An expired login that an earlier try has not met says nothing about that one.
      else if (!isRefusal(failure) && !isUnanswered(failure)) throw new Error('nothing known')
      throw failure
    }
    throw new Error('left')
  }

  return { send, clear, checkNews }
}
