import { isRefusal } from '@/http/messages'
import type { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { deliver, isUnderWay, save, savesUnderWay } from './delivery'
import { claim, close, isOpen, isOwn, isSafe, open, openErrands, ownHalfDone, reopen, strike, type ErrandEntry } from './journal'
import { hears, showNews, tellRefusal, tellSuccess } from './news'

/* Finds out what became of each errand, and who shows it: the page that has sent it, or the news. */

/** The page that answers for an errand, as long as it lives: there the parent can try again. */
const answering = new Map<string, Lifetime>()
export const answerFor = ({ key }: ErrandEntry, page: Lifetime) => void answering.set(key, page)
export const answersFor = (page: Lifetime, { key }: ErrandEntry) => answering.get(key) === page
const isLeft = ({ key }: ErrandEntry) => !answering.get(key)?.alive

/** Money moves only once the phone has it in writing. */
export function openInWriting(entry: Parameters<typeof open>[0]) {
  const opened = open(entry)
  if (isSafe(opened)) return opened
  strike(opened)
  toast('手机存储空间已满，请清理后再试')
  throw new Error('no room')
}

/** It has counted: no page answers for it any more, and neither does its reward task wait. */
function complete({ key, task }: ErrandEntry) {
  answering.delete(key)
  if (task) void tryCompleteTaskByCode(task)
}

/** Tells that it has counted, unless they have heard of it. */
export function tellEarlier(entry: ErrandEntry, isThis?: boolean) {
  if (!hears(entry) || !isOpen(entry)) return
  tellSuccess(entry, isThis)
  complete(entry)
}

/** Pages that wait to be looked at, and then show by themselves what has counted. */
const waiting = new Map<string, Page>()
const isBeingShown = ({ key }: ErrandEntry) => waiting.get(key)?.hidden === false

/** Resolves once somebody looks at the page; never, should it close while it is hidden. */
export const seen = (page: Page) => new Promise<void>((resolve) => void (page.alive && page.hidden ? page.onShow(resolve) : resolve()))

/**
 * It has counted: ends it once the parent looks at its page, which then shows that. Should they never come back to the
 * page, it stays open, and they are told elsewhere. Gives whether the page is still there.
 */
export async function conclude(entry: ErrandEntry, page: Page) {
  // Another window may have asked too early, and said that it had failed.
  if (page.alive && page.hidden) reopen(entry)
  waiting.set(entry.key, page)
  await seen(page)
  waiting.delete(entry.key)
  const isThere = page.alive && isOwn(entry)
  if (!isThere) tellEarlier(entry)
  else if (close(entry)) complete(entry)
  return isThere
}

/** Waits for its outcome, and tells it. Gives whether it has counted. */
async function settle(entry: ErrandEntry, tell: (entry: ErrandEntry) => unknown) {
  try {
    await deliver(entry)
  } catch (failure) {
    // Whoever strikes it off tells it: that may have been another window, or the page that has sent it.
    if (isRefusal(failure) && hears(entry) && isOpen(entry)) tellRefusal(entry)
    return false
  }
  if (hears(entry)) tell(entry)
  return true
}

/**
 * Tells what is unread; then finds out, and tells, what became of the errands that no page answers for; with `url`, of
 * all that were sent there. Gives whether any has counted, or half-done work has arrived. Orders that wait for their
 * payment may do so for long: only by their `url` are they asked for.
 */
export async function settleErrands(url?: string, tell: (entry: ErrandEntry) => unknown = (entry) => tellEarlier(entry)) {
  claim()
  void showNews()
  const isDue = (entry: ErrandEntry) => isLeft(entry) || (!!url && !isUnderWay(entry) && !isBeingShown(entry))
  const due = openErrands(url).filter((entry) => isDue(entry) && (url || entry.orderId === undefined))
  return (await Promise.all([...savesUnderWay(url), ...due.map((entry) => settle(entry, tell))])).includes(true)
}

/** Whatever was still open when a page, or the app, was left. */
export function sendOpen() {
  void settleErrands()
  for (const { matter } of ownHalfDone()) void save(matter!)
}
