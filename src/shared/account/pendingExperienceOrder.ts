import { getUnfilledExperienceCourseOrders } from '@/api/parent'
import { getStored, removeStored, store } from '@/phone/storage'
import { useTokenStore } from '@/store/token'
import { useUserStore } from '@/store/user'
import { isUserLoggedInForInviter } from './inviter'

/*
 * A paid trial lesson needs a form from the parent before it can be arranged. The server lists the
 * orders that lack it; a form sent from this phone counts even while the server still lists its order.
 */

const UNFILLED_KEY = 'UNFILLED_EXPERIENCE_ORDER_IDS'
const SUBMITTED_KEY = 'EXPERIENCE_ORDER_SUBMITTED_IDS'
const PENDING_KEY = 'PENDING_EXPERIENCE_ORDER_SUBMIT'
const PAID_ORDER_KEY = 'COURSE_PAY_ORDER_ID'

const textOf = (id: unknown) => String(id ?? '').trim()

/** A list of ids, stored as JSON text or as it is. */
function storedIds(key: string): string[] {
  try {
    const stored = getStored(key)
    const ids: unknown = typeof stored === 'string' ? JSON.parse(stored) : stored
    return Array.isArray(ids) ? ids.map(textOf).filter(Boolean) : []
  } catch {
    return []
  }
}

const isUserLoggedInForPendingCheck = () =>
  !!useTokenStore().updateNowTime().validToken || isUserLoggedInForInviter(useUserStore().userInfo)

/** The orders whose form is missing, as the server has them now, else as it had them last. */
export async function loadUnfilledExperienceOrderIds() {
  try {
    const ids = isUserLoggedInForPendingCheck() ? await getUnfilledExperienceCourseOrders() : []
    store(UNFILLED_KEY, JSON.stringify(ids ?? []))
  } catch (error) {
    console.error('查询待填写体验课订单失败', error)
  }
  return storedIds(UNFILLED_KEY)
}

export const isExperienceOrderSubmitted = (orderId: unknown) => storedIds(SUBMITTED_KEY).includes(textOf(orderId))
export const getPendingExperienceOrderSubmitId = () => textOf(getStored(PENDING_KEY))
export const setPendingExperienceOrderSubmit = (orderId: unknown) => store(PENDING_KEY, textOf(orderId))

export function clearPendingExperienceOrderSubmit() {
  removeStored(PENDING_KEY)
  removeStored(PAID_ORDER_KEY)
}

/** The one order to remind of, or null: the one already waited for before any other. Never rejects. */
export async function resolvePendingExperienceOrderId() {
  const pending = getPendingExperienceOrderSubmitId()
  const open = pending && isExperienceOrderSubmitted(pending) ? [] : await loadUnfilledExperienceOrderIds()
  const waiting = open.filter((id) => !isExperienceOrderSubmitted(id))
  const chosen = waiting.includes(pending) ? pending : waiting[0]
  if (chosen) setPendingExperienceOrderSubmit(chosen)
  else if (pending) clearPendingExperienceOrderSubmit()
  return chosen ?? null
}
