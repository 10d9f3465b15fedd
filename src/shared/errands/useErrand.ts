import type { Errand } from '@/api/errand'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { hideToast, toast } from '@/phone/screen'
import { onSettled } from './onSettled'
import { describe, follow, isOwner, open, openErrands, openText, outcomeOf, settleErrands, tellSuccess, type OpenErrand } from './outbox'

const isSame = (one: OpenErrand['request'], other: OpenErrand['request']) => JSON.stringify(one) === JSON.stringify(other)

/**
 * Sends what must count exactly once: `const gift = useErrand(createPointsTransfer, '余额赠送')`,
 * `await gift.send({ points, payPassword })`. A lost reply is asked for again, with the same key, until the
 * outcome is known; when the page has gone by then, the parent is told that "余额赠送" has succeeded.
 *
 * `send` rejects when the server has refused or nothing is known yet; both have been told. Nothing that asks for the
 * pay password is sent while an earlier one of its kind is open. Should that one have counted, it was this when the
 * parent only tried again on the same page; else it is told, nothing is sent, and `showEarlier` brings the page up to
 * date. With `showEarlier` it is also found out when the page shows again, or the network is back.
 * `settle` is for a page that shows what has changed, before it loads.
 */
export function useErrand<Body extends object, Answer>(errand: Errand<Body, Answer>, name: string, showEarlier?: () => unknown) {
  const page = usePage()
  const settle = () => settleErrands(errand.url)
  if (showEarlier) onSettled(showEarlier, errand.url)

  /** What became of an earlier one: its answer, or nothing when it has not counted. */
  async function look(earlier: OpenErrand) {
    // That there is no outcome yet may be about to be wrong.
    hideToast()
    try {
      return { answer: (await outcomeOf(earlier)) as Answer }
    } catch (failure) {
      if (isRefusal(failure)) return
      toast(`${earlier.name}还没有结果，请稍后再试`)
      throw failure
    }
  }

  /** Resolves once nothing is open that asks for the pay password; with its outcome if that was `retried` here. */
  async function clear(retried?: OpenErrand['request']) {
    for (const earlier of openErrands().filter(({ request, asks }) => asks && request.url === errand.url)) {
      const isRetry = retried && isSame(earlier.request, retried) && isOwner(page, earlier)
      const outcome = await look(earlier)
      if (!outcome) continue
      if (isRetry) return outcome
      tellSuccess(`上一笔${earlier.name}已成功`)
      showEarlier?.()
      throw new Error('an earlier one has counted')
    }
  }

  async function send(body: Body) {
    const described = describe(errand.requestOf(body))
    const retried = await clear(described.request)
    if (retried) return retried.answer
    const same = openErrands().find(({ request, asks }) => !asks && isSame(request, described.request))
    const mine = same ?? open({ ...described, name })
    const answer = await follow(mine, () => errand(body, mine.key, { unanswered: openText(name) }), page)
    if (!page.alive) tellSuccess(`${name}成功`)
    return answer
  }

  return { send, settle, clear: () => clear() }
}
