import type { Errand } from '@/api/errand'
import { isRefusal, isTurnedAway } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { hideToast, toast } from '@/phone/screen'
import { onBack } from './onSettled'
import { UNPAID } from './orderPayment'
import {
  describe,
  follow,
  forget,
  isFollowed,
  isOwner,
  isPurchase,
  open,
  openErrands,
  openText,
  outcomeOf,
  settleEach,
  tellEarlier,
  type OpenErrand,
} from './outbox'

const isSame = (one: OpenErrand['request'], other: OpenErrand['request']) => JSON.stringify(one) === JSON.stringify(other)

export interface Late<Body> {
  /** An earlier one has counted after all, and has been told. With `isThis` it is the very one that the form shows, and the form has done its work. */
  show: (isThis: boolean, sent: Body) => unknown
  /** Whether the form still shows what this page has sent. Without it, it does. */
  stands?: (sent: Body) => boolean
}

/**
 * Sends what must count exactly once: `const gift = useErrand(createPointsTransfer, '余额赠送')`,
 * `await gift.send({ points, payPassword })`. A lost reply is asked for again, with the same key, until the
 * outcome is known; when the page has gone by then, the parent is told that "余额赠送" has succeeded.
 *
 * `send` rejects when the server has refused or nothing is known yet; both have been told. Nothing that asks for the
 * pay password is sent while an earlier one of its kind is open. Should that one have counted, it was this when the
 * parent only tried again on the same page; else it is told and nothing is sent. With `late` it is also found out
 * when the page shows again, or the network is back.
 */
export function useErrand<Body extends object, Answer>(errand: Errand<Body, Answer>, name: string, late?: Late<Body>) {
  const page = usePage()
  const sentBy = ({ request }: OpenErrand) => (request.data ?? request.query) as Body
  const sender = { page, shows: (sent: OpenErrand) => late?.stands?.(sentBy(sent)) ?? true }
  const show = (sent: OpenErrand, isThis = false) => page.alive && late?.show(isThis, sentBy(sent))
  if (late) onBack(async () => (await settleEach(errand.url, sender)).forEach(({ errand: sent, isThis }) => show(sent, isThis)))

  /** Kept by this page, too: should another window have found out that it has counted, the same key brings the same answer. */
  let latest: OpenErrand | undefined

  /** Whatever may have counted without this window knowing. */
  function unsettled() {
    const stored = openErrands(errand.url)
    return latest && isOwner(page, latest) && !stored.some(({ key }) => key === latest!.key) ? [...stored, latest] : stored
  }

  /** What became of an earlier one: its answer, or nothing when it has not counted. */
  async function look(earlier: OpenErrand) {
    // That there is no outcome yet may be about to be wrong.
    hideToast()
    try {
      return { answer: (await outcomeOf(earlier)) as Answer }
    } catch (failure) {
      if (failure === UNPAID || isRefusal(failure)) return
      toast(`${earlier.name}还没有结果，请稍后再试`)
      throw failure
    }
  }

  /** Resolves once nothing can take the parent's money any more but what they do next; with the outcome of an earlier one if that was `body`, sent from here. */
  async function clear(body?: Body) {
    const wanted = body && describe(errand.requestOf(body)).request
    for (const earlier of unsettled().filter(isPurchase)) {
      const isRetry = wanted && isSame(earlier.request, wanted) && isOwner(page, earlier)
      const isTold = isFollowed(earlier)
      const outcome = await look(earlier)
      if (!outcome) continue
      if (isRetry) return outcome
      if (!isTold) {
        tellEarlier(earlier)
        show(earlier)
      }
      throw new Error('an earlier one has counted')
    }
  }

  async function send(body: Body) {
    const retried = await clear(body)
    if (retried) return retried.answer
    const described = describe(errand.requestOf(body))
    const same = unsettled().find((one) => !isPurchase(one) && isSame(one.request, described.request))
    const mine = (latest = same ?? open({ ...described, name }))
    try {
      const answer = await follow(mine, () => errand(body, mine.key, { unanswered: openText(name) }), page)
      if (!page.alive) tellEarlier(mine)
      return answer
    } catch (failure) {
      // Nothing has moved, and without its password nothing can.
      if (mine.asks && isTurnedAway(failure)) forget(mine)
      throw failure
    }
  }

  return { send, clear }
}
