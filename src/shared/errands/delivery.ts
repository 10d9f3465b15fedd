import { sendErrand } from '@/api/errand'
import { IN_BACKGROUND } from '@/http/http'
import { isRefusal, refusalOf } from '@/http/messages'
import { waitAtMost } from '@/shared/time/waitAtMost'
import { alone } from './alone'
import { ageOf, halfDoneAt, handedIn, isDayOld, isOpen, isOwn, isTooOld, strike, type ErrandEntry } from './journal'
import { hears, tellRefusal } from './news'
import { paymentOf } from './orderPayment'

/* How the entries of the journal go to the server. */

/* Half-done work goes without a key: the latest counts. */

/** By matter. Each waits for the one before, so that nothing older arrives after it. */
const saving = new Map<string, Promise<boolean>>()

/** How long anything else waits for it, in milliseconds: on a dead connection it would be a minute. */
const PATIENCE = 3000

/** Waits for what is on its way from there, but not for long: whatever the page saves later follows a late one. */
export const arrived = (matter: string) => waitAtMost(PATIENCE, saving.get(matter))

/** Half-done work that is on its way now, with `url` only to there: each gives whether it has arrived. */
export const savesUnderWay = (url = '') =>
  [...saving]
    .filter(([matter]) => matter.startsWith(url && `${url} `) && halfDoneAt(matter))
    .map(([matter, sending]) => Promise.race([sending, arrived(matter).then(() => false)]))

async function deliverState(matter: string) {
  const [url = ''] = matter.split(' ')
  const entry = halfDoneAt(matter)
  // What was finished before must have counted.
  if (!entry) return true
  if (!url.startsWith('/') || handedIn(matter).length) return false
  try {
    await sendErrand({ url, data: entry.state }, undefined, IN_BACKGROUND)
    strike(entry)
    return true
  } catch {
    // It goes again, also when it was refused: the server may have been busy.
    return false
  }
}

/** Sends what is kept there, at once if nothing else is on its way: the page, or the app, may be closing. Gives whether it has arrived. */
export function save(matter: string) {
  const before = saving.get(matter)
  const sending = before ? before.then(() => deliverState(matter)) : deliverState(matter)
  saving.set(matter, sending)
  void sending.then(() => saving.get(matter) === sending && saving.delete(matter))
  return sending
}

/* Errands. */

/** By key: what is on its way, and the server's yes or no. */
const outcomes = new Map<string, Promise<unknown>>()
const underWay = new Set<string>()
export const isUnderWay = ({ key }: ErrandEntry) => underWay.has(key)

/** Refused work makes way for the newer one once somebody hears of it; so does what the server has not taken in for a day. */
function makeWay(entry: ErrandEntry, failure: unknown) {
  const isRefused = isRefusal(failure)
  if (isRefused ? !hears(entry) : !isDayOld(entry)) throw new Error('an earlier one is open')
  if (isRefused && isOpen(entry)) tellRefusal(entry)
}

/** Sends it after all that came before it in its matter. */
async function inTurn(entry: ErrandEntry, send: () => Promise<unknown>) {
  const { key, matter } = entry
  if (matter !== undefined) {
    // A half-done state that arrived after it would begin the work again.
    await arrived(matter)
    for (const earlier of handedIn(matter)) {
      if (earlier.key === key) break
      await deliver(earlier).catch((failure) => makeWay(earlier, failure))
    }
  }
  return alone(key, () => asSender(entry, send))
}

/** Only in the name of the parent who has written it, and only while the server knows its key: else it would act again. */
async function asSender(entry: ErrandEntry, send: () => Promise<unknown>) {
  if (!isOwn(entry)) throw { errMsg: 'request:fail signed out' }
  // An order is asked for by its number.
  if (entry.orderId === undefined && isTooOld(entry)) throw refusalOf({ message: '已过期' })
  return send()
}

/** While the parent is in WeChat, other windows needn't wait for them. */
const attempt = (entry: ErrandEntry, send: () => Promise<unknown>) =>
  entry.orderId === undefined ? inTurn(entry, send) : asSender(entry, send)

const askAgain = (entry: ErrandEntry) => {
  const { request, key, orderId } = entry
  return orderId === undefined ? sendErrand(request, key, IN_BACKGROUND) : paymentOf(orderId, ageOf(entry))
}

/**
 * What becomes of it: the server's answer, its refusal, or any other failure, after which nobody knows. Without `send` it
 * goes again as it is kept. What is on its way, or answered, is not sent again.
 */
export function deliver(entry: ErrandEntry, send = (): Promise<unknown> => askAgain(entry)) {
  const { key } = entry
  const known = outcomes.get(key)
  if (known) return known
  underWay.add(key)
  const outcome = attempt(entry, send).finally(() => underWay.delete(key))
  outcomes.set(key, outcome)
  outcome.catch((failure) => isRefusal(failure) || outcomes.delete(key))
  return outcome
}
