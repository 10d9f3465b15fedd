import type { Errand, ErrandRequest } from '@/api/errand'
import type { PaymentId } from '@/api/payments'
import type { Id } from '@/api/records'
import { getCachedUserId } from '@/api/student'
import { isRecord } from '@/http/fields'
import { session } from '@/http/session'
import { outlastsApp, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'
import { presentSignIn } from '@/store/token'

/* What must neither be lost nor count twice stands here, on the phone, before it is sent. */

/** Half-done work, and what all entries hold. */
export interface Entry {
  key: string
  /** None for a guest, nor while the profile is missing: then `signIn` tells whose it is. */
  parent?: number
  signIn?: number
  /** Such as one level of sentences; from `placeOf` where its half-done state is saved. */
  matter?: string
  /** How far the child has come. */
  state?: unknown
  /** The state is a number, such as seconds, to which each visit and each refused round adds its own. */
  adds?: boolean
  since: number
  /** Grows with each, also when the clock was set back. */
  turn?: number
}

/** What became of an errand, in the words that the parent has still to read. */
interface News {
  text: string
  hasCounted: boolean
}

/** An errand that was sent, or is about to be. Finished work bears its half-done state for as long as the server may refuse it. */
export interface ErrandEntry extends Entry {
  /** Without the pay password: sent again like this it tells what became of the first try, and can't act itself. */
  request: ErrandRequest
  /** A purchase takes money or coins from the parent. What is neither was sent from a form that takes nothing. */
  kind: 'work' | 'purchase' | 'other'
  /** It was an order that WeChat or the cashier collects the money for: now it waits for its payment. */
  orderId?: PaymentId
  /** What the parent calls it, before "成功" or "没有成功". */
  name: string
  /** Code of the reward task that it completes. */
  task?: string
  /** The address of the page that handed it in, empty when that page shall not go on with it. */
  from?: string
  /** When it ended, and the parent was told. A purchase that has counted is kept for a while, for windows that don't know yet. */
  told?: number
  /** Anything that has ended is kept for as long as this is unread. */
  news?: News
}

/* Each entry is stored under a name of its own, so that no window overwrites what another one has written. */

export const STORED = 'JOURNAL '
const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR
/** Servers know the keys of purchases for a day, and what is older would count again. The lists of orders and payments tell of it. */
const LONGEST = 23 * HOUR
/** Those of finished work they know for 30 days: a child may be without a network for a while. */
const LONGEST_WORK = 29 * DAY
/** For so long it waits for a parent who has not come back, and for a server that takes it in. */
const LONGEST_KEPT = 60 * DAY

const isErrand = (entry: Entry): entry is ErrandEntry => 'request' in entry
const storedAs = (entry: Entry) => STORED + (isErrand(entry) ? entry.key : `${entry.parent ?? entry.signIn ?? 'guest'} ${entry.matter}`)

export const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')
export const ageOf = ({ since }: Entry) => Date.now() - since
export const isDayOld = (entry: Entry) => ageOf(entry) >= DAY
export const isTooOld = (entry: ErrandEntry) => ageOf(entry) >= (isWork(entry) ? LONGEST_WORK : LONGEST)
/** It was written by whoever uses the phone now. After a sign-in that has lost the profile nobody knows who that is. */
export const isOwn = ({ parent }: Entry) => parent === getCachedUserId() && (!!parent || !session.token())

const turnOf = ({ turn, since }: Entry) => turn ?? since

/** Nothing for what is no entry: it must not keep the app from starting. */
function readEntry(name: string) {
  const stored = readStoredRecord(name)
  const isEntry = isRecord(stored?.request) ? typeof stored.request.url === 'string' : typeof stored?.matter === 'string'
  return isEntry && typeof stored?.since === 'number' ? (stored as unknown as Entry) : undefined
}

/** Oldest first. */
function read() {
  const names = storedKeys().filter((name) => name.startsWith(STORED))
  const entries = names.flatMap((name) => readEntry(name) ?? [])
  return entries.sort((one, other) => turnOf(one) - turnOf(other))
}
const isClosed = (entry?: Entry) => !!entry && isErrand(entry) && entry.told !== undefined
/** Before a sign-in has brought its profile, what others have left without theirs is not its own. */
const belongsTo = (entry: Entry, parent?: number) => entry.parent === parent && (!!parent || entry.signIn === presentSignIn())
const readOwn = (parent = getCachedUserId()) => read().filter((entry) => belongsTo(entry, parent) && !isClosed(entry))

function find<Kind extends Entry>(entry: Kind) {
  const stored = readEntry(storedAs(entry))
  return stored?.key === entry.key ? (stored as Kind) : undefined
}
/** Nobody knows yet what became of it. */
export function isOpen(entry: Entry) {
  const stored = find(entry)
  return !!stored && !isClosed(stored)
}

/** Gives whether it was still there. */
export function strike(entry: Entry) {
  const isThere = isOpen(entry)
  if (isThere) removeStored(storedAs(entry))
  return isThere
}

/** Those of parents who never came back, saves that the server has refused for ever, and what was read long ago. */
export function clearOut() {
  for (const entry of read()) {
    const { told, news } = entry as ErrandEntry
    const isOver = told === undefined || news ? ageOf(entry) > LONGEST_KEPT : Date.now() - told > HOUR
    if (isOver) removeStored(storedAs(entry))
  }
}

const whose = (parent?: number) => ({ parent, signIn: parent ? undefined : presentSignIn() })

/** What was done before a lost profile came is theirs. */
export function claim() {
  const parent = getCachedUserId()
  const isTheirs = (entry: Entry) => !entry.parent && entry.signIn && entry.signIn === presentSignIn()
  for (const entry of parent ? read().filter(isTheirs) : []) {
    removeStored(storedAs(entry))
    const claimed = { ...entry, ...whose(parent) }
    // They may have gone on with it since.
    if (!readEntry(storedAs(claimed))) store(storedAs(claimed), claimed)
  }
}

/* Half-done work. */

/** A matter of work: its half-done state is saved by `errand`. */
export const placeOf = ({ url }: { url: string }, id: Id) => `${url} ${id}`

export const ownHalfDone = () => readOwn().filter((entry) => !isErrand(entry))
export const halfDoneAt = (matter: string, parent = getCachedUserId()) =>
  readEntry(storedAs({ key: '', ...whose(parent), matter, since: 0 }))

/**
 * What the server may not have yet. To lay it over what the server gives, read it before you ask: it may arrive
 * meanwhile, and still be missing from the answer.
 */
export const leftAt = <State>(matter: string, parent?: number) => halfDoneAt(matter, parent)?.state as State | undefined

/** The newest state takes the place of an older one. */
export function keepState(matter: string, state: unknown, parent = getCachedUserId(), adds?: boolean) {
  if (JSON.stringify(leftAt(matter, parent)) === JSON.stringify(state)) return
  const entry: Entry = { key: newKey(), ...whose(parent), matter, state, adds, since: Date.now() }
  store(storedAs(entry), entry)
}

export function forget(matter: string) {
  const entry = halfDoneAt(matter)
  if (entry) strike(entry)
}

/* Errands. */

export const isPurchase = ({ kind }: ErrandEntry) => kind === 'purchase'
export const isWork = ({ kind }: ErrandEntry) => kind === 'work'

/** As plain JSON, in which what is undefined is missing. */
const plain = <T>(value: T) => JSON.parse(JSON.stringify(value)) as T
const withoutPassword = <Sent>(sent: Sent) => (isRecord(sent) && !Array.isArray(sent) ? { ...sent, payPassword: undefined } : sent)

/** What its entry holds of an errand. */
export function describe<Body extends object>(errand: Errand<Body, unknown>, body: Body): Pick<ErrandEntry, 'request' | 'kind'> {
  const { url, data, query } = errand.requestOf(body)
  return {
    request: plain({ url, data: withoutPassword(data), query: withoutPassword(query) }),
    kind: errand.isPurchase ? 'purchase' : 'other',
  }
}

/** With `url`, only those that go there. */
export const openErrands = (url?: string, parent?: number) =>
  readOwn(parent)
    .filter(isErrand)
    .filter(({ request }) => !url || request.url === url)

/** Finished work of which the server may not know yet: when it hears of that, it forgets how far the work had come. */
export const handedIn = (matter: string, parent?: number) => openErrands(undefined, parent).filter((entry) => entry.matter === matter)

/** Work that is finished takes the place of its half-done state; of a sum only as much as it bears, if it says so. */
export function open({
  key = newKey(),
  parent = getCachedUserId(),
  since = Date.now(),
  state,
  adds,
  ...entry
}: Omit<ErrandEntry, 'key' | 'since'> & { key?: string; since?: number }) {
  const begun = entry.matter === undefined ? undefined : halfDoneAt(entry.matter, parent)
  const turn = Math.max(since, ...read().map((other) => turnOf(other) + 1))
  const left = begun?.state
  const rest = begun?.adds && state !== undefined ? Number(left) - Number(state) : 0
  const reached = begun?.adds ? { state: state ?? left, adds: true } : { state: left ?? state, adds }
  const opened: ErrandEntry = { ...entry, ...reached, ...whose(parent), key, since, turn }
  // First: on a full phone it makes room.
  if (begun) strike(begun)
  store(storedAs(opened), opened)
  if (rest > 0) keepState(entry.matter!, rest, parent, true)
  return opened
}

/** On a full phone it would be forgotten when the app closes. */
export const isSafe = (entry: Entry) => outlastsApp(storedAs(entry))

/** It has counted, and the parent hears of it: by `news`, or as the page shows it. Gives whether they have not before. */
export function close(entry: ErrandEntry, news?: News) {
  const isNews = isOpen(entry)
  if (news || isPurchase(entry)) change(entry, { told: Date.now(), news })
  else removeStored(storedAs(entry))
  return isNews
}

/** Ended ones of which whoever uses the phone has still to read. */
export const unreadErrands = () =>
  read()
    .filter(isErrand)
    .filter((entry) => isOwn(entry) && entry.news)

export function markRead(entry: ErrandEntry) {
  if (isPurchase(entry) && entry.news?.hasCounted) change(entry, { news: undefined })
  else removeStored(storedAs(entry))
}

const isKnownToHaveCounted = (entry?: ErrandEntry) => isClosed(entry) && entry?.news?.hasCounted !== false

/** The parent has been told that it has counted. */
export const isTold = (entry: ErrandEntry) => isKnownToHaveCounted(find(entry))

/** Purchases there that have counted, as the parent was told; not in the future, which lies behind a clock that was set back. */
export const toldPurchases = (url: string) =>
  read()
    .filter(isErrand)
    .filter((entry) => isOwn(entry) && entry.request.url === url && isKnownToHaveCounted(entry) && entry.told! <= Date.now())

/** Does nothing once it has been removed. */
export function change(entry: ErrandEntry, changes: Partial<ErrandEntry>) {
  const stored = find(entry)
  if (stored) store(storedAs(entry), { ...stored, ...changes })
}

/** Writes it down once more, should it have been struck off too early. */
export function reopen(entry: ErrandEntry) {
  if (!isOpen(entry)) store(storedAs(entry), entry)
}

/** The server has said no: finished work is half-done again, unless it has been begun anew. Sums add up. */
export function refuse(entry: ErrandEntry, news?: News) {
  const { matter, state, adds, parent } = entry
  if (!isOpen(entry)) return
  if (news) change(entry, { told: Date.now(), news })
  else strike(entry)
  if (matter === undefined) return
  const left = leftAt(matter, parent)
  const isNewer = (other: Entry) => isErrand(other) && other.matter === matter && other.parent === parent && turnOf(other) > turnOf(entry)
  const isFinishedAnew = read().some(isNewer)
  if (adds) keepState(matter, Number(state ?? 0) + Number(left ?? 0), parent, true)
  else if (left === undefined && !isFinishedAnew) keepState(matter, state, parent)
}
