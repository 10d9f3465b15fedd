import type { Errand } from '@/api/errand'
import { isRefusal, isTurnedAway, isUnanswered } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { hideToast, toast } from '@/phone/screen'
import { alone } from './alone'
import { deliver, hasEndedElsewhere, hears } from './delivery'
import { isPurchase, open, openErrands, refuse, strike, type Errand as Sent } from './journal'
import { onBack } from './onSettled'
import { UNPAID } from './orderPayment'
import { conclude, describe, isOwner, openPurchase, openText, own, settleErrands, tellEarlier } from './outbox'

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
  /** From here. Should another window have told what became of it, this one can still ask: the same key brings the same answer. */
  let latest: Sent | undefined
  const endedElsewhere = () => (latest && isPurchase(latest) && hasEndedElsewhere(latest) ? [latest] : [])

  const isSame = ({ request }: Sent, body: Body) => JSON.stringify(request) === JSON.stringify(describe(errand.requestOf(body)).request)

  function tell(sent: Sent, isAwaited = false) {
    const body = (sent.request.data ?? sent.request.query) as Body
    const isThis = page.onTop.value && isOwner(page, sent) && !!form?.stands(body)
    tellEarlier(sent, isThis || !isPurchase(sent), isAwaited)
    if (page.alive) form?.show(isThis, body)
  }

  /** What became of an earlier one: its answer, or nothing when it has not counted. Fails while nobody knows. */
  async function look(sent: Sent) {
    try {
      return { answer: (await deliver(sent)) as Answer }
    } catch (failure) {
      if (isRefusal(failure)) refuse(sent)
      else if (failure !== UNPAID) throw failure
    }
  }

  onBack(async () => {
    for (const sent of endedElsewhere()) if (await look(sent).catch(() => undefined)) tell(sent)
    await settleErrands(errand.url, (sent) => tell(sent))
  })

  /** Resolves once nothing can take the parent's money any more but what they do next; with an earlier one that has counted if that was `body`, sent from here. */
  async function clear(body?: Body, openBefore: Sent[] = []) {
    const seen = new Set<string>()
    const unsettled = () => [...openBefore, ...openErrands(errand.url), ...endedElsewhere()]
    const next = () => unsettled().find((sent) => isPurchase(sent) && !seen.has(sent.key))
    // One that was sent while this one waited counts as an earlier one, too.
    for (let sent = next(); sent; sent = next()) {
      seen.add(sent.key)
      const isThis = isOwner(page, sent) && !!body && isSame(sent, body)
      // That there is no outcome yet may be about to be wrong.
      hideToast()
      const counted = await look(sent).catch((failure: unknown) => {
        toast(`${name}还没有结果，请稍后再试`)
        throw failure
      })
      if (!counted) continue
      if (isThis) return { sent, counted }
      if (hears(sent)) tell(sent, true)
      throw new Error('an earlier one has counted')
    }
  }

  /** Writes it down, unless it turns out to have been sent before. */
  async function begin(body: Body, openBefore: Sent[]): Promise<{ sent: Sent; counted?: { answer: Answer } }> {
    const described = describe(errand.requestOf(body))
    const earlier = described.asks ? await clear(body, openBefore) : undefined
    if (earlier) return earlier
    if (described.asks) return { sent: openPurchase({ ...described, name }) }
    return { sent: openErrands(errand.url).find((sent) => isSame(sent, body)) ?? open({ ...described, name }) }
  }

  async function send(body: Body) {
    // Who waits for their turn here may hear of an earlier one only after they have tapped.
    const openBefore = openErrands(errand.url)
    const { sent, counted } = await alone(errand.url, () => begin(body, openBefore))
    if (!page.alive && sent.asks && !counted) {
      // Whoever has left while earlier ones were looked for may have begun anew elsewhere.
      strike(sent)
      throw new Error('left')
    }
    own(sent, page)
    latest = sent
    try {
      const { answer } = counted ?? {
        answer: (await deliver(sent, () => errand(body, sent.key, { unanswered: openText(name) }))) as Answer,
      }
      if (await conclude(sent, page)) return answer
    } catch (failure) {
      if (isRefusal(failure) && hears(sent)) refuse(sent)
      // Nothing has moved, and without its password nothing can.
      if (sent.asks && isTurnedAway(failure)) latest = void strike(sent)
      // An expired login that an earlier try has not met says nothing about that one.
      else if (!isRefusal(failure) && !isUnanswered(failure)) throw new Error('nothing known')
      throw failure
    }
    throw new Error('left')
  }

  return { send, clear }
}
