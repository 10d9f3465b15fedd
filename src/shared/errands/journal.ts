import type { Errand, ErrandKind, ErrandRequest } from '@/api/errand'
import type { PaymentId } from '@/api/payments'
import type { Id } from '@/api/records'
import { getCachedUserId } from '@/api/student'
import { isRecord } from '@/http/fields'
import { idempotency } from '@/http/idempotency'
import { session } from '@/http/session'
import { outlastsApp, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'
import { currentSignInId } from '@/store/token'

/*
 * The journal, in the phone's storage. It has
 *
 * - an entry for each errand, written before the request is sent. For an order that is paid in WeChat or in the browser, it is
 *   written when the server has returned the order's id, before the parent can pay;
 * - an entry for the progress of each piece of unfinished work that the server may lack.
 *
 * An errand is pending until its outcome is known. Then its entry is closed, and removed once the parent has read the message about the
 * outcome. The entry of a purchase that has succeeded, or may have, stays longer: other windows may not know of it yet.
 */

interface BaseEntry {
  /**
   * The idempotency key of an errand. Progress gets a new key with each change, so that a save can tell whether the progress was replaced
   * while it was being sent.
   */
  key: string
  /** The parent who was signed in. Missing for a guest, and until the parent's profile has loaded. */
  parentId?: number
  /** Identifies the sign-in while the parent's profile has not loaded. */
  signInId?: number
  /** Identifies the piece of work, such as one level of sentences. If its progress is sent to the server, `workIdOf` makes the id. */
  workId?: string
  /** How far the child has come. Finished work keeps it: if the server refuses the work, the child can go on from there. */
  state?: unknown
  /**
   * Whether `state` is a sum, such as seconds of reading. If the server refuses finished work, the sum of that work is added to the newer
   * progress.
   */
  isSum?: boolean
  writtenAt: number
  /** Sorts the errands, oldest first. Usually equals `writtenAt`, but goes on growing if the phone's clock is set back. */
  position?: number
}

/** The progress of unfinished work. */
interface ProgressEntry extends BaseEntry {
  workId: string
}

/** The message that tells a parent what became of an errand. */
export interface OutcomeMessage {
  text: string
  isSuccess: boolean
}

/** An errand is a request that must take effect exactly once: it moves money or coins, or hands in finished work. */
export interface ErrandEntry extends BaseEntry {
  /**
   * A purchase is stored, and sent again, without its pay password. This can't take money: the server repeats its answer to the
   * first try or, if the first try never arrived, refuses the request.
   */
  request: ErrandRequest
  kind: ErrandKind
  /** Whether the server honoured idempotency keys when the entry was written. See `canSendAgain`. */
  isKeyHonoured?: boolean
  /** Set for an order that is paid in WeChat or in the browser. The app looks up its payment, and never sends the request again. */
  orderId?: PaymentId
  /** Whether WeChat has reported that the order was not paid: the parent has cancelled, or the payment has failed. */
  hasFailedInWechat?: boolean
  /** The errand's name in messages: "支付" in "支付成功". */
  name: string
  /** Code of the reward task that is completed when the errand succeeds. */
  task?: string
  /** Whether `state` is still sent as progress when the finished work has arrived. */
  keepsProgress?: boolean
  /**
   * Address of the page that has finished the work. When this page is opened again, it goes on with sending this work. If the address
   * is empty, the work is only sent in the background.
   */
  resumesAt?: string
  /**
   * When the outcome was recorded or, if there is a message, when it was last shown. Missing while the errand is pending.
   *
   * If the parent confirmed another purchase at the same url before this time, that purchase is not sent: they did not know yet that the
   * purchase of this entry had succeeded.
   */
  closedAt?: number
  /**
   * The reply of the server, if it has accepted or refused the errand. The entry may still be pending, as the parent has not seen the outcome.
   * The answer to a purchase is left out: it may be worth money, like the code of a gift.
   */
  reply?: { isRefusal: boolean; answer?: unknown }
  /** The message about the outcome. Missing while the errand is pending, and after the parent has read the message. */
  message?: OutcomeMessage
  /**
   * Set if a purchase was closed without an answer: it counts as refused, but may have succeeded. The entry stays, so that the app can ask the
   * parent before they repeat the purchase.
   */
  isUnconfirmed?: boolean
  /** When finished work was last sent to a server that ignores idempotency keys, and how often. See `mustPause` in `delivery.ts`. */
  triedAt?: number
  tryCount?: number
}

type Entry = ProgressEntry | ErrandEntry

const KEY_PREFIX = 'JOURNAL '
const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR
/**
 * Servers remember an idempotency key for a day. If the request were sent again after that, a purchase that has succeeded would be
 * refused, as its pay password is missing, and anything else would be executed twice.
 */
const KEY_LIFETIME = 23 * HOUR
/** Servers remember the key of finished work for 30 days: a child may be offline for a while. */
const WORK_KEY_LIFETIME = 29 * DAY
/** Older entries are deleted: their parent has not come back, or the server does not accept them. */
const MAX_ENTRY_AGE = 60 * DAY
/**
 * The entry of a purchase that has succeeded, or may have, is kept for at least this time, as other windows may not know of it yet. Later, the
 * next start of the app removes it.
 */
const MIN_CLOSED_PURCHASE_AGE = HOUR

const isErrand = (entry: Entry): entry is ErrandEntry => 'request' in entry

/** Each entry has a storage key of its own, so that no window overwrites the entries of another. */
const storageKeyOf = (entry: Entry) =>
  KEY_PREFIX + (isErrand(entry) ? entry.key : `${entry.parentId ?? entry.signInId ?? 'guest'} ${entry.workId}`)

/** Returns a new idempotency key. */
export const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

export const ageOf = ({ writtenAt }: Entry) => Date.now() - writtenAt
export const isDayOld = (entry: Entry) => ageOf(entry) >= DAY
export const isPurchase = ({ kind }: ErrandEntry) => kind === 'purchase'
export const isWork = ({ kind }: ErrandEntry) => kind === 'work'

/** Whether the server may have forgotten the idempotency key, so that the errand must not be sent again. */
export const isKeyExpired = (entry: ErrandEntry) => ageOf(entry) >= (isWork(entry) ? WORK_KEY_LIFETIME : KEY_LIFETIME)

/** Whether the entry belongs to the signed-in parent or, if nobody is signed in, to a guest. False until the profile has loaded. */
export const isFromCurrentParent = ({ parentId }: Entry) => parentId === getCachedUserId() && (!!parentId || !session.token())

/**
 * Whether an errand without an answer can be sent again. If the server ignores idempotency keys, or did so when the errand was first sent, it
 * may execute the errand a second time. Finished work is sent again all the same: work that counts twice is better than lost work.
 */
export const canSendAgain = (entry: ErrandEntry) =>
  !isKeyExpired(entry) && (isWork(entry) || (!!entry.isKeyHonoured && !!idempotency.isSupported))

const positionOf = ({ position, writtenAt }: Entry) => position ?? writtenAt

/* Reading and writing. */

/** Returns undefined for a damaged entry: it must not keep the app from starting. */
function readEntry(storageKey: string) {
  const stored = readStoredRecord<Partial<ErrandEntry>>(storageKey)
  const isEntry = isRecord(stored?.request) ? typeof stored.request.url === 'string' : typeof stored?.workId === 'string'
  return isEntry && typeof stored?.writtenAt === 'number' ? (stored as Entry) : undefined
}

const writeEntry = (entry: Entry) => store(storageKeyOf(entry), entry)

/** Returns the entries of all parents, oldest first. */
function readEntries() {
  const storageKeys = storedKeys().filter((key) => key.startsWith(KEY_PREFIX))
  return storageKeys.flatMap((key) => readEntry(key) ?? []).sort((one, other) => positionOf(one) - positionOf(other))
}

const isClosed = (entry?: Entry) => !!entry && isErrand(entry) && entry.closedAt !== undefined

/** Whether the entry belongs to the given parent or, without a `parentId`, was written since the current sign-in. */
const belongsTo = (entry: Entry, parentId?: number) => entry.parentId === parentId && (!!parentId || entry.signInId === currentSignInId())

const readPending = (parentId = getCachedUserId()) => readEntries().filter((entry) => belongsTo(entry, parentId) && !isClosed(entry))

/** Returns the entry as it is stored now, or undefined if it was removed, or replaced by newer progress. */
export function findStored<Kind extends Entry>(entry: Kind) {
  const stored = readEntry(storageKeyOf(entry))
  return stored?.key === entry.key ? (stored as Kind) : undefined
}

/** Returns the server's reply to an errand if any window has received it. */
export const replyTo = (entry: ErrandEntry) => findStored(entry)?.reply

/** Whether the entry still waits for its outcome. Another window may have closed or removed it. */
export function isPending(entry: Entry) {
  const stored = findStored(entry)
  return !!stored && !isClosed(stored)
}

/** Changes an entry, unless it was removed. */
export function updateEntry(entry: ErrandEntry, changes: Partial<ErrandEntry>) {
  const stored = findStored(entry)
  if (stored) writeEntry({ ...stored, ...changes })
}

/** Removes an entry if it is pending. Returns whether it was. */
export function removeEntry(entry: Entry) {
  const wasPending = isPending(entry)
  if (wasPending) removeStored(storageKeyOf(entry))
  return wasPending
}

/** Removes entries that are too old. Called when the app starts. */
export function removeOldEntries() {
  for (const entry of readEntries()) {
    const { closedAt, message } = entry as ErrandEntry
    const isRead = closedAt !== undefined && !message
    const isOld = isRead ? Date.now() - closedAt > MIN_CLOSED_PURCHASE_AGE : ageOf(entry) > MAX_ENTRY_AGE
    if (isOld) removeStored(storageKeyOf(entry))
  }
}

const ownerFields = (parentId?: number) => ({ parentId, signInId: parentId ? undefined : currentSignInId() })

/** After a sign-in, entries are written without a `parentId` until the parent's profile has loaded. This function adds it later. */
export function claimEntries() {
  const parentId = getCachedUserId()
  const isTheirs = (entry: Entry) => !entry.parentId && entry.signInId && entry.signInId === currentSignInId()
  for (const entry of parentId ? readEntries().filter(isTheirs) : []) {
    removeStored(storageKeyOf(entry))
    const claimed = { ...entry, ...ownerFields(parentId) }
    // If progress of the same work is already stored under the parent's id, it is newer.
    if (!readEntry(storageKeyOf(claimed))) writeEntry(claimed)
  }
}

/* Progress of unfinished work. */

/** Returns the id of a piece of work. It begins with the url to which its progress is sent: "/phonetic/phoneticSubmitStudyOut 2". */
export const workIdOf = ({ url }: { url: string }, id: Id) => `${url} ${id}`

/** Returns the progress that has still to be sent for the signed-in parent. */
export const progressEntries = () => readPending().filter((entry): entry is ProgressEntry => !isErrand(entry))

export const findProgressEntry = (workId: string, parentId = getCachedUserId()) =>
  readEntry(storageKeyOf({ key: '', ...ownerFields(parentId), workId, writtenAt: 0 })) as ProgressEntry | undefined

/**
 * Returns the progress that the server may lack. Call this before you load the progress from the server. If you call it afterwards, the
 * stored progress may have been sent and removed in the meantime, and be missing both here and in the server's answer.
 */
export const unsentProgress = <State>(workId: string, parentId?: number) => findProgressEntry(workId, parentId)?.state as State | undefined

/** Replaces the stored progress. For a sum, such as seconds of reading, pass the new total. */
export function storeProgress(workId: string, state: unknown, parentId = getCachedUserId(), isSum?: boolean) {
  // Unchanged progress must keep its key: a save that is being sent will remove the entry only if the key is still the same.
  if (JSON.stringify(unsentProgress(workId, parentId)) === JSON.stringify(state)) return
  writeEntry({ key: newKey(), ...ownerFields(parentId), workId, state, isSum, writtenAt: Date.now() })
}

export function removeProgress(workId: string) {
  const entry = findProgressEntry(workId)
  if (entry) removeEntry(entry)
}

/* Errands. */

/** Returns the fields `request` and `kind` for the entry of an errand. The pay password is left out. */
export function entryFieldsOf<Body extends object>(errand: Errand<Body, unknown>, body: Body): Pick<ErrandEntry, 'request' | 'kind'> {
  const { kind, payPasswordField } = errand
  const request = errand.requestOf(payPasswordField ? { ...body, [payPasswordField]: undefined } : body)
  // Drops undefined fields, as storage does, so that the request can be compared with a stored one.
  return { request: JSON.parse(JSON.stringify(request)) as ErrandRequest, kind }
}

/** Returns the pending errands of a parent (by default, the signed-in one), oldest first. With `url`, only those sent there. */
export const pendingErrands = (url?: string, parentId?: number) =>
  readPending(parentId)
    .filter(isErrand)
    .filter(({ request }) => !url || request.url === url)

/**
 * Returns the finished work with this id that the server may lack. If there is any, the progress that the server returns for this id is
 * out of date.
 */
export const pendingWork = (workId: string, parentId?: number) =>
  pendingErrands(undefined, parentId).filter((entry) => entry.workId === workId)

/** Returns the pending work with the same work id that was finished just before `entry`. */
export const findPreviousWork = (entry: ErrandEntry) =>
  pendingWork(entry.workId!)
    .filter((work) => positionOf(work) < positionOf(entry))
    .at(-1)

/**
 * Writes an entry for an errand that is about to be sent. Finished work takes the stored progress into its entry. If the server
 * refuses the work, `recordRefusal` stores the progress again.
 *
 * If the progress is a sum, `state` is the part of it that belongs to this work, by default all. The rest stays stored as progress:
 * of 54 seconds of reading, work with a `state` of 30 leaves 24.
 */
export function addErrand({
  key = newKey(),
  parentId = getCachedUserId(),
  state,
  isSum,
  ...fields
}: Omit<ErrandEntry, 'key' | 'writtenAt'> & { key?: string }) {
  const writtenAt = Date.now()
  const position = Math.max(writtenAt, ...readEntries().map((other) => positionOf(other) + 1))
  const progress = fields.workId === undefined ? undefined : findProgressEntry(fields.workId, parentId)
  const remainingSum = progress?.isSum && state !== undefined ? Number(progress.state) - Number(state) : 0
  const takenProgress = progress?.isSum ? { state: state ?? progress.state, isSum: true } : { state: progress?.state ?? state, isSum }
  const isKeyHonoured = idempotency.isSupported
  const entry: ErrandEntry = { ...fields, ...takenProgress, ...ownerFields(parentId), key, isKeyHonoured, writtenAt, position }
  // Removed before the new entry is written, to make room if the storage is full.
  if (progress) removeEntry(progress)
  writeEntry(entry)
  if (remainingSum > 0) storeProgress(fields.workId!, remainingSum, parentId, true)
  return entry
}

/** Whether the entry will still be there when the app is started again. If the storage is full, it is only in memory. */
export const isPersisted = (entry: Entry) => outlastsApp(storageKeyOf(entry))

/** Whether the child has finished the same work again since. */
const hasLaterRound = (entry: ErrandEntry) =>
  readEntries().some(
    (other) =>
      isErrand(other) && other.workId === entry.workId && other.parentId === entry.parentId && positionOf(other) > positionOf(entry),
  )

/**
 * Records that an errand has succeeded, with the message that the parent has still to read, if any. Returns whether the errand
 * was pending.
 */
export function recordSuccess(entry: ErrandEntry, message?: OutcomeMessage) {
  const wasPending = isPending(entry)
  if (message || isPurchase(entry)) updateEntry(entry, { closedAt: Date.now(), message })
  else removeStored(storageKeyOf(entry))
  const { keepsProgress, workId, state, parentId } = entry
  const isLatest = () => !findProgressEntry(workId!, parentId) && !hasLaterRound(entry)
  if (wasPending && keepsProgress && state !== undefined && isLatest()) storeProgress(workId!, state, parentId)
  return wasPending
}

/**
 * Records that the server has refused an errand, with the message that the parent has still to read, if any. `isUnconfirmed`: it only counts
 * as refused, and may have succeeded.
 *
 * Finished work becomes unfinished: its progress is stored again, unless the child has begun or finished the same work again since.
 * Progress that is a sum, such as seconds of reading, is always stored again, together with the newer progress.
 */
export function recordRefusal(entry: ErrandEntry, message?: OutcomeMessage, isUnconfirmed?: boolean) {
  const { workId, state, isSum, parentId } = entry
  if (!isPending(entry)) return
  if (message) updateEntry(entry, { closedAt: Date.now(), message, isUnconfirmed })
  else removeEntry(entry)
  if (workId === undefined) return
  const newer = unsentProgress(workId, parentId)
  if (isSum) storeProgress(workId, Number(state ?? 0) + Number(newer ?? 0), parentId, true)
  else if (newer === undefined && !hasLaterRound(entry)) storeProgress(workId, state, parentId)
}

/** Makes an errand pending again if its entry was closed or removed in the meantime, for example by another window. */
export function restoreEntry(entry: ErrandEntry) {
  if (!isPending(entry)) writeEntry(entry)
}

/** Returns all errands of the signed-in parent, also the closed ones. */
const ownErrands = () => readEntries().filter(isErrand).filter(isFromCurrentParent)

/** Returns the closed errands of the signed-in parent whose message is unread. */
export const unreadErrands = () => ownErrands().filter(({ message }) => message)

export function markAsRead(entry: ErrandEntry) {
  if (isPurchase(entry) && (entry.message?.isSuccess || entry.isUnconfirmed)) updateEntry(entry, { message: undefined })
  else removeStored(storageKeyOf(entry))
}

/** A closed entry without a message is a success, or unconfirmed: the entry of a refused errand is removed once its message was read. */
const isClosedAsSuccess = (entry?: ErrandEntry) => isClosed(entry) && !entry?.isUnconfirmed && entry?.message?.isSuccess !== false

/** Whether this window or another one has recorded that a purchase has succeeded. */
export const hasSucceeded = (entry: ErrandEntry) => isClosedAsSuccess(findStored(entry))

/** Returns the purchases of the signed-in parent at `url` that were not confirmed, and may have succeeded. */
export const unconfirmedPurchases = (url: string) =>
  ownErrands().filter((entry) => entry.request.url === url && isPurchase(entry) && entry.isUnconfirmed)

/** Removes the entry of a purchase if it is unconfirmed: the parent has agreed to repeat the purchase, or it has certainly failed. */
export const removeUnconfirmed = (entry: ErrandEntry) => void (entry.isUnconfirmed && removeStored(storageKeyOf(entry)))

/** Returns the successful purchases of the signed-in parent at `url` whose entries are still stored. */
export const successfulPurchases = (url: string) =>
  ownErrands()
    .filter((entry) => entry.request.url === url && isClosedAsSuccess(entry))
    // Skips purchases whose `closedAt` lies in the future, because the phone's clock was set back since. They would seem newer than the
    // parent's tap, and would wrongly stop a new purchase.
    .filter(({ closedAt }) => closedAt! <= Date.now())
