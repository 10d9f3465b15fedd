import { isRefusal } from '@/http/messages'
import type { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { findOutcome, isBeingSent, mustPause, savesBeingSent, sendProgress } from './delivery'
import {
  addErrand,
  ageOf,
  claimEntries,
  isFromCurrentParent,
  isPending,
  isPersisted,
  pendingErrands,
  progressEntries,
  recordSuccess,
  removeEntry,
  restoreEntry,
  type ErrandEntry,
} from './journal'
import { canNotify, notifyRefusal, notifySuccess, showUnreadMessages } from './news'

/*
 * Finds out what became of each errand, and tells the parent. As long as the page that has sent the errand is open, that page shows
 * the outcome. Otherwise, a message does.
 */

/** By idempotency key, the page that has sent an errand. */
const sendingPages = new Map<string, Lifetime>()
export const setSendingPage = ({ key }: ErrandEntry, page: Lifetime) => void sendingPages.set(key, page)
export const isSendingPage = (page: Lifetime, { key }: ErrandEntry) => sendingPages.get(key) === page
const isPageClosed = ({ key }: ErrandEntry) => !sendingPages.get(key)?.alive

/**
 * Writes and returns an entry for an errand that is about to be sent, or for an order that the parent is about to pay outside the
 * app (with its `orderId`). If the phone's storage is full, shows a toast and throws: the entry would be lost when the app is
 * closed.
 */
export function persistErrand(fields: Parameters<typeof addErrand>[0]) {
  const entry = addErrand(fields)
  if (isPersisted(entry)) return entry
  removeEntry(entry)
  toast('手机存储空间已满，请清理后再试')
  throw new Error('the storage is full')
}

/** Called once for each errand that has succeeded: completes its reward task, if it has one. */
function handleSuccess({ key, task }: ErrandEntry) {
  sendingPages.delete(key)
  if (task) void tryCompleteTaskByCode(task)
}

/**
 * Shows a message about a successful errand, unless its outcome is already recorded, or the parent doesn't look at the app.
 * `isInForm`: the form on the screen still shows this purchase.
 */
export function notifySuccessOnce(entry: ErrandEntry, isInForm?: boolean) {
  if (!canNotify(entry) || !isPending(entry)) return
  notifySuccess(entry, isInForm)
  handleSuccess(entry)
}

/** By idempotency key, the pages that will show the success of an errand as soon as the parent looks at them. */
const waitingPages = new Map<string, Page>()
const isShownByPage = ({ key }: ErrandEntry) => waitingPages.get(key)?.hidden === false

/**
 * Resolves when the parent looks at the page. Resolves at once if the page is visible or already closed. Never resolves if a hidden page is
 * closed later.
 */
export const whenVisible = (page: Page) =>
  new Promise<void>((resolve) => void (page.alive && page.hidden ? page.onShow(resolve) : resolve()))

/**
 * Waits until the parent looks at the page that has sent a successful errand, and records the success.
 *
 * - Resolves with true if the page must now show the success.
 * - Resolves with false if the page was closed before the call, or if the parent is no longer signed in.
 * - Never resolves if the page is hidden now, and is closed before the parent sees it again.
 *
 * Unless it resolves with true, the parent reads a message instead.
 */
export async function recordSuccessWhenVisible(entry: ErrandEntry, page: Page) {
  // The errand must be pending until the parent looks at the page: if the page is closed before, `resolveErrands` finds the errand and
  // shows a message.
  if (page.alive && page.hidden) restoreEntry(entry)
  waitingPages.set(entry.key, page)
  await whenVisible(page)
  waitingPages.delete(entry.key)
  const canShow = page.alive && isFromCurrentParent(entry)
  if (!canShow) notifySuccessOnce(entry)
  else if (recordSuccess(entry)) handleSuccess(entry)
  return canShow
}

/**
 * Finds out what became of an errand and tells the parent: of a success by `notify`, of a refusal by a message. Resolves with whether
 * the errand has succeeded.
 */
async function resolveAndNotify(entry: ErrandEntry, notify: (entry: ErrandEntry) => unknown) {
  if (await mustPause(entry)) return false
  try {
    await findOutcome(entry)
  } catch (failure) {
    // If the errand is no longer pending, the page that has sent it, or another window, has told the parent.
    if (isRefusal(failure) && canNotify(entry) && isPending(entry)) notifyRefusal(entry, failure)
    return false
  }
  if (canNotify(entry)) notify(entry)
  return true
}

/** For this time, the app looks up every minute whether an order was paid. */
const ORDER_LOOKUP_WINDOW = 10 * 60_000
const isFollowed = (entry: ErrandEntry) => entry.orderId === undefined || ageOf(entry) < ORDER_LOOKUP_WINDOW

/**
 * Shows unread messages. Then finds out what became of pending errands, and tells the parent. Resolves with whether any errand has
 * succeeded, or any progress that was being sent has reached the server.
 *
 * - With `url`: checks the errands sent there, including orders that are paid outside the app. Leaves an errand to its open page if that is
 *   just sending it or about to show its success.
 * - Without `url`: checks only errands whose page is closed, and no old orders. The app calls this every minute, and would ask about an
 *   unpaid order for a whole day.
 */
export async function resolveErrands(url?: string, notify: (entry: ErrandEntry) => unknown = (entry) => notifySuccessOnce(entry)) {
  claimEntries()
  void showUnreadMessages()
  const isDue = (entry: ErrandEntry) => isPageClosed(entry) || (!!url && !isBeingSent(entry) && !isShownByPage(entry))
  const due = pendingErrands(url).filter((entry) => isDue(entry) && (url || isFollowed(entry)))
  return (await Promise.all([...savesBeingSent(url), ...due.map((entry) => resolveAndNotify(entry, notify))])).includes(true)
}

/** Called when the app starts. Looks up all unpaid orders: the parent may have paid in WeChat or in the browser after closing the app. */
export function resolveOrders() {
  const urls = pendingErrands().flatMap(({ orderId, request }) => (orderId === undefined ? [] : request.url))
  for (const url of new Set(urls)) void resolveErrands(url)
}

/** Sends the pending errands of closed pages, and all stored progress. Does not look up old orders: see `resolveOrders`. */
export function sendPending() {
  void resolveErrands()
  for (const { workId } of progressEntries()) void sendProgress(workId)
}
