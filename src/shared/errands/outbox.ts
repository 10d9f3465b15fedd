import { sendErrand, type ErrandRequest } from '@/api/errand'
import type { PaymentId } from '@/api/payments'
import { fieldsOf, isRecord } from '@/http/fields'
import { isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import type { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getStored, readStoredRecord, store } from '@/phone/storage'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { useUserStore } from '@/store/user'
import { paymentOf } from './orderPayment'

/*
 * What moves money or coins, or hands in finished work, is kept on the phone from the moment it is sent
 * until its outcome is known. So a lost reply is followed up after the page, and the app, have been left.
 */

export interface OpenErrand {
  key: string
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
  /** The address of the page that sent it. */
  from?: string
  /** How far the work had come before it was finished: a refusal gives it back. */
  halfDone?: { place: string; state: unknown }
  since: number
}

/** Signing out forgets it. */
const STORED = 'OPEN_ERRANDS'
/** Servers forget keys after a day, and what is older would count again. The lists of orders and payments tell of it. */
const LONGEST = 23 * 3600 * 1000

const isOpen = (errand: OpenErrand | null) => isRecord(errand?.request) && Date.now() - errand.since < LONGEST

/** With `url`, only those that go there. */
export const openErrands = (url?: string) =>
  Object.values(readStoredRecord<OpenErrand[]>(STORED) ?? []).filter((errand) => isOpen(errand) && (!url || errand.request.url === url))
const keep = (errands: OpenErrand[]) => store(STORED, errands)

export function forget({ key }: OpenErrand) {
  keep(openErrands().filter((other) => other.key !== key))
  owners.delete(key)
}

/** As plain JSON, in which what is undefined is missing. */
const plain = <T>(value: T) => JSON.parse(JSON.stringify(value)) as T

export function describe({ url, data, query }: ErrandRequest) {
  const withoutPassword = <Sent>(sent: Sent) => (isRecord(sent) && !Array.isArray(sent) ? { ...sent, payPassword: undefined } : sent)
  return {
    request: plain<ErrandRequest>({ url, data: withoutPassword(data), query: withoutPassword(query) }),
    asks: 'payPassword' in { ...fieldsOf(data), ...fieldsOf(query) },
  }
}

export const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

export function open(errand: Omit<OpenErrand, 'key' | 'since'> & { key?: string }) {
  const opened: OpenErrand = { ...errand, key: errand.key ?? newKey(), since: Date.now() }
  keep([...openErrands().filter(({ key }) => key !== opened.key), opened])
  return opened
}

/** Those on their way, by key. */
const underWay = new Map<string, Promise<unknown>>()
/** Whoever follows it tells its outcome. */
export const isFollowed = ({ key }: OpenErrand) => underWay.has(key)
/** The page that answers for an errand, as long as it lives: there the parent can try again. */
const owners = new Map<string, Lifetime>()
export const isOwner = (page: Lifetime, { key }: OpenErrand) => owners.get(key) === page

/** What an earlier visit to this very address sent to `url`, if it is still open: from now on `page` answers for it. */
export function takeUp(url: string, page: Page) {
  const left = openErrands(url).find(({ from }) => from === page.fullPath)
  if (left) owners.set(left.key, page)
  return left
}

/** Its page begins anew when it is opened again. What became of it is found out all the same. */
export const release = ({ key }: OpenErrand) =>
  keep(openErrands().map((errand) => (errand.key === key ? { ...errand, from: undefined } : errand)))

/** Unless the work has been begun anew. */
function giveBack({ halfDone }: OpenErrand) {
  if (halfDone && getStored(halfDone.place) === undefined) store(halfDone.place, halfDone.state)
}

/** Sends it, and forgets it once the server has said yes or no. */
export async function follow<Answer>(errand: OpenErrand, send: () => Promise<Answer>, owner?: Lifetime) {
  if (owner) owners.set(errand.key, owner)
  const sender = session.token()
  const sending = send()
  underWay.set(errand.key, sending)
  try {
    const answer = await sending
    // Whoever uses the phone by now has not sent it.
    if (session.token() !== sender) throw new Error('signed out')
    forget(errand)
    if (errand.task) void tryCompleteTaskByCode(errand.task)
    return answer
  } catch (failure) {
    if (isRefusal(failure)) {
      forget(errand)
      if (session.token() === sender) giveBack(errand)
    }
    throw failure
  } finally {
    underWay.delete(errand.key)
  }
}

const askAgain = ({ request, key, asks, orderId }: OpenErrand) =>
  orderId === undefined ? sendErrand(request, key, { hideErrorToast: true, hideBizErrorToast: asks, unanswered: '' }) : paymentOf(orderId)

/** What became of it: the answer, or the failure of a request that nobody is told of. */
export const outcomeOf = (errand: OpenErrand): Promise<unknown> => underWay.get(errand.key) ?? follow(errand, () => askAgain(errand))

/** Takes money or coins from the parent, unlike finished work. */
export const isPurchase = ({ asks, orderId }: OpenErrand) => asks || orderId !== undefined

/** Told when no answer came. */
export const openText = (name: string) => `${name}还没有结果，联网后会自动确认`

/** For a parent who no longer waits for it. */
export function tellSuccess(text: string) {
  toast(text, { icon: 'success' })
  void useUserStore().refreshUserInfo()
}

/** That it has counted, told to a parent who may be busy with the next one by now. */
export const tellEarlier = (errand: OpenErrand) => tellSuccess(isPurchase(errand) ? `上一笔${errand.name}已成功` : `${errand.name}成功`)

/** A page with a form from which errands are sent. */
export interface Sender {
  page: Lifetime
  /** Whether the form still shows what was sent. */
  shows(errand: OpenErrand): boolean
}

/** Waits for its outcome, and tells it. Gives nothing unless it has counted. `isThis`: it is what the form of `sender` shows. */
async function settle(errand: OpenErrand, sender?: Sender) {
  const isTold = isFollowed(errand)
  const isOwn = !!sender && isOwner(sender.page, errand)
  try {
    await outcomeOf(errand)
  } catch (failure) {
    if (!isTold && isRefusal(failure) && errand.asks) toast(`${errand.name}没有成功`)
    return
  }
  const isThis = isOwn && sender.shows(errand)
  if (isThis) tellSuccess(`${errand.name}成功`)
  else if (!isTold) tellEarlier(errand)
  return { errand, isThis }
}

/**
 * Finds out, and tells, what became of the errands that no page answers for; with `url`, of those sent there. Gives those
 * that have counted. Orders that wait for their payment may do so for long: only by their `url` are they asked for.
 */
export async function settleEach(url?: string, sender?: Sender) {
  const hasOwner = ({ key }: OpenErrand) => !!owners.get(key)?.alive
  const isDue = (errand: OpenErrand) =>
    url ? !(hasOwner(errand) && isFollowed(errand)) : !hasOwner(errand) && errand.orderId === undefined
  const due = openErrands(url).filter(isDue)
  const outcomes = await Promise.all(due.map((errand) => settle(errand, sender)))
  return outcomes.filter((outcome) => outcome !== undefined)
}

/** The same for whoever only needs to know whether one has counted. */
export const settleErrands = async (url?: string) => (await settleEach(url)).length > 0

addEventListener('online', () => void settleErrands())
