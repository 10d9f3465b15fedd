import type { ErrandRequest } from '@/api/errand'
import type { PaymentId } from '@/api/payments'
import type { Id } from '@/api/records'
import { getCachedUserId } from '@/api/student'
import { session } from '@/http/session'
import { outlastsApp, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'
import { presentSignIn } from '@/store/token'

/*
 * What must neither be lost nor count twice stands here, on the phone, before it is sent: what moves money or coins,
 * and what a child has done.
 *
 * An entry belongs to a parent. For anybody else it is not there, and signing out leaves it alone.
 * It ends with the server's yes or no to this very entry, once the parent can hear of it, and stays until they have read it.
 * Within one matter the entries go to the server one after the other.
 */

/** Half-done work. */
interface Entry {
  key: string
  /** None for a guest, nor while the profile is missing: then `signIn` tells whose it is. */
  parent?: number
  signIn?: number
  /** Such as one level of sentences; from `placeOf` where its half-done state is saved. */
  matter?: string
  /** How far the child has come. */
  state?: unknown
  since: number
  /** Grows with each, also when the clock was set back. */
  turn?: number
}

/** What became of an errand, in the words that the parent has still to read. */
interface News {
  text: string
  hasCounted: boolean
}

/** What must count once. Finished work bears its half-done state for as long as the server may refuse it. */
export interface Errand extends Entry {
  /** Without the pay password: sent again like this it tells what became of the first try, and can't act itself. */
  request: ErrandRequest
  /** A pay password was left out. */
  asks: boolean
  /** It was an order that WeChat or the cashier collects the money for: now it waits for its payment. */
  orderId?: PaymentId
  /** What the parent calls it, before "成功" or "没有成功". */
  name: string
  /** Code of the reward task that it completes. */
  task?: string
  /** The address of the page that handed it in. Finished work always has one, empty when that page shall not go on with it. */
  from?: string
  /** When it ended, and the parent was told. A purchase that has counted is kept for a while, for windows that don't know yet. */
  told?: number
  /** Anything that has ended is kept for as long as this is unread. */
  news?: News
}

/* Each entry is stored under a name of its own, so that no window overwrites what another one has written. */

const STORED = 'JOURNAL '
const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR
/** Servers know the keys of purchases for a day, and what is older would count again. The lists of orders and payments tell of it. */
const LONGEST = 23 * HOUR
/** Those of finished work they know for 30 days: a child may be without a network for a while. */
const LONGEST_WORK = 29 * DAY
/** For so long it waits for a parent who has not come back, and for a server that takes it in. */
const LONGEST_KEPT = 60 * DAY

const isErrand = (entry: Entry): entry is Errand => 'request' in entry
const storedAs = (entry: Entry) => STORED + (isErrand(entry) ? entry.key : `${entry.parent ?? entry.signIn ?? 'guest'} ${entry.matter}`)

export const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')
export const ageOf = ({ since }: Entry) => Date.now() - since
export const isDayOld = (entry: Entry) => ageOf(entry) >= DAY
export const isTooOld = (errand: Errand) => ageOf(errand) >= (isWork(errand) ? LONGEST_WORK : LONGEST)
/** It was written by whoever uses the phone now. After a sign-in that has lost the profile nobody knows who that is. */
export const isOwn = ({ parent }: Entry) => parent === getCachedUserId() && (!!parent || !session.token())

const turnOf = ({ turn, since }: Entry) => turn ?? since

/** Oldest first. */
function read() {
  const names = storedKeys().filter((name) => name.startsWith(STORED))
  const entries = names.flatMap((name) => readStoredRecord<Entry>(name) ?? [])
  return entries.sort((one, other) => turnOf(one) - turnOf(other))
}
const isClosed = (entry?: Entry) => !!entry && isErrand(entry) && entry.told !== undefined
/** Before a sign-in has brought its profile, what others have left without theirs is not its own. */
const belongsTo = (entry: Entry, parent?: number) => entry.parent === parent && (!!parent || entry.signIn === presentSignIn())
const readOwn = (parent = getCachedUserId()) => read().filter((entry) => belongsTo(entry, parent) && !isClosed(entry))

function find<Kind extends Entry>(entry: Kind) {
  const stored = readStoredRecord<Kind>(storedAs(entry))
  return stored?.key === entry.key ? stored : undefined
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
    const { told, news } = entry as Errand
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
    if (!readStoredRecord(storedAs(claimed))) store(storedAs(claimed), claimed)
  }
}

/* Half-done work. */

/** A matter of work: its half-done state is saved by `errand`. */
export const placeOf = ({ url }: { url: string }, id: Id) => `${url} ${id}`

export const ownHalfDone = () => readOwn().filter((entry) => !isErrand(entry))
export const halfDoneAt = (matter: string, parent = getCachedUserId()) =>
  readStoredRecord<Entry>(storedAs({ key: '', ...whose(parent), matter, since: 0 }))

/**
 * What the server may not have yet. To lay it over what the server gives, read it before you ask: it may arrive
 * meanwhile, and still be missing from the answer.
 */
export const leftAt = <State>(matter: string, parent?: number) => halfDoneAt(matter, parent)?.state as State | undefined

/** The newest state takes the place of an older one. */
export function keepState(matter: string, state: unknown, parent = getCachedUserId()) {
  if (JSON.stringify(leftAt(matter, parent)) === JSON.stringify(state)) return
  const entry: Entry = { key: newKey(), ...whose(parent), matter, state, since: Date.now() }
  store(storedAs(entry), entry)
}

export function forget(matter: string) {
  const entry = halfDoneAt(matter)
  if (entry) strike(entry)
}

/* Errands. */

/** Takes money or coins from the parent, unlike finished work. */
export const isPurchase = ({ asks, orderId }: Pick<Errand, 'asks' | 'orderId'>) => asks || orderId !== undefined

/** Finished work. All else was sent from a form, in which the next one may stand by now. */
export const isWork = ({ from }: Errand) => from !== undefined

/** With `url`, only those that go there. */
export const openErrands = (url?: string, parent?: number) =>
  readOwn(parent)
    .filter(isErrand)
    .filter(({ request }) => !url || request.url === url)

/** Finished work of which the server may not know yet: when it hears of that, it forgets how far the work had come. */
export const handedIn = (matter: string, parent?: number) => openErrands(undefined, parent).filter((errand) => errand.matter === matter)

/** Work that is finished takes the place of its half-done state; of seconds only as many as it bears, if it says so. */
export function open({
  key = newKey(),
  parent = getCachedUserId(),
  state,
  ...errand
}: Omit<Errand, 'key' | 'since'> & { key?: string; since?: number }) {
  const begun = errand.matter === undefined ? undefined : halfDoneAt(errand.matter, parent)
  const turn = Math.max(errand.since ?? Date.now(), ...read().map((entry) => turnOf(entry) + 1))
  const left = begun?.state
  const areSeconds = typeof left === 'number' && typeof state === 'number'
  const opened: Errand = { since: Date.now(), turn, state: areSeconds ? state : (left ?? state), ...errand, key, ...whose(parent) }
  // First: on a full phone it makes room.
  if (begun) strike(begun)
  store(storedAs(opened), opened)
  if (areSeconds && left > state) keepState(errand.matter!, left - state, parent)
  return opened
}

/** On a full phone it would be forgotten when the app closes. */
export const isSafe = (entry: Entry) => outlastsApp(storedAs(entry))

/** It has counted, and the parent hears of it: by `news`, or as the page shows it. Gives whether they have not before. */
export function close(errand: Errand, news?: News) {
  const isNews = isOpen(errand)
  if (news || isPurchase(errand)) change(errand, { told: Date.now(), news })
  else removeStored(storedAs(errand))
  return isNews
}

/** Ended ones of which whoever uses the phone has still to read. */
export const unreadErrands = () =>
  read()
    .filter(isErrand)
    .filter((errand) => isOwn(errand) && errand.news)

export function markRead(errand: Errand) {
  if (isPurchase(errand) && errand.news?.hasCounted) change(errand, { news: undefined })
  else removeStored(storedAs(errand))
}

const isKnownToHaveCounted = (errand?: Errand) => isClosed(errand) && errand?.news?.hasCounted !== false

/** The parent has been told that it has counted. */
export const isTold = (errand: Errand) => isKnownToHaveCounted(find(errand))

/** Purchases there that have counted, as the parent was told; not in the future, which lies behind a clock that was set back. */
export const toldPurchases = (url: string) =>
  read()
    .filter(isErrand)
    .filter((errand) => isOwn(errand) && errand.request.url === url && isKnownToHaveCounted(errand) && errand.told! <= Date.now())

/** Does nothing once it has been removed. */
export function change(errand: Errand, changes: Partial<Errand>) {
  const stored = find(errand)
  if (stored) store(storedAs(errand), { ...stored, ...changes })
}

/** Writes it down once more, should it have been struck off too early. */
export function reopen(errand: Errand) {
  if (!isOpen(errand)) store(storedAs(errand), errand)
}

/** The server has said no: finished work is half-done again. Should it have been begun anew, only seconds add up. */
export function refuse(errand: Errand, news?: News) {
  const { matter, state, parent } = errand
  if (!isOpen(errand)) return
  if (news) change(errand, { told: Date.now(), news })
  else strike(errand)
  if (matter === undefined) return
  const left = leftAt(matter, parent)
  const isNewer = (entry: Entry) => isErrand(entry) && entry.matter === matter && entry.parent === parent && turnOf(entry) > turnOf(errand)
  const isFinishedAnew = read().some(isNewer)
  if (typeof state === 'number') keepState(matter, state + Number(left ?? 0), parent)
  else if (left === undefined && !isFinishedAnew) keepState(matter, state, parent)
}
