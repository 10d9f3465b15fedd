import { getCachedUserId } from '@/api/student'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { isWork, type Errand } from './journal'

/* What a parent is told of errands. */

/** Told when no answer came. */
export const openText = (name: string) => `${name}还没有结果，联网后会自动确认`

/** As long as it takes to read a toast, in milliseconds. One takes the place of another, so each has the screen for so long. */
export const READ = 1500
let isFreeAt = 0

export function tellNews(text: string, options?: Parameters<typeof toast>[1]) {
  const now = Date.now()
  const at = Math.min(Math.max(now, isFreeAt), now + 2 * READ)
  isFreeAt = at + READ
  if (at === now) return toast(text, options)
  const parent = getCachedUserId()
  setTimeout(() => getCachedUserId() === parent && toast(text, options), at - now)
}

/** Keys of those whose success this window has told. */
const told = new Set<string>()

/** For a parent who no longer waits for it, and may be busy with the next one by now; `isThis`: they still see it before them. */
export function tellSuccess(errand: Errand, isThis = isWork(errand)) {
  if (told.has(errand.key)) return
  told.add(errand.key)
  tellNews(isThis ? `${errand.name}成功` : `上一笔${errand.name}已成功`, { icon: 'success' })
  void useUserStore().refreshUserInfo()
}
