import { topPage } from '@/phone/pages'
import { screen, toast } from '@/phone/screen'
import { pause } from '@/shared/time/pause'
import { useUserStore } from '@/store/user'
import { change, close, isOwn, isTooOld, isWork, markRead, refuse, unreadErrands, type ErrandEntry } from './journal'

/*
 * What a parent is told of errands. The journal keeps the news until they can have read it: they may look at another
 * app, their login may expire, or the app may close.
 */

/** Told when no answer came. */
export const openText = (name: string) => `${name}还没有结果，\n联网后会自动确认`

/** Behind another app nobody reads anything. */
export const hears = (entry: ErrandEntry) => isOwn(entry) && !topPage()?.hidden

/** One toast takes the place of another, so each piece of news has the screen for so long, in milliseconds. */
const READ = 1500
/** What was covered before has not been seen. */
const SEEN = 800

const shown = new Map<string, number>()
/** When this window has shown the news of it, if ever. */
export const shownAt = ({ key }: ErrandEntry) => shown.get(key)

/** The errand that the parent has before them at this moment. */
let present: string | undefined

async function show(entry: ErrandEntry) {
  const { text, hasCounted } = entry.news!
  change(entry, { told: Date.now() })
  toast(entry.key === present ? `${entry.name}成功` : text, { icon: hasCounted ? 'success' : 'none' })
  shown.set(entry.key, Date.now())
  const mine = screen.toast
  await pause(SEEN)
  const isSeen = screen.toast === mine && hears(entry)
  await pause(READ - SEEN)
  if (isSeen) markRead(entry)
}

let showing: Promise<void> | undefined

async function showAll() {
  try {
    for (let [next] = unreadErrands(); next && hears(next); [next] = unreadErrands()) {
      // Whatever else is being told has its time, too.
      if (screen.toast) await pause(100)
      else await show(next)
      present = undefined
    }
  } finally {
    showing = undefined
  }
}

/** Shows whatever is unread. Resolves once it has been read, or nobody is there any more. */
export const showNews = () => (showing ??= Promise.resolve().then(showAll))

/** For a parent who no longer waits for it, and may be busy with the next one by now; `isThis`: they still see it before them. */
export function tellSuccess(entry: ErrandEntry, isThis = false) {
  if (isThis && !showing) present = entry.key
  close(entry, { text: isWork(entry) ? `${entry.name}成功` : `上一笔${entry.name}已成功`, hasCounted: true })
  void showNews()
  void useUserStore().refreshUserInfo()
}

/** The server has said no. */
export function tellRefusal(entry: ErrandEntry) {
  // After a day nobody can say whether a gift was made, or received.
  const text = entry.name + (isTooOld(entry) && !isWork(entry) ? '没有得到确认' : '没有成功')
  // That nobody has paid an order is no news.
  refuse(entry, entry.orderId === undefined ? { text, hasCounted: false } : undefined)
  void showNews()
}
