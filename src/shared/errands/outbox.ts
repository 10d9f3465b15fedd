import type { ErrandRequest } from '@/api/errand'
import { fieldsOf, isRecord } from '@/http/fields'
import { isRefusal } from '@/http/messages'
import type { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { deliver, isUnderWay, save, savesUnderWay } from './delivery'
import { claim, close, isOpen, isOwn, isSafe, open, openErrands, ownHalfDone, reopen, strike, type Errand } from './journal'
import { hears, showNews, tellRefusal, tellSuccess } from './news'

/* Finds out what became of the errands that were left, and tells the parent. */

/** As plain JSON, in which what is undefined is missing. */
const plain = <T>(value: T) => JSON.parse(JSON.stringify(value)) as T

export function describe({ url, data, query }: ErrandRequest) {
  const withoutPassword = <Sent>(sent: Sent) => (isRecord(sent) && !Array.isArray(sent) ? { ...sent, payPassword: undefined } : sent)
  return {
    request: plain<ErrandRequest>({ url, data: withoutPassword(data), query: withoutPassword(query) }),
    asks: 'payPassword' in { ...fieldsOf(data), ...fieldsOf(query) },
  }
}

/** The page that answers for an errand, as long as it lives: there the parent can try again. */
const owners = new Map<string, Lifetime>()
export const own = ({ key }: Errand, page: Lifetime) => void owners.set(key, page)
export const isOwner = (page: Lifetime, { key }: Errand) => owners.get(key) === page
const isLeft = ({ key }: Errand) => !owners.get(key)?.alive

/** Money moves only once the phone has it in writing. */
export function openInWriting(errand: Parameters<typeof open>[0]) {
  const opened = open(errand)
  if (isSafe(opened)) return opened
  strike(opened)
  toast('手机存储空间已满，请清理后再试')
  throw new Error('no room')
}

/** It has counted: no page answers for it any more, and neither does its reward task wait. */
function complete({ key, task }: Errand) {
  owners.delete(key)
  if (task) void tryCompleteTaskByCode(task)
}

/** Tells that it has counted, unless they have heard of it. */
export function tellEarlier(errand: Errand, isThis?: boolean) {
  if (!hears(errand) || !isOpen(errand)) return
  tellSuccess(errand, isThis)
  complete(errand)
}

/** Pages that wait to be looked at, and then show by themselves what has counted. */
const waiting = new Map<string, Page>()
const isBeingShown = ({ key }: Errand) => waiting.get(key)?.hidden === false

/** Resolves once somebody looks at the page; never, should it close while it is hidden. */
export const seen = (page: Page) => new Promise<void>((resolve) => void (page.alive && page.hidden ? page.onShow(resolve) : resolve()))

/**
 * It has counted: ends it once the parent looks at its page, which then shows that. Should they never come back to the
 * page, it stays open, and they are told elsewhere. Gives whether the page is still there.
 */
export async function conclude(errand: Errand, page: Page) {
  // Another window may have asked too early, and said that it had failed.
  if (page.alive && page.hidden) reopen(errand)
  waiting.set(errand.key, page)
  await seen(page)
  waiting.delete(errand.key)
  const isThere = page.alive && isOwn(errand)
  if (!isThere) tellEarlier(errand)
  else if (close(errand)) complete(errand)
  return isThere
}

/** Waits for its outcome, and tells it. Gives whether it has counted. */
async function settle(errand: Errand, tell: (errand: Errand) => unknown) {
  try {
    await deliver(errand)
  } catch (failure) {
    // Whoever strikes it off tells it: that may have been another window, or the page that has sent it.
    if (isRefusal(failure) && hears(errand) && isOpen(errand)) tellRefusal(errand)
    return false
  }
  if (hears(errand)) tell(errand)
  return true
}

/**
 * Tells what is unread; then finds out, and tells, what became of the errands that no page answers for; with `url`, of those sent there. Gives whether
 * any has counted. Orders that wait for their payment may do so for long: only by their `url` are they asked for.
 */
export async function settleErrands(url?: string, tell: (errand: Errand) => unknown = (errand) => tellEarlier(errand)) {
  claim()
  void showNews()
  const isDue = (errand: Errand) => isLeft(errand) || (!!url && !isUnderWay(errand) && !isBeingShown(errand))
  const due = openErrands(url).filter((errand) => isDue(errand) && (url || errand.orderId === undefined))
  return (await Promise.all([...savesUnderWay(url), ...due.map((errand) => settle(errand, tell))])).includes(true)
}

/** Whatever was still open when a page, or the app, was left. */
export function sendOpen() {
  void settleErrands()
  for (const { matter } of ownHalfDone()) void save(matter!)
}
