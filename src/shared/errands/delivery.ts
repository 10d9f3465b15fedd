import { sendErrand } from '@/api/errand'
import { IN_BACKGROUND } from '@/http/http'
import { isRefusal, refusalOf } from '@/http/messages'
import { waitAtMost } from '@/shared/time/waitAtMost'
import { ageOf, findProgressEntry, isDayOld, isKeyExpired, isOwn, isPending, pendingWork, removeEntry, type ErrandEntry } from './journal'
import { withLock } from './lock'
import { canNotify, notifyRefusal } from './news'
import { findPayment } from './orderPayment'

/* Sends the entries of the journal to the server. */

/* Progress of unfinished work. It is sent without an idempotency key: the last write wins. */

/** By work id, the latest save that is being sent. Saves of the same work follow each other, so that the newest arrives last. */
const saves = new Map<string, Promise<boolean>>()

/** How long other requests wait for a save: without a connection, it takes a minute to fail. */
const MAX_SAVE_WAIT = 3000

/** Waits for the save that is being sent, if any, but at most for `MAX_SAVE_WAIT`. */
export const waitForSave = (workId: string) => waitAtMost(MAX_SAVE_WAIT, saves.get(workId))

/** Returns, for each save that is being sent (with `url`, only those to it), a promise of whether it arrives in time. */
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
  // When finished work arrives, the server deletes the progress of that work. Progress of the next round must arrive after it, or
  // it would be deleted, too.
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
 * Sends the stored progress of a piece of work. Resolves with whether the server has it. The request leaves at once, as the
 * page or the app may be closing, unless an earlier save is still being sent.
 */
export function sendProgress(workId: string) {
  const previous = saves.get(workId)
  const save = previous ? previous.then(() => saveProgress(workId)) : saveProgress(workId)
  saves.set(workId, save)
  void save.then(() => saves.get(workId) === save && saves.delete(workId))
  return save
}

/* Errands. */

/** By idempotency key, the outcome of each errand that is being sent, or that the server has accepted or refused. */
const outcomes = new Map<string, Promise<unknown>>()
const keysBeingSent = new Set<string>()
export const isBeingSent = ({ key }: ErrandEntry) => keysBeingSent.has(key)

/**
 * Decides whether newer work may be sent although `earlier` work has failed. Throws if it must wait.
 *
 * - The server has refused the earlier work: the newer work waits until the parent can be told. This function tells them.
 * - The outcome is unknown: the newer work waits until the earlier work is a day old.
 */
function handleEarlierFailure(earlier: ErrandEntry, failure: unknown) {
  const wasRefused = isRefusal(failure)
  if (wasRefused ? !canNotify(earlier) : !isDayOld(earlier)) throw new Error('earlier work is pending')
  if (wasRefused && isPending(earlier)) notifyRefusal(earlier)
}

/** Sends an errand. Finished work waits for earlier requests with the same work id. */
async function sendInOrder(entry: ErrandEntry, send: () => Promise<unknown>) {
  const { key, workId } = entry
  if (workId !== undefined) {
    // Progress that arrived after the finished work would count as that of a new round.
    await waitForSave(workId)
    for (const earlier of pendingWork(workId)) {
      if (earlier.key === key) break
      await findOutcome(earlier).catch((failure) => handleEarlierFailure(earlier, failure))
    }
  }
  return withLock(key, () => sendAsOwner(entry, send))
}

/** Sends an errand unless somebody else has signed in, or the server may have forgotten its key and would act again. */
async function sendAsOwner(entry: ErrandEntry, send: () => Promise<unknown>) {
  if (!isOwn(entry)) throw { errMsg: 'request:fail signed out' }
  if (entry.orderId === undefined && isKeyExpired(entry)) throw refusalOf({ message: '已过期' })
  return send()
}

/** Sends the stored request again or, for an order that is paid outside the app, looks up its payment. */
const repeat = (entry: ErrandEntry) => {
  const { request, key, orderId } = entry
  return orderId === undefined ? sendErrand(request, key, IN_BACKGROUND) : findPayment(orderId, ageOf(entry))
}

/**
 * Finds out the outcome of an errand: sends it or, for an order that is paid outside the app, looks up its payment. An errand
 * that is being sent, or that has its outcome, is not sent again. Resolves with the server's answer. Rejects with the server's
 * refusal (`isRefusal`), or with another failure if the outcome is unknown.
 *
 * `send` is for the first try, which may need the pay password. Without it, the stored request is sent.
 */
export function findOutcome(entry: ErrandEntry, send = (): Promise<unknown> => repeat(entry)) {
  const { key, orderId } = entry
  const known = outcomes.get(key)
  if (known) return known
  keysBeingSent.add(key)
  // An order takes no lock: the parent may stay in WeChat for minutes, and other windows would wait.
  const sending = orderId === undefined ? sendInOrder(entry, send) : sendAsOwner(entry, send)
  const outcome = sending.finally(() => keysBeingSent.delete(key))
  outcomes.set(key, outcome)
  outcome.catch((failure) => isRefusal(failure) || outcomes.delete(key))
  return outcome
}
