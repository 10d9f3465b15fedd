import { fieldsOf, isRecord } from '@/http/fields'
import { getHttpRejectMessage, isServerError, refusalOf } from '@/http/messages'
import { topPage } from '@/phone/pages'
import { hideToast, screen, toast } from '@/phone/screen'
import { pause } from '@/shared/time/pause'
import { useUserStore } from '@/store/user'
import {
  isFromCurrentParent,
  isWork,
  markAsRead,
  recordRefusal,
  recordSuccess,
  unreadErrands,
  updateEntry,
  type ErrandEntry,
  type OutcomeMessage,
} from './journal'

/*
 * Messages that tell a parent what became of an errand. They are shown as toasts. The journal keeps each message until it was on the
 * screen long enough: the parent may be looking at another app, their login may expire, or the app may be closed.
 */

export const unansweredTextOf = (name: string) => `${name}还没有结果，\n联网后会自动确认`

/** Whether the parent who sent the errand is signed in and looks at the app. */
export const canNotify = (entry: ErrandEntry) => isFromCurrentParent(entry) && !topPage()?.hidden

/** How long a message stays before the next one replaces it. A long one takes more time to read. */
const durationOf = ({ text }: OutcomeMessage) => Math.min(Math.max(1500, text.length * 100), 4000)
/** If another toast replaces a message before this time, the message counts as unread, and is shown again. */
const MIN_READING_TIME = 800

const shownAtByKey = new Map<string, number>()
/** Returns the time at which this window last showed the message about an errand, or undefined if it never did. */
export const shownAt = ({ key }: ErrandEntry) => shownAtByKey.get(key)

/**
 * Key of the successful purchase that the form on the screen still shows. Its message is "支付成功" (paid), while that of any other is
 * "上一笔支付已成功" (the previous payment has succeeded).
 */
let keyInForm: string | undefined

async function showMessage(entry: ErrandEntry) {
  const { text, isSuccess } = entry.message!
  const duration = durationOf(entry.message!)
  // Store the time at which the parent is told. `assertNoSuccessSince` compares it with that of their first tap on a new purchase.
  updateEntry(entry, { closedAt: Date.now() })
  toast(entry.key === keyInForm ? `${entry.name}成功` : text, { icon: isSuccess ? 'success' : 'none', duration })
  shownAtByKey.set(entry.key, Date.now())
  const shownToast = screen.toast
  await pause(MIN_READING_TIME)
  const isRead = screen.toast === shownToast && canNotify(entry)
  await pause(duration - MIN_READING_TIME)
  if (isRead) markAsRead(entry)
}

let showing: Promise<void> | undefined

async function showMessages() {
  try {
    for (let [next] = unreadErrands(); next && canNotify(next); [next] = unreadErrands()) {
      // A message must not replace a toast of the page: wait until that one has gone.
      if (screen.toast) await pause(100)
      else await showMessage(next)
      keyInForm = undefined
    }
  } finally {
    showing = undefined
  }
}

/** Shows all unread messages, one after the other. Resolves when they are read, or when the parent has left the app or signed out. */
export const showUnreadMessages = () => (showing ??= Promise.resolve().then(showMessages))

/** Records that an errand has succeeded, and tells the parent. `isInForm`: the form on the screen still shows this purchase. */
export function notifySuccess(entry: ErrandEntry, isInForm = false) {
  if (isInForm && !showing) keyInForm = entry.key
  recordSuccess(entry, { text: isWork(entry) ? `${entry.name}成功` : `上一笔${entry.name}已成功`, isSuccess: true })
  void showUnreadMessages()
  void useUserStore().refreshUserInfo()
}

/** Thrown for an errand without an answer that can't be sent again. It counts as refused, although it may have succeeded. */
export const UNCONFIRMED = refusalOf({ message: '没有得到确认' })

/** A longer reason of the server is a technical one, and is left out. */
const MAX_REASON_LENGTH = 30

/** Returns the message after a failure after which nobody knows whether the errand was executed. */
function unconfirmedTextOf(name: string, failure?: unknown) {
  const reason = isServerError(failure) && isRecord(fieldsOf(failure).data) ? getHttpRejectMessage(failure, '') : ''
  return `${name}没有得到确认${reason && reason.length <= MAX_REASON_LENGTH ? `（${reason}）` : ''}，\n重试前请先查看记录`
}

/** Records that an errand was refused, and tells the parent. `failure` is the server's refusal, or `UNCONFIRMED`. */
export function notifyRefusal(entry: ErrandEntry, failure: unknown, unconfirmedText = unconfirmedTextOf(entry.name)) {
  // Unconfirmed work counts as failed, as the child can hand it in again.
  const isUnconfirmed = failure === UNCONFIRMED && !isWork(entry)
  const text = isUnconfirmed ? unconfirmedText : `${entry.name}没有成功`
  // Orders to be paid outside the app (with an `orderId`) fail only if the parent has not paid. They know that: no message.
  recordRefusal(entry, entry.orderId === undefined ? { text, isSuccess: false } : undefined, isUnconfirmed)
  void showUnreadMessages()
}

/** Called after a failure after which nobody knows whether the errand was executed, if it can't be sent again. */
export function notifyUnconfirmed(entry: ErrandEntry, failure: unknown) {
  // The message contains the server's reason, and replaces the toast with it.
  hideToast()
  notifyRefusal(entry, UNCONFIRMED, unconfirmedTextOf(entry.name, failure))
}
