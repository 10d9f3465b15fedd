import { getCachedUserId } from '@/api/student'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { isPurchase, type Errand } from './journal'

/* What a parent is told of errands. */

/** Told when no answer came. */
export const openText = (name: string) => `${name}还没有结果，联网后会自动确认`

/** For a parent who may be busy with the next one by now; `isThis`: they still see it before them. */
export const successOf = (errand: Errand, isThis = !isPurchase(errand)) => (isThis ? `${errand.name}成功` : `上一笔${errand.name}已成功`)

/** As long as it takes to read a toast, in milliseconds. One takes the place of another, so each has the screen for so long. */
export const READ = 1500
let isFreeAt = 0
let latestNews = ''

export function tellNews(text: string, options?: Parameters<typeof toast>[1]) {
  const now = Date.now()
  if (text === latestNews && now < isFreeAt) return
  latestNews = text
  const at = Math.min(Math.max(now, isFreeAt), now + 2 * READ)
  isFreeAt = at + READ
  if (at === now) return toast(text, options)
  const parent = getCachedUserId()
  setTimeout(() => getCachedUserId() === parent && toast(text, options), at - now)
}

/** For a parent who no longer waits for it. */
export function tellSuccess(text: string) {
  tellNews(text, { icon: 'success' })
  void useUserStore().refreshUserInfo()
}
