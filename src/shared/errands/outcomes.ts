import { isRefusal } from '@/http/messages'
import type { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { findOutcome, isBeingSent, savesBeingSent, sendProgress } from './delivery'
import {
  addErrand,
  claimEntries,
  isOwn,
  isPending,
  isPersisted,
  pendingErrands,
  progressEntries,
  recordSuccess,
  removeEntry,
  restoreEntry,
  type ErrandEntry,
} from './journal'
import { canNotify, notifyRefusal, notifySuccess, showUnreadNews } from './news'

/* Finds out what became of each errand, and decides who tells the parent: the page that has sent it, or a message. */

/** By idempotency key, the page that has sent an errand. While it is open, it shows the outcome, and the parent can try again there. */
const sendingPages = new Map<string, Lifetime>()
export const setSendingPage = ({ key }: ErrandEntry, page: Lifetime) => void sendingPages.set(key, page)
export const isSendingPage = (page: Lifetime, { key }: ErrandEntry) => sendingPages.get(key) === page
const isPageClosed = ({ key }: ErrandEntry) => !sendingPages.get(key)?.alive

/**
 * Writes an entry for an errand that is about to be sent, or for an order that the parent is about to pay outside the app (with its
 * `orderId`), and returns it. If the phone's storage is full, it shows a toast and throws: the app would forget the errand when it
 * is closed.
 */
export function persistErrand(fields: Parameters<typeof addErrand>[0]) {
  const entry = addErrand(fields)
  if (isPersisted(entry)) return entry
  removeEntry(entry)
  toast('手机存储空间已满，请清理后再试')
  throw new Error('the storage is full')
}

/** Completes the reward task of an errand that has succeeded. Called once for each. */
function finish({ key, task }: ErrandEntry) {
  sendingPages.delete(key)
  if (task) void tryCompleteTaskByCode(task)
}

/** Tells the parent of a success, unless they have read of it or don't look at the app. `isInForm`: see `notifySuccess`. */
export function notifySuccessOnce(entry: ErrandEntry, isInForm?: boolean) {
  if (!canNotify(entry) || !isPending(entry)) return
  notifySuccess(entry, isInForm)
  finish(entry)
}

/** By idempotency key, the hidden pages that will show a success as soon as the parent looks at them. */
const waitingPages = new Map<string, Page>()
const isShownByPage = ({ key }: ErrandEntry) => waitingPages.get(key)?.hidden === false

/** Resolves when the parent looks at the page, or at once if it is closed. Stays pending if the page closes while it is hidden. */
export const whenVisible = (page: Page) =>
  new Promise<void>((resolve) => void (page.alive && page.hidden ? page.onShow(resolve) : resolve()))

/**
 * Closes a successful errand as soon as the parent looks at the page that has sent it. Resolves with true: the page then shows the
 * success. Resolves with false if the page was already closed, or if the parent is no longer signed in. Never resolves if the page
 * is closed while it is hidden.
 *
 * Where the page can't show the success, a message does, once the parent who sent the errand is signed in and looks at the app.
 */
export async function closeWhenVisible(entry: ErrandEntry, page: Page) {
  // While this waits, the errand must be pending: if the page closes, another one tells the parent.
  if (page.alive && page.hidden) restoreEntry(entry)
  waitingPages.set(entry.key, page)
  await whenVisible(page)
  waitingPages.delete(entry.key)
  const canShow = page.alive && isOwn(entry)
  if (!canShow) notifySuccessOnce(entry)
  else if (recordSuccess(entry)) finish(entry)
  return canShow
}

/** Finds out what became of an errand and tells the parent. `notify` does so for a success. Resolves with whether it has succeeded. */
async function resolveAndNotify(entry: ErrandEntry, notify: (entry: ErrandEntry) => unknown) {
  try {
    await findOutcome(entry)
  } catch (failure) {
    // Another window, or the page that has sent it, may have closed the entry and told the parent.
    if (isRefusal(failure) && canNotify(entry) && isPending(entry)) notifyRefusal(entry)
    return false
  }
  if (canNotify(entry)) notify(entry)
  return true
}

/**
 * Shows unread messages. Sends the pending errands whose page is closed, and tells the parent what became of them. Resolves
 * with whether any has succeeded, or any progress has arrived.
 *
 * With `url`, it does so for all errands sent there, also for those of open pages and for unpaid orders. Without it, it leaves
 * orders out: they may stay unpaid for a day, and would be looked up every minute.
 */
export async function resolveErrands(url?: string, notify: (entry: ErrandEntry) => unknown = (entry) => notifySuccessOnce(entry)) {
  claimEntries()
  void showUnreadNews()
  const isDue = (entry: ErrandEntry) => isPageClosed(entry) || (!!url && !isBeingSent(entry) && !isShownByPage(entry))
  const due = pendingErrands(url).filter((entry) => isDue(entry) && (url || entry.orderId === undefined))
  return (await Promise.all([...savesBeingSent(url), ...due.map((entry) => resolveAndNotify(entry, notify))])).includes(true)
}

/** Looks up all unpaid orders when the app starts: after leaving the app, the parent may have paid in WeChat or in the browser. */
export function resolveOrders() {
  const urls = pendingErrands().flatMap(({ orderId, request }) => (orderId === undefined ? [] : request.url))
  for (const url of new Set(urls)) void resolveErrands(url)
}

/** Sends the pending errands of closed pages, and all stored progress. For orders, see `resolveOrders`. */
export function sendPending() {
  void resolveErrands()
  for (const { workId } of progressEntries()) void sendProgress(workId)
}
