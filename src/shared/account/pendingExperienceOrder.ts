import { findCourseGoodsOrder } from '@/api/orders'
import { getUnfilledExperienceCourseOrders } from '@/api/parent'
import type { PaymentId } from '@/api/payments'
import { getStored, readStoredRecord, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'
import { useTokenStore } from '@/store/token'
import { useUserStore } from '@/store/user'

/*
 * A paid trial lesson needs a form from the parent before it can be arranged. The server lists the
 * orders that lack it; a form sent from this phone counts even while the server still lists its order.
 */

const UNFILLED_KEY = 'UNFILLED_EXPERIENCE_ORDER_IDS'
const SUBMITTED_KEY = 'EXPERIENCE_ORDER_SUBMITTED_IDS'
const PENDING_KEY = 'PENDING_EXPERIENCE_ORDER_SUBMIT'
const PAID_ORDER_KEY = 'COURSE_PAY_ORDER_ID'
const DRAFT_PREFIX = 'EXPERIENCE_ORDER_FORM_DRAFT_'

const textOf = (id: unknown) => String(id ?? '').trim()

/** A list of ids, stored as JSON text or as it is. */
function storedIds(key: string): string[] {
  const ids = readStoredRecord(key)
  return Array.isArray(ids) ? ids.map(textOf).filter(Boolean) : []
}

/* The orders whose form is missing. */

let unfilled: string[] = []
const knownUnfilled = () => (unfilled.length ? unfilled : storedIds(UNFILLED_KEY))

export function isUserLoggedInForPendingCheck() {
  const { userId, phone, mobile } = useUserStore().userInfo
  return !!useTokenStore().updateNowTime().validToken || (userId ?? -1) !== -1 || !!(textOf(phone) || textOf(mobile))
}

/** With `force`, or when none are known, as the server has them now; failing that, as it had them last. */
export async function loadUnfilledExperienceOrderIds(force = false) {
  if (!force && knownUnfilled().length) return (unfilled = knownUnfilled())
  try {
    unfilled = isUserLoggedInForPendingCheck() ? await getUnfilledExperienceCourseOrders() : []
    storeForParent(UNFILLED_KEY, JSON.stringify(unfilled))
  } catch (error) {
    console.error('查询待填写体验课订单失败', error)
    unfilled = storedIds(UNFILLED_KEY)
  }
  return unfilled
}

export const getUnfilledExperienceOrderIdSet = () => new Set(knownUnfilled())

export function clearUnfilledExperienceOrderCache() {
  unfilled = []
  removeStored(UNFILLED_KEY)
}

interface CourseOrder {
  status?: unknown
  courseGoodsType?: number | null
  experienceOrderRemark?: { experienceOrderId?: unknown } | null
  id?: unknown
  oid?: unknown
  orderId?: unknown
}

const isTrialLesson = ({ courseGoodsType }: CourseOrder) => (courseGoodsType ?? 0) === 0

/** The server may list an order under any of its ids. */
const getCourseOrderExperienceIdCandidates = ({ experienceOrderRemark, id, oid, orderId }: CourseOrder) => [
  ...new Set([experienceOrderRemark?.experienceOrderId, id, oid, orderId].map(textOf).filter(Boolean)),
]

/** The id under which a paid trial lesson waits for its form, or null. */
export function matchUnfilledExperienceOrderId(order?: CourseOrder | null, ids = getUnfilledExperienceOrderIdSet()) {
  if (order?.status !== 1 || !isTrialLesson(order)) return null
  return getCourseOrderExperienceIdCandidates(order).find((id) => ids.has(id)) ?? null
}

export const checkExperienceOrderNeedFillInfo = (order?: CourseOrder | null) => matchUnfilledExperienceOrderId(order)

/** The trial lesson to which a form belongs, whichever of its ids the form was opened with. */
export const findExperienceOrder = (orderId: PaymentId) =>
  findCourseGoodsOrder((order) => isTrialLesson(order) && getCourseOrderExperienceIdCandidates(order).includes(textOf(orderId)))

/* Forms on this phone: begun, and sent. */

export const getExperienceOrderFormDraftKey = (orderId: PaymentId) => `${DRAFT_PREFIX}${textOf(orderId)}`

function clearExperienceOrderFormDraft(orderId: PaymentId = '') {
  if (textOf(orderId)) removeStored(getExperienceOrderFormDraftKey(orderId))
}

export const getSubmittedExperienceOrderIds = () => storedIds(SUBMITTED_KEY)
export const isExperienceOrderSubmitted = (orderId: PaymentId) => getSubmittedExperienceOrderIds().includes(textOf(orderId))

export function markExperienceOrderSubmitted(orderId: PaymentId) {
  if (!textOf(orderId) || isExperienceOrderSubmitted(orderId)) return
  storeForParent(SUBMITTED_KEY, JSON.stringify([...getSubmittedExperienceOrderIds(), textOf(orderId)]))
}

/* The order that was paid last, and the one whose form comes next. */

export const getCoursePayOrderId = () => textOf(getStored(PAID_ORDER_KEY))
export const saveCoursePayOrderId = (orderId: PaymentId) => storeForParent(PAID_ORDER_KEY, textOf(orderId))

const getPendingExperienceOrderSubmitId = () => textOf(getStored(PENDING_KEY))
export const setPendingExperienceOrderSubmit = (orderId: PaymentId) => storeForParent(PENDING_KEY, textOf(orderId))

/** With an `orderId`, that order's draft goes too. */
export function clearPendingExperienceOrderSubmit(orderId?: PaymentId) {
  removeStored(PENDING_KEY)
  removeStored(PAID_ORDER_KEY)
  clearExperienceOrderFormDraft(orderId)
}

const findPendingExperienceOrderId = (ids: string[]) => ids.find((id) => !isExperienceOrderSubmitted(id)) ?? null

/** The one order to remind of, or null: the one already waited for before any other. Never rejects. */
export async function resolvePendingExperienceOrderId() {
  const pending = getPendingExperienceOrderSubmitId()
  const open = isExperienceOrderSubmitted(pending) ? [] : await loadUnfilledExperienceOrderIds(true)
  const chosen = findPendingExperienceOrderId(open.includes(pending) ? [pending, ...open] : open)
  if (chosen) setPendingExperienceOrderSubmit(chosen)
  else if (pending) clearPendingExperienceOrderSubmit()
  return chosen
}
