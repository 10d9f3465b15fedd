import { findCourseGoodsOrder } from '@/api/orders'
import { getUnfilledExperienceCourseOrders } from '@/api/parent'
import type { PaymentId } from '@/api/payments'
import { getStored, readStoredRecord, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'
import { useTokenStore } from '@/store/token'
import { useUserStore } from '@/store/user'

/*
 * After paying for a trial lesson, the parent must fill in a form about the child. The server lists the orders whose form is missing.
 * If the form was sent from this phone, the parent is not asked again, even if the server still lists the order.
 */

const UNFILLED_KEY = 'UNFILLED_EXPERIENCE_ORDER_IDS'
const SUBMITTED_KEY = 'EXPERIENCE_ORDER_SUBMITTED_IDS'
const PENDING_KEY = 'PENDING_EXPERIENCE_ORDER_SUBMIT'
const PAID_ORDER_KEY = 'COURSE_PAY_ORDER_ID'
const DRAFT_PREFIX = 'EXPERIENCE_ORDER_FORM_DRAFT_'

const textOf = (id: unknown) => String(id ?? '').trim()

function storedIds(key: string): string[] {
  const ids = readStoredRecord(key)
  return Array.isArray(ids) ? ids.map(textOf).filter(Boolean) : []
}

/* The orders whose form is missing, as far as the server knows. */

let unfilled: string[] = []
const knownUnfilled = () => (unfilled.length ? unfilled : storedIds(UNFILLED_KEY))

export function isUserLoggedInForPendingCheck() {
  const { userId, phone, mobile } = useUserStore().userInfo
  return !!useTokenStore().updateNowTime().validToken || (userId ?? -1) !== -1 || !!(textOf(phone) || textOf(mobile))
}

/**
 * Returns the ids of the orders whose form is missing, as stored on the phone. If none are stored, or with `force`, asks the server first.
 * If that fails, returns the stored ids.
 */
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

/** Returns all ids of an order: the server may list it under any of them. */
const getCourseOrderExperienceIdCandidates = ({ experienceOrderRemark, id, oid, orderId }: CourseOrder) => [
  ...new Set([experienceOrderRemark?.experienceOrderId, id, oid, orderId].map(textOf).filter(Boolean)),
]

/** If an order is a paid trial lesson whose form is missing, returns the id under which the server lists it, otherwise null. */
export function matchUnfilledExperienceOrderId(order?: CourseOrder | null, ids = getUnfilledExperienceOrderIdSet()) {
  if (order?.status !== 1 || !isTrialLesson(order)) return null
  return getCourseOrderExperienceIdCandidates(order).find((id) => ids.has(id)) ?? null
}

export const checkExperienceOrderNeedFillInfo = (order?: CourseOrder | null) => matchUnfilledExperienceOrderId(order)

/** Loads the trial lesson that a form belongs to. `orderId` may be any of the order's ids. */
export const findExperienceOrder = (orderId: PaymentId) =>
  findCourseGoodsOrder((order) => isTrialLesson(order) && getCourseOrderExperienceIdCandidates(order).includes(textOf(orderId)))

/* The drafts of forms on this phone, and the orders whose form was sent from it. */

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

/* The order that was paid last, and the order whose form the parent has to fill in next. */

export const getCoursePayOrderId = () => textOf(getStored(PAID_ORDER_KEY))
export const saveCoursePayOrderId = (orderId: PaymentId) => storeForParent(PAID_ORDER_KEY, textOf(orderId))

const getPendingExperienceOrderSubmitId = () => textOf(getStored(PENDING_KEY))
export const setPendingExperienceOrderSubmit = (orderId: PaymentId) => storeForParent(PENDING_KEY, textOf(orderId))

/** Forgets the last paid order and the order whose form comes next. With an `orderId`, also deletes the draft of that order's form. */
export function clearPendingExperienceOrderSubmit(orderId?: PaymentId) {
  removeStored(PENDING_KEY)
  removeStored(PAID_ORDER_KEY)
  clearExperienceOrderFormDraft(orderId)
}

const findPendingExperienceOrderId = (ids: string[]) => ids.find((id) => !isExperienceOrderSubmitted(id)) ?? null

/**
 * Returns the order whose form the parent has to fill in next, or null. The order that was returned last time comes first. Never rejects.
 */
export async function resolvePendingExperienceOrderId() {
  const pending = getPendingExperienceOrderSubmitId()
  const unfilledIds = isExperienceOrderSubmitted(pending) ? [] : await loadUnfilledExperienceOrderIds(true)
  const chosen = findPendingExperienceOrderId(unfilledIds.includes(pending) ? [pending, ...unfilledIds] : unfilledIds)
  if (chosen) setPendingExperienceOrderSubmit(chosen)
  else if (pending) clearPendingExperienceOrderSubmit()
  return chosen
}
