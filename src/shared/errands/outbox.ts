import { sendErrand, type ErrandRequest } from '@/api/errand'
import { fieldsOf, isRecord } from '@/http/fields'
import { isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import type { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { readStoredRecord, store } from '@/phone/storage'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { useUserStore } from '@/store/user'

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
  /** What the parent calls it, before "成功" or "没有成功". */
  name: string
  /** Code of the reward task that it completes. */
  task?: string
  /** The address of the page that sent it. */
  from?: string
  since: number
}

/** Signing out forgets it. */
const STORED = 'OPEN_ERRANDS'
/** Servers forget keys after a day, and what is older would count again. The lists of orders and payments tell of it. */
const LONGEST = 23 * 3600 * 1000

const isOpen = (errand: OpenErrand | null) => isRecord(errand?.request) && Date.now() - errand.since < LONGEST

export const openErrands = () => Object.values(readStoredRecord<OpenErrand[]>(STORED) ?? []).filter(isOpen)
const keep = (errands: OpenErrand[]) => store(STORED, errands)

const forget = ({ key }: OpenErrand) => keep(openErrands().filter((other) => other.key !== key))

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

export function open(errand: Omit<OpenErrand, 'key' | 'since'>) {
  const opened: OpenErrand = { ...errand, key: newKey(), since: Date.now() }
  keep([...openErrands(), opened])
  return opened
}

/** Those on their way, by key. */
const underWay = new Map<string, Promise<unknown>>()
/** The page that answers for an errand, as long as it lives: there the parent can try again. */
const owners = new Map<string, Lifetime>()
export const isOwner = (page: Lifetime, { key }: OpenErrand) => owners.get(key) === page

/** What an earlier visit to this very address sent to `url`, if it is still open: from now on `page` answers for it. */
export function takeUp(url: string, page: Page) {
  const left = openErrands().find(({ request, from }) => request.url === url && from === page.fullPath)
  if (left) owners.set(left.key, page)
  return left
}

/** Its page begins anew when it is opened again. What became of it is found out all the same. */
export const release = ({ key }: OpenErrand) =>
  keep(openErrands().map((errand) => (errand.key === key ? { ...errand, from: undefined } : errand)))

/** Sends it, and forgets it once the server has said yes or no. */
export async function follow<Answer>(errand: OpenErrand, send: () => Promise<Answer>, owner?: Lifetime) {
  if (owner) owners.set(errand.key, owner)
  const sender = session.token()
  const sending = send()
  underWay.set(errand.key, sending)
  const close = () => {
    forget(errand)
    owners.delete(errand.key)
  }
  try {
    const answer = await sending
    // Whoever uses the phone by now has not sent it.
    if (session.token() !== sender) throw new Error('signed out')
    close()
    if (errand.task) void tryCompleteTaskByCode(errand.task)
    return answer
  } catch (failure) {
    if (isRefusal(failure)) close()
    throw failure
  } finally {
    underWay.delete(errand.key)
  }
}

/** What became of it: the answer, or the failure of a request that nobody is told of. */
export const outcomeOf = (errand: OpenErrand) =>
  underWay.get(errand.key) ??
  follow(errand, () => sendErrand(errand.request, errand.key, { hideErrorToast: true, hideBizErrorToast: errand.asks, unanswered: '' }))

/** Told when no answer came. */
export const openText = (name: string) => `${name}还没有结果，联网后会自动确认`

/** For a parent who no longer waits for it. */
export function tellSuccess(text: string) {
  toast(text, { icon: 'success' })
  void useUserStore().refreshUserInfo()
}

/** Gives whether it has counted. */
async function settle(errand: OpenErrand) {
  const sending = underWay.get(errand.key)
  // Whoever follows it already tells its outcome.
  if (sending)
    return sending.then(
      () => true,
      () => false,
    )
  try {
    await outcomeOf(errand)
    tellSuccess(`${errand.name}成功`)
    return true
  } catch (failure) {
    if (isRefusal(failure) && errand.asks) toast(`${errand.name}没有成功`)
    return false
  }
}

/** Finds out, and tells, what became of the errands that no page answers for; with `url`, of those sent there. Gives whether one has counted. */
export async function settleErrands(url?: string) {
  const hasOwner = ({ key }: OpenErrand) => !!owners.get(key)?.alive
  const isDue = (errand: OpenErrand) =>
    url ? errand.request.url === url && !(hasOwner(errand) && underWay.has(errand.key)) : !hasOwner(errand)
  return (await Promise.all(openErrands().filter(isDue).map(settle))).includes(true)
}

addEventListener('online', () => void settleErrands())
