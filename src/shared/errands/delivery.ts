import { learnKeySupport, sendErrand } from '@/api/errand'
import { IN_BACKGROUND } from '@/http/http'
import { idempotency } from '@/http/idempotency'
import { isOutcomeUnknown, isRefusal, isServerError, refusalOf } from '@/http/messages'
import { pause } from '@/shared/time/pause'
import { waitAtMost } from '@/shared/time/waitAtMost'
import {
  ageOf,
  canSendAgain,
  findPreviousWork,
  findProgressEntry,
  findStored,
  isDayOld,
  isFromCurrentParent,
  isKeyExpired,
  isPending,
  isPurchase,
  isWork,
  pendingWork,
  removeEntry,
  replyTo,
  updateEntry,
  type ErrandEntry,
} from './journal'
import { withLock } from './lock'
import { canNotify, notifyRefusal, UNCONFIRMED } from './news'
import { findPayment } from './orderPayment'

/* Sends the entries of the journal to the server. */

/* Progress of unfinished work. It is sent without an idempotency key: the last write wins. */

/**
 * By work id, the latest save of progress that is being sent. Its promise resolves with whether the save has arrived. Saves of the same
 * work are sent one after the other, so that the newest arrives last.
 */
const saves = new Map<string, Promise<boolean>>()

/** How long other requests wait for a save. Without a connection, the save itself takes a minute to fail. */
const MAX_SAVE_WAIT = 3000

/** Waits for the save that is being sent, if any, but at most for `MAX_SAVE_WAIT`. */
export const waitForSave = (workId: string) => waitAtMost(MAX_SAVE_WAIT, saves.get(workId))

/**
 * Returns a promise for each save that is being sent (with `url`, only for the saves that are sent there). Each promise resolves with
 * whether its save has arrived within `MAX_SAVE_WAIT`.
 */
export const savesBeingSent = (url = '') =>
  [...saves]
    .filter(([workId]) => workId.startsWith(url && `${url} `) && findProgressEntry(workId))
    .map(([workId, save]) => Promise.race([save, waitForSave(workId).then(() => false)]))

async function saveProgress(workId: string) {
  const [url = ''] = workId.split(' ')
  const entry = findProgressEntry(workId)
  if (!entry) return true
  // Without a url, the progress stays on the phone until the work is finished.
  if (!url.startsWith('/')) return false
  // When finished work arrives, the server deletes the stored progress of that work. If the child has begun the same work again, the
  // new progress must arrive later, or it would be deleted, too.
  if (pendingWork(workId).length) return false
  try {
    await sendErrand({ url, data: entry.state }, undefined, IN_BACKGROUND)
    removeEntry(entry)
    return true
  } catch {
    // The entry stays and is sent again, also after a refusal: the server may only have been busy.
    return false
  }
}

/**
 * Sends the stored progress of a piece of work. Resolves with whether the server has it. If a previous save of the same work is still
 * being sent, waits for it. Otherwise, sends the request without any delay, as the page or the app may be closing.
 */
export function sendProgress(workId: string) {
  const previous = saves.get(workId)
  const save = previous ? previous.then(() => saveProgress(workId)) : saveProgress(workId)
  saves.set(workId, save)
  void save.then(() => saves.get(workId) === save && saves.delete(workId))
  return save
}

/* Errands. */

/**
 * By idempotency key, a promise of the server's answer to each errand. If the server neither accepts nor refuses the errand, the promise is
 * removed, so that the errand can be sent again.
 */
const outcomes = new Map<string, Promise<unknown>>()
/** By idempotency key, the promises among them that are not settled yet. */
const pendingOutcomes = new Map<string, Promise<unknown>>()
export const isBeingSent = ({ key }: ErrandEntry) => pendingOutcomes.has(key)

/** Thrown if finished work must wait for earlier work with the same work id. Work that is still newer then waits, too. */
const EARLIER_PENDING = new Error('earlier work is pending')

/**
 * Called when `earlier` work with the same work id has failed. Throws `EARLIER_PENDING` if the newer work must still wait:
 *
 * - If the server has refused the earlier work, this function tells the parent. While they can't be told, for example because they
 *   look at another app, the newer work waits.
 * - If there was no answer, the newer work waits until the earlier work is a day old. It does not wait after an error of the server, which
 *   may occur each time that the earlier work is sent. Nor does it wait if the server ignores idempotency keys: the tries are rare then, and
 *   the newer work would be late.
 */
function handleEarlierFailure(earlier: ErrandEntry, failure: unknown) {
  const wasRefused = isRefusal(failure)
  const mustWait = wasRefused ? !canNotify(earlier) : idempotency.isSupported !== false && !isServerError(failure) && !isDayOld(earlier)
  if (mustWait || failure === EARLIER_PENDING) throw EARLIER_PENDING
  if (wasRefused && isPending(earlier)) notifyRefusal(earlier, failure)
}

/** Sends an errand. Finished work is sent after earlier requests with the same work id. */
async function sendAfterEarlierWork(entry: ErrandEntry, send: () => Promise<unknown>) {
  const { key, workId } = entry
  if (workId !== undefined) {
    // If older progress arrived after the finished work, the server would believe that the child has begun the work again.
    await waitForSave(workId)
    // Wait only for the previous work: it is itself sent after the work before it.
    const previous = findPreviousWork(entry)
    if (previous) await findOutcome(previous).catch((failure) => handleEarlierFailure(previous, failure))
  }
  return withLock(key, () => sendAsOwner(entry, send))
}

/**
 * Sends an errand, or looks up its order. Throws if the errand's parent is no longer signed in. Also throws if the idempotency key has
 * expired, as the server might execute the errand a second time. Looking up an order is safe at any time.
 */
async function sendAsOwner(entry: ErrandEntry, send: () => Promise<unknown>) {
  if (entry.orderId === undefined) await learnKeySupport()
  // Checked last: another parent may have signed in meanwhile.
  if (!isFromCurrentParent(entry)) throw { errMsg: 'request:fail signed out' }
  if (entry.orderId !== undefined) return send()
  if (isKeyExpired(entry)) throw UNCONFIRMED
  return sendUnlessAnswered(entry, send)
}

/**
 * Sends an errand, unless any window has received the reply. With keys, it is sent all the same: the server then only repeats its answer,
 * which the journal may lack.
 */
async function sendUnlessAnswered(entry: ErrandEntry, send: () => Promise<unknown>) {
  const reply = idempotency.isSupported ? undefined : replyTo(entry)
  if (reply?.isRefusal) throw refusalOf({})
  return reply ? reply.answer : send()
}

/** The pause between the first two tries. Each further pause is four times as long. */
const FIRST_PAUSE = 60_000

/** Whether the pause after the last try is not over yet. */
function isInPause({ triedAt, tryCount = 1 }: Partial<ErrandEntry>) {
  if (!triedAt) return false
  const elapsed = Date.now() - triedAt
  // If the phone's clock was set back since, the time is negative.
  return elapsed >= 0 && elapsed < FIRST_PAUSE * 4 ** (tryCount - 1)
}

/**
 * Whether finished work must wait before it is sent again automatically. If the server ignores idempotency keys, it may have counted the
 * work at each try. So the tries become rare. Of several works with the same work id, only the latest has tries of its own: the earlier ones
 * are sent just before it.
 */
export async function mustPause(entry: ErrandEntry) {
  if (!isWork(entry)) return false
  await learnKeySupport()
  // If the work is being sent, it is not sent again: the caller gets the same answer.
  if (idempotency.isSupported !== false || outcomes.has(entry.key)) return false
  const stored = findStored(entry)
  // If there is a reply, or the work is too old, it is not sent: the parent only has to be told.
  if (!stored || stored.reply || isKeyExpired(entry)) return false
  if (entry.workId !== undefined && pendingWork(entry.workId).at(-1)?.key !== entry.key) return true
  return isInPause(stored)
}

/** Counts a try for `mustPause`, and sends the errand. The try is counted first, as the app may be closed while it waits for the answer. */
async function trySending(entry: ErrandEntry, send: () => Promise<unknown>) {
  // Without a connection, the request can't arrive.
  if (!isWork(entry) || idempotency.isSupported || !navigator.onLine) return send()
  const stored: Partial<ErrandEntry> = findStored(entry) ?? {}
  const { triedAt, tryCount = 0 } = stored
  // A try during the pause, such as after a tap, only starts the same pause again. Otherwise, a few taps would lead to a pause of months.
  updateEntry(entry, { triedAt: Date.now(), tryCount: isInPause(stored) ? tryCount : tryCount + 1 })
  try {
    return await send()
  } catch (failure) {
    // This try doesn't count: the server has refused the work, or the login had expired.
    if (!isOutcomeUnknown(failure)) updateEntry(entry, { triedAt, tryCount })
    throw failure
  }
}

/** Thrown if an errand was not sent now, and must be sent later. */
const NOT_SENT = { errMsg: 'request:fail not sent' }

/** A window that has sent an errand records the outcome within this time. */
const OUTCOME_DELAY = 500

/** Sends the stored request again or, for an order that is paid outside the app, looks up its payment. */
async function sendStored(entry: ErrandEntry) {
  const { request, key, orderId } = entry
  if (orderId !== undefined) return findPayment(request, orderId, ageOf(entry))
  if (idempotency.isSupported === undefined) throw NOT_SENT
  if (!idempotency.isSupported) {
    // Another window may have received the reply just now.
    await pause(OUTCOME_DELAY)
    if (!isPending(entry) && !replyTo(entry)) throw NOT_SENT
  }
  return sendUnlessAnswered(entry, async () => {
    if (!canSendAgain(entry)) throw UNCONFIRMED
    return trySending(entry, () => sendErrand(request, key, IN_BACKGROUND))
  })
}

function handleFailure(entry: ErrandEntry, failure: unknown) {
  // The errand can be sent again.
  if (!isRefusal(failure)) outcomes.delete(entry.key)
  else if (failure !== UNCONFIRMED) updateEntry(entry, { reply: { isRefusal: true } })
}

/**
 * Finds out the outcome of an errand: sends it at once or, for an order that is paid outside the app, looks up its payment. An errand
 * that is being sent, or that the server has already accepted or refused, is not sent again. Resolves with the server's answer.
 * Rejects with the server's refusal (`isRefusal`), or with another failure if the outcome is unknown.
 *
 * `firstSend` is for the first try, which may need the pay password: that is not stored. For an order, it takes the money, and does not wait
 * for a look-up that is still running. By default, the stored request is sent.
 */
export function findOutcome(entry: ErrandEntry, firstSend?: () => Promise<unknown>) {
  const { key, orderId } = entry
  const knownOutcome = outcomes.get(key)
  if (knownOutcome && !(firstSend && orderId !== undefined)) return knownOutcome
  const send = firstSend ? () => trySending(entry, firstSend) : () => sendStored(entry)
  // Orders take no lock: the parent may need minutes to pay in WeChat, and other windows would have to wait.
  const sending = orderId === undefined ? sendAfterEarlierWork(entry, send) : sendAsOwner(entry, send)
  const outcome = sending.finally(() => pendingOutcomes.get(key) === outcome && pendingOutcomes.delete(key))
  pendingOutcomes.set(key, outcome)
  outcomes.set(key, outcome)
  outcome.then(
    (answer) => orderId === undefined && updateEntry(entry, { reply: { isRefusal: false, ...(!isPurchase(entry) && { answer }) } }),
    (failure) => outcomes.get(key) === outcome && handleFailure(entry, failure),
  )
  return outcome
}
