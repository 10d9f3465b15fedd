import { topPage } from '@/phone/pages'
import { screen, toast } from '@/phone/screen'
import { pause } from '@/shared/time/pause'
import { useUserStore } from '@/store/user'
import {
  isKeyExpired,
  isOwn,
  isWork,
  markRead,
  recordRefusal,
  recordSuccess,
  unreadErrands,
  updateEntry,
  type ErrandEntry,
} from './journal'

/*
 * Messages that tell a parent what became of an errand. The journal keeps each one until it was on the screen long enough:
 * the parent may be looking at another app, their login may expire, or the app may be closed.
 */

export const unansweredTextOf = (name: string) => `${name}还没有结果，\n联网后会自动确认`

/** Whether the parent who sent the errand is signed in and looks at the app. */
export const canNotify = (entry: ErrandEntry) => isOwn(entry) && !topPage()?.hidden

/** How long a message stays before the next one replaces it. */
const MESSAGE_DURATION = 1500
/** A message that another toast replaces earlier counts as unread. */
const MIN_READING_TIME = 800

const shownAtByKey = new Map<string, number>()
/** Returns the time at which this window last showed the message of an errand, or undefined if it has not. */
export const shownAt = ({ key }: ErrandEntry) => shownAtByKey.get(key)

/** Key of a successful purchase that the form on the screen still shows. Its message is "支付成功", that of others "上一笔支付已成功". */
let keyInForm: string | undefined

async function showMessage(entry: ErrandEntry) {
  const { text, isSuccess } = entry.news!
  // Other windows compare this time with the parent's first tap on another purchase: see `assertNoSuccessSince`.
  updateEntry(entry, { closedAt: Date.now() })
  toast(entry.key === keyInForm ? `${entry.name}成功` : text, { icon: isSuccess ? 'success' : 'none' })
  shownAtByKey.set(entry.key, Date.now())
  const message = screen.toast
  await pause(MIN_READING_TIME)
  const isRead = screen.toast === message && canNotify(entry)
  await pause(MESSAGE_DURATION - MIN_READING_TIME)
  if (isRead) markRead(entry)
}

let showing: Promise<void> | undefined

async function showMessages() {
  try {
    for (let [next] = unreadErrands(); next && canNotify(next); [next] = unreadErrands()) {
      // Any other toast stays for its time, too.
      if (screen.toast) await pause(100)
      else await showMessage(next)
      keyInForm = undefined
    }
  } finally {
    showing = undefined
  }
}

/** Shows all unread messages, one after the other. Resolves when they are read, or when the parent has left. */
export const showUnreadNews = () => (showing ??= Promise.resolve().then(showMessages))

/** Closes a successful errand and tells the parent. `isInForm`: the form on the screen still shows this purchase. */
export function notifySuccess(entry: ErrandEntry, isInForm = false) {
  if (isInForm && !showing) keyInForm = entry.key
  recordSuccess(entry, { text: isWork(entry) ? `${entry.name}成功` : `上一笔${entry.name}已成功`, isSuccess: true })
  void showUnreadNews()
  void useUserStore().refreshUserInfo()
}

/** Closes an errand that the server has refused, and tells the parent. */
export function notifyRefusal(entry: ErrandEntry) {
  // Once the key has expired, the server can't say whether the errand had succeeded.
  const text = entry.name + (isKeyExpired(entry) && !isWork(entry) ? '没有得到确认' : '没有成功')
  // An order that was never paid needs no message.
  recordRefusal(entry, entry.orderId === undefined ? { text, isSuccess: false } : undefined)
  void showUnreadNews()
}
