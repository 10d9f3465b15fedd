/*
 * Checks which trial lesson's form the parent is reminded of, how orders are matched by their
 * several ids, and what remains in storage after a form was sent. Storage and Pinia start afresh
 * before each test, but the module's own list of unfilled orders does not. The tests therefore
 * force a load, go through a function that does, or pass the ids themselves.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { getUnfilledExperienceCourseOrders } from '@/api/parent'
import { httpPost } from '@/http/http'
import { getStored, store } from '@/phone/storage'
import { useUserStore } from '@/store/user'
import {
  checkExperienceOrderNeedFillInfo,
  clearPendingExperienceOrderSubmit,
  clearUnfilledExperienceOrderCache,
  findExperienceOrder,
  getSubmittedExperienceOrderIds,
  loadUnfilledExperienceOrderIds,
  markExperienceOrderSubmitted,
  matchUnfilledExperienceOrderId,
  resolvePendingExperienceOrderId,
} from './pendingExperienceOrder'

vi.mock('@/api/parent')
vi.mock('@/http/http')

const PENDING = 'PENDING_EXPERIENCE_ORDER_SUBMIT'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // This id is enough to count as signed in. For a guest, the list would be empty without a
  // request to the server.
  useUserStore().userInfo.userId = 7
})

// In the fourth case, order 7 is still unfilled, yet the result is null: if the form of the
// pending order was sent, the server is not asked in that call.
test.each([
  ['the order of the last reminder', '7', [5, 7], [], '7'],
  ['the first order, if the last reminder is done', '9', [5, 7], [], '5'],
  ['no order whose form was sent from this phone', '9', [5], ['5'], null],
  ['no order, if the form of the last reminder was sent', '5', [5, 7], ['5'], null],
  ['no order, if the server lists none', '9', [], [], null],
])('the parent is reminded of %s', async (_, pending, unfilled, submitted, expected) => {
  store(PENDING, pending)
  store('COURSE_PAY_ORDER_ID', pending)
  store('EXPERIENCE_ORDER_SUBMITTED_IDS', JSON.stringify(submitted))
  vi.mocked(getUnfilledExperienceCourseOrders).mockResolvedValue(unfilled.map(String))
  expect(await resolvePendingExperienceOrderId()).toBe(expected)
  expect(getStored(PENDING)).toBe(expected ?? undefined)
  // Choosing an order rewrites only the pending id. In the second case that becomes '5', while the
  // paid order stays '9'. Both are removed if no order is chosen.
  expect(getStored('COURSE_PAY_ORDER_ID')).toBe(expected ? pending : undefined)
})

test('offline, the last answer of the server counts; a guest is not reminded', async () => {
  store('UNFILLED_EXPERIENCE_ORDER_IDS', '["5"]')
  vi.mocked(getUnfilledExperienceCourseOrders).mockRejectedValue(new Error('offline'))
  expect(await resolvePendingExperienceOrderId()).toBe('5')
  // The mock still rejects, and a failed request would bring back the stored '5'. Null therefore
  // shows that no request was made for a guest.
  useUserStore().clearUserInfo()
  expect(await resolvePendingExperienceOrderId()).toBeNull()
})

// The id in the remark is tried first, so 30 wins over 12 although the set has both. The status is
// compared strictly, so the text '1' does not count as paid.
test.each([
  [{ status: 1, id: 12 }, '12'],
  [{ status: 1, id: 5, orderId: ' 12 ', courseGoodsType: 0 }, '12'],
  [{ status: 1, id: 12, experienceOrderRemark: { experienceOrderId: 30 } }, '30'],
  [{ status: 1, id: 12, courseGoodsType: 1 }, null],
  [{ status: 0, id: 12 }, null],
  [{ status: '1', id: 12 }, null],
  [null, null],
])('the form of the order %j is missing under the id %s', (order, id) =>
  expect(matchUnfilledExperienceOrderId(order, new Set(['12', '30']))).toBe(id),
)

test.each([
  ['12', true],
  ['5000000012', true],
  ['T12', true],
  ['30', true],
  ['11', false],
  ['13', false],
])('the id %s belongs to the trial lesson: %s', async (id, isFound) => {
  // Each field has a different id, so each successful case proves that one field is searched. The
  // order 11 is in the list, too, but its type rules it out.
  const trial = { id: 12, orderId: 5000000012, oid: 'T12', courseGoodsType: 0, experienceOrderRemark: { experienceOrderId: 30 } }
  vi.mocked(httpPost).mockResolvedValue({ list: [{ id: 11, courseGoodsType: 1 }, trial] })
  expect(await findExperienceOrder(id)).toBe(isFound ? trial : null)
})

test('after a form was sent, only the mark that says so remains in storage', async () => {
  vi.mocked(getUnfilledExperienceCourseOrders).mockResolvedValue(['12'])
  await loadUnfilledExperienceOrderIds(true)
  // Without `force`, the list in memory answers, so the server is asked just once.
  await loadUnfilledExperienceOrderIds()
  expect(getUnfilledExperienceCourseOrders).toHaveBeenCalledOnce()
  expect(checkExperienceOrderNeedFillInfo({ status: 1, id: 12 })).toBe('12')
  // The draft of order 13 belongs to another form and must survive.
  for (const key of [PENDING, 'COURSE_PAY_ORDER_ID', 'EXPERIENCE_ORDER_FORM_DRAFT_12', 'EXPERIENCE_ORDER_FORM_DRAFT_13']) store(key, '12')

  // The first two are the same id once trimmed, and the empty one is ignored, so a single entry
  // results.
  for (const id of [' 12 ', 12, '']) markExperienceOrderSubmitted(id)
  clearPendingExperienceOrderSubmit(12)
  clearUnfilledExperienceOrderCache()
  expect(getSubmittedExperienceOrderIds()).toEqual(['12'])
  expect(
    Object.keys(localStorage)
      .filter((key) => /^\w+ORDER/.test(key))
      .sort(),
  ).toEqual(['EXPERIENCE_ORDER_FORM_DRAFT_13', 'EXPERIENCE_ORDER_SUBMITTED_IDS'])
  // This check reads only the list of unfilled orders, not the submitted ones. It gives null
  // because that list was cleared above.
  expect(checkExperienceOrderNeedFillInfo({ status: 1, id: 12 })).toBeNull()
})
