import { getCachedUserId } from '@/api/student'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { change, isPurchase, isTooOld, isWork, refuse, type Errand } from './journal'

/* What a parent is told of errands. */

/** Told when no answer came. */
export const openText = (name: string) => `${name}还没有结果，联网后会自动确认`

/** As long as it takes to read a toast, in milliseconds. One takes the place of another, so each has the screen for so long. */
const READ = 1500
let isFreeAt = 0

/** Gives when it is shown. */
function tellNews(text: string, options?: Parameters<typeof toast>[1]) {
  const now = Date.now()
  const at = Math.min(Math.max(now, isFreeAt), now + 2 * READ)
  isFreeAt = at + READ
  const parent = getCachedUserId()
  if (at === now) toast(text, options)
  else setTimeout(() => getCachedUserId() === parent && toast(text, options), at - now)
  return at
}

/** When this window has told of which success. */
const told = new Map<string, number>()

/** For a parent who no longer waits for it, and may be busy with the next one by now; `isThis`: they still see it before them. */
export function tellSuccess(errand: Errand, isThis = isWork(errand)) {
  if (Date.now() - (told.get(errand.key) ?? 0) < READ) return
  const at = tellNews(isThis ? `${errand.name}成功` : `上一笔${errand.name}已成功`, { icon: 'success' })
  told.set(errand.key, at)
  if (isPurchase(errand)) change(errand, { told: at })
  void useUserStore().refreshUserInfo()
}

/** The server has said no, and the parent hears of it. */
export function tellRefusal(errand: Errand) {
  refuse(errand)
  // That nobody has paid an order is no news, and of old purchases the lists of orders and payments tell.
  if (errand.orderId !== undefined || (errand.asks && isTooOld(errand))) return
  // After a day nobody can say whether a gift was received.
  tellNews(errand.name + (isTooOld(errand) && !isWork(errand) ? '没有得到确认' : '没有成功'))
}
