import type { Errand } from '@/api/errand'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { hideToast, toast } from '@/phone/screen'
import { deliver } from './delivery'
import {
  describe,
  isOpen,
  isOwn,
  isPurchase,
  isTold,
  isTooOld,
  openErrands,
  refuse,
  toldPurchases,
  unreadErrands,
  type ErrandEntry,
} from './journal'
import { hears, shownAt, showNews, tellRefusal, tellSuccess } from './news'
import { onBack } from './onSettled'
import { UNPAID } from './orderPayment'
import { answersFor, settleErrands, tellEarlier } from './outcomes'

/** What an earlier purchase that counts after all means for the form that is shown now. */
export interface Form<Body> {
  /** It has been told. With `isThis` it is the very one that the form shows, and the form has done its work. */
  show: (isThis: boolean, sent: Body) => unknown
  /** Whether all that the parent sees in the form is still as it was sent from here. */
  stands: (sent: Body) => boolean
}

export const isSame = <Body extends object>(errand: Errand<Body, unknown>, sent: ErrandEntry, body: Body) =>
  JSON.stringify(sent.request) === JSON.stringify(describe(errand, body).request)

/** Finds out and tells what became of purchases that were sent by `errand` before, so that nobody pays again by mistake. */
export function useEarlierPurchases<Body extends object, Answer>(errand: Errand<Body, Answer>, name: string, form?: Form<Body>) {
  const page = usePage()
  /** The last purchase from here, until the parent hears of it here. */
  let latest: ErrandEntry | undefined
  const toldElsewhere = () => (latest && isTold(latest) ? [latest] : [])

  const bodyOf = ({ request }: ErrandEntry) => (request.data ?? request.query) as Body
  /** It was sent from here, and the form still shows it. */
  const isShown = (sent: ErrandEntry) => page.onTop.value && answersFor(page, sent) && !!form?.stands(bodyOf(sent))

  function tell(sent: ErrandEntry, isThis = isShown(sent)) {
    tellEarlier(sent, isThis)
    latest = undefined
    if (page.alive) form?.show(isThis, bodyOf(sent))
  }

  onBack(() => {
    toldElsewhere().forEach((sent) => tell(sent))
    return settleErrands(errand.url, (sent) => tell(sent))
  })

  /** What became of one: its answer, or nothing when it has not counted. Fails while nobody knows. */
  async function look(sent: ErrandEntry, isRetry: boolean) {
    try {
      return { sent, answer: (await deliver(sent)) as Answer }
    } catch (failure) {
      if (isRefusal(failure)) {
        // Whoever tries the same again need not hear of the first try, unless it may have counted after all.
        if (isRetry && !isTooOld(sent)) return refuse(sent)
        if (!isOwn(sent) || !isOpen(sent)) return
        tellRefusal(sent)
        // It would seem to be about the next one.
        return sent.orderId === undefined ? stopFor(sent) : undefined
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
  async function clear(tappedAt: number, body?: Body) {
    const seen = new Set<string>()
    const next = () => [...openErrands(errand.url), ...toldElsewhere()].find((sent) => isPurchase(sent) && !seen.has(sent.key))
    // That there is no outcome yet may be about to be wrong.
    if (next()) hideToast()
    // One that was sent while this one waited counts as an earlier one, too.
    for (let sent = next(); sent; sent = next()) {
      seen.add(sent.key)
      const isRetry = answersFor(page, sent) && !!body && isSame(errand, sent, body)
      const isNews = isOpen(sent)
      const counted = await look(sent, isRetry)
      if (!counted) continue
      if (isRetry) return counted
      if (!hears(sent)) throw new Error('left')
      // With a `body` the parent has confirmed something else since.
      tell(sent, !body && isShown(sent))
      if (isNews) stopForSuccess(sent)
    }
    checkNews(tappedAt)
  }

  /** Before the next one leaves: whatever is unread must not appear over it, nor be taken for news of it. */
  async function allRead(tappedAt: number) {
    const unread = unreadErrands().filter((sent) => isPurchase(sent) && sent.request.url === errand.url)
    await showNews()
    if (unreadErrands().length) throw new Error('left')
    const news = unread.find((sent) => shownAt(sent)! > tappedAt && !stoppedFor.has(sent.key))
    if (news) stopFor(news)
    checkNews(tappedAt)
  }

  /** Those of which the parent had to hear before they went on here. */
  const stoppedFor = new Set<string>()

  function stopFor({ key }: ErrandEntry): never {
    stoppedFor.add(key)
    throw new Error('there is news of an earlier one')
  }

  /** Whoever has read of it, here or in another window, reads it again: nothing is stopped without a word. */
  function stopForSuccess(sent: ErrandEntry): never {
    if (unreadErrands().some(({ key }) => key === sent.key)) void showNews()
    else tellSuccess(sent)
    stopFor(sent)
  }

  /** Fails if the parent was told of one only since the tap, be it in another window or page. */
  function checkNews(tappedAt: number) {
    const news = toldPurchases(errand.url).find((sent) => sent.told! > tappedAt && !stoppedFor.has(sent.key))
    if (news) stopForSuccess(news)
  }

  return { clear, allRead, checkNews, follow: (sent: ErrandEntry) => void (latest = sent), forget: () => void (latest = undefined) }
}
