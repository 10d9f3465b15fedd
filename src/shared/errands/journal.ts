import type { Errand, ErrandKind, ErrandRequest } from '@/api/errand'
import type { PaymentId } from '@/api/payments'
import type { Id } from '@/api/records'
import { getCachedUserId } from '@/api/student'
import { isRecord } from '@/http/fields'
import { session } from '@/http/session'
import { outlastsApp, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'
import { currentSignInId } from '@/store/token'

/*
 * The journal, in the phone's storage. It has
 *
 * - an entry for each errand, written before the request is sent. For an order that is paid in WeChat or in the browser, it is
 *   written when the server has returned the order's id, before the parent can pay;
 * - an entry for the progress of each piece of unfinished work that the server may lack.
 */

interface BaseEntry {
  /** The idempotency key of an errand. An entry for progress gets a new key with each change. */
  key: string
  /** The parent who was signed in. Missing for a guest. Until the parent's profile has loaded, there is a `signInId` instead. */
  parentId?: number
  signInId?: number
  /** The piece of work, such as one level of sentences. Made by `workIdOf` if its progress is sent to the server. */
  workId?: string
  /** How far the child has come. Finished work keeps it until the server has accepted the work. */
  state?: unknown
  /** `state` is a number, such as seconds of reading. When work is refused, its number is added to newer progress. */
  isSum?: boolean
  writtenAt: number
  /** Position of an errand among the entries. Unlike `writtenAt`, it never goes back with the phone's clock. */
  position?: number
}

/** The progress of unfinished work. */
interface ProgressEntry extends BaseEntry {
  workId: string
}

/** The message that tells a parent what became of an errand. */
interface News {
  text: string
  /** The errand has succeeded. */
  isSuccess: boolean
}

/** An errand is a request that must take effect exactly once: it moves money or coins, or hands in finished work. */
export interface ErrandEntry extends BaseEntry {
  /**
   * A purchase is stored without its pay password. Sent again like this, it can't take money: the server repeats its answer to
   * the first try, or refuses the request if the first try has never arrived.
   */
  request: ErrandRequest
  kind: ErrandKind
  /** Set for an order that is paid in WeChat or in the browser. Its payment is looked up, and the request not sent again. */
  orderId?: PaymentId
  /** What messages call it: "支付" in "支付成功". */
  name: string
  /** Code of the reward task that it completes. */
  task?: string
  /** Address of the page that handed in the work. If it is opened again, it goes on with this work. Empty: it starts afresh. */
  resumesAt?: string
  /**
   * When the outcome was recorded. Changes to the current time whenever its message is shown, as other windows must know when
   * the parent was told. Missing while the errand is pending.
   */
  closedAt?: number
  /** Missing while the errand is pending, and once the parent has read the message. */
  news?: News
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
 * The entry of a successful purchase is kept for at least this time, as other windows may not know of the success yet. The first
 * start of the app after it removes the entry.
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

/** Whether the entry belongs to the signed-in parent or, if nobody is signed in, to a guest. */
export const isOwn = ({ parentId }: Entry) => parentId === getCachedUserId() && (!!parentId || !session.token())

const positionOf = ({ position, writtenAt }: Entry) => position ?? writtenAt

/* Reading and writing. */

/** Some fields have other names in storage: entries must stay readable after an update of the app. */
const STORED_NAMES = {
  parentId: 'parent',
  signInId: 'signIn',
  workId: 'matter',
  isSum: 'adds',
  writtenAt: 'since',
  position: 'turn',
  resumesAt: 'from',
  closedAt: 'told',
  isSuccess: 'hasCounted',
} satisfies Partial<Record<keyof ErrandEntry | keyof News, string>>
const NAMES = Object.fromEntries(Object.entries(STORED_NAMES).map(([name, storedName]) => [storedName, name]))

const renameFields = (record: object, names: Record<string, string>) =>
  Object.fromEntries(Object.entries(record).map(([name, value]: [string, unknown]) => [names[name] ?? name, value]))

/** Returns undefined for a damaged entry: it must not keep the app from starting. */
function readEntry(storageKey: string) {
  const stored = readStoredRecord(storageKey)
  const isEntry = isRecord(stored?.request) ? typeof stored.request.url === 'string' : typeof stored?.matter === 'string'
  if (!isEntry || typeof stored?.since !== 'number') return
  const news = stored.news ? renameFields(stored.news, NAMES) : undefined
  return { ...renameFields(stored, NAMES), news } as unknown as Entry
}

function writeEntry(entry: Entry) {
  const news = 'news' in entry && entry.news ? renameFields(entry.news, STORED_NAMES) : undefined
  store(storageKeyOf(entry), { ...renameFields(entry, STORED_NAMES), news })
}

/** Returns the entries of all parents, oldest first. */
function readEntries() {
  const storageKeys = storedKeys().filter((key) => key.startsWith(KEY_PREFIX))
  return storageKeys.flatMap((key) => readEntry(key) ?? []).sort((one, other) => positionOf(one) - positionOf(other))
}

const isClosed = (entry?: Entry) => !!entry && isErrand(entry) && entry.closedAt !== undefined

/** Without a parent's id, an entry belongs to the sign-in during which it was written. */
const belongsTo = (entry: Entry, parentId?: number) => entry.parentId === parentId && (!!parentId || entry.signInId === currentSignInId())

const readPending = (parentId = getCachedUserId()) => readEntries().filter((entry) => belongsTo(entry, parentId) && !isClosed(entry))

/** Returns the entry as it is stored now, or undefined if it was removed or replaced by newer progress. */
function findStored<Kind extends Entry>(entry: Kind) {
  const stored = readEntry(storageKeyOf(entry))
  return stored?.key === entry.key ? (stored as Kind) : undefined
}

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
    const { closedAt, news } = entry as ErrandEntry
    const isRead = closedAt !== undefined && !news
    const isOld = isRead ? Date.now() - closedAt > MIN_CLOSED_PURCHASE_AGE : ageOf(entry) > MAX_ENTRY_AGE
    if (isOld) removeStored(storageKeyOf(entry))
  }
}

const ownerFields = (parentId?: number) => ({ parentId, signInId: parentId ? undefined : currentSignInId() })

/** Gives the signed-in parent the entries that were written before their profile had loaded. */
export function claimEntries() {
  const parentId = getCachedUserId()
  const isTheirs = (entry: Entry) => !entry.parentId && entry.signInId && entry.signInId === currentSignInId()
  for (const entry of parentId ? readEntries().filter(isTheirs) : []) {
    removeStored(storageKeyOf(entry))
    const claimed = { ...entry, ...ownerFields(parentId) }
    // Progress that is already stored under their id is newer.
    if (!readEntry(storageKeyOf(claimed))) writeEntry(claimed)
  }
}

/* Progress of unfinished work. */

/** Returns the id of a piece of work: the url to which its progress is sent, and an id, as in "/phonetic/phoneticSubmitStudyOut 2". */
export const workIdOf = ({ url }: { url: string }, id: Id) => `${url} ${id}`

/** Returns the progress of the signed-in parent that has still to be sent. */
export const progressEntries = () => readPending().filter((entry): entry is ProgressEntry => !isErrand(entry))

export const findProgressEntry = (workId: string, parentId = getCachedUserId()) =>
  readEntry(storageKeyOf({ key: '', ...ownerFields(parentId), workId, writtenAt: 0 })) as ProgressEntry | undefined

/**
 * Returns the progress that the server may lack. Read it before you load the server's: it may arrive there meanwhile, and
 * still be missing from the answer.
 */
export const unsentProgress = <State>(workId: string, parentId?: number) => findProgressEntry(workId, parentId)?.state as State | undefined

/** Replaces the stored progress, also if it is a sum: callers have added the older progress themselves. */
export function storeProgress(workId: string, state: unknown, parentId = getCachedUserId(), isSum?: boolean) {
  // Unchanged progress keeps its key. With a new one, a save that is being sent could not remove the entry.
  if (JSON.stringify(unsentProgress(workId, parentId)) === JSON.stringify(state)) return
  writeEntry({ key: newKey(), ...ownerFields(parentId), workId, state, isSum, writtenAt: Date.now() })
}

export function removeProgress(workId: string) {
  const entry = findProgressEntry(workId)
  if (entry) removeEntry(entry)
}

/* Errands. */

/** Returns the fields of an entry that follow from the errand's declaration and its body. */
export function entryFieldsOf<Body extends object>(errand: Errand<Body, unknown>, body: Body): Pick<ErrandEntry, 'request' | 'kind'> {
  const { kind, payPasswordField } = errand
  const request = errand.requestOf(payPasswordField ? { ...body, [payPasswordField]: undefined } : body)
  // Without undefined fields, as storage returns it: so two requests can be compared.
  return { request: JSON.parse(JSON.stringify(request)) as ErrandRequest, kind }
}

/** Returns the errands of a parent whose outcome is unknown, oldest first; with `url` only those sent there. */
export const pendingErrands = (url?: string, parentId?: number) =>
  readPending(parentId)
    .filter(isErrand)
    .filter(({ request }) => !url || request.url === url)

/** Returns the finished work with this id that the server may lack. The server deletes the progress as soon as it has the work. */
export const pendingWork = (workId: string, parentId?: number) =>
  pendingErrands(undefined, parentId).filter((entry) => entry.workId === workId)

/**
 * Writes an entry for an errand that is about to be sent. The entry of finished work takes over the stored progress, and
 * `recordRefusal` gives it back. If the progress is a sum, `state` says how much of it belongs to this work (by default all): the
 * rest stays.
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
  const stored = progress?.state
  const rest = progress?.isSum && state !== undefined ? Number(stored) - Number(state) : 0
  const taken = progress?.isSum ? { state: state ?? stored, isSum: true } : { state: stored ?? state, isSum }
  const entry: ErrandEntry = { ...fields, ...taken, ...ownerFields(parentId), key, writtenAt, position }
  // Removed first, to make room in a full storage.
  if (progress) removeEntry(progress)
  writeEntry(entry)
  if (rest > 0) storeProgress(fields.workId!, rest, parentId, true)
  return entry
}

/** Whether the entry will still be there when the app is started again: a full storage keeps it in memory only. */
export const isPersisted = (entry: Entry) => outlastsApp(storageKeyOf(entry))

/** Closes a successful errand, with the message that the parent has still to read. Returns whether it was pending. */
export function recordSuccess(entry: ErrandEntry, news?: News) {
  const wasPending = isPending(entry)
  if (news || isPurchase(entry)) updateEntry(entry, { closedAt: Date.now(), news })
  else removeStored(storageKeyOf(entry))
  return wasPending
}

/**
 * Closes an errand that the server has refused, with the message that the parent has still to read. Finished work becomes
 * unfinished: its progress is stored again, unless the child has begun or finished the same work since. If progress is a sum, such
 * as seconds, it is added to the newer progress.
 */
export function recordRefusal(entry: ErrandEntry, news?: News) {
  const { workId, state, isSum, parentId } = entry
  if (!isPending(entry)) return
  if (news) updateEntry(entry, { closedAt: Date.now(), news })
  else removeEntry(entry)
  if (workId === undefined) return
  const newer = unsentProgress(workId, parentId)
  const isLaterRound = (other: Entry) =>
    isErrand(other) && other.workId === workId && other.parentId === parentId && positionOf(other) > positionOf(entry)
  if (isSum) storeProgress(workId, Number(state ?? 0) + Number(newer ?? 0), parentId, true)
  else if (newer === undefined && !readEntries().some(isLaterRound)) storeProgress(workId, state, parentId)
}

/**
 * Makes an errand pending again. Another window may have closed or removed it as refused, because it asked the server before the
 * request had arrived.
 */
export function restoreEntry(entry: ErrandEntry) {
  if (!isPending(entry)) writeEntry(entry)
}

/** Returns the closed errands of the signed-in parent whose message is unread. */
export const unreadErrands = () =>
  readEntries()
    .filter(isErrand)
    .filter((entry) => isOwn(entry) && entry.news)

export function markRead(entry: ErrandEntry) {
  if (isPurchase(entry) && entry.news?.isSuccess) updateEntry(entry, { news: undefined })
  else removeStored(storageKeyOf(entry))
}

const isClosedAsSuccess = (entry?: ErrandEntry) => isClosed(entry) && entry?.news?.isSuccess !== false

/** Whether a purchase was closed as successful, be it by another window. */
export const hasSucceeded = (entry: ErrandEntry) => isClosedAsSuccess(findStored(entry))

/** Returns the signed-in parent's purchases at `url` that were closed as successful. */
export const successfulPurchases = (url: string) =>
  readEntries()
    .filter(isErrand)
    .filter((entry) => isOwn(entry) && entry.request.url === url && isClosedAsSuccess(entry))
    // A time in the future was stored before the phone's clock was set back.
    .filter(({ closedAt }) => closedAt! <= Date.now())
