import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { getUnfilledExperienceCourseOrders } from '@/api/parent'
import { getStored, store } from '@/phone/storage'
import { useUserStore } from '@/store/user'
import { resolvePendingExperienceOrderId } from './pendingExperienceOrder'

vi.mock('@/api/parent')

const PENDING = 'PENDING_EXPERIENCE_ORDER_SUBMIT'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  useUserStore().userInfo.userId = 7
})

test.each([
  ['the one waited for', '7', [5, 7], [], '7'],
  ['the first, when that one is done', '9', [5, 7], [], '5'],
  ['none that was sent from this phone', '9', [5], ['5'], null],
  ['none, when the one waited for was sent', '5', [5, 7], ['5'], null],
  ['none, when the server lists none', '9', [], [], null],
])('the parent is reminded of %s', async (_, pending, unfilled, submitted, expected) => {
  store(PENDING, pending)
  store('COURSE_PAY_ORDER_ID', pending)
  store('EXPERIENCE_ORDER_SUBMITTED_IDS', JSON.stringify(submitted))
  vi.mocked(getUnfilledExperienceCourseOrders).mockResolvedValue(unfilled)
  expect(await resolvePendingExperienceOrderId()).toBe(expected)
  expect(getStored(PENDING)).toBe(expected ?? undefined)
  expect(getStored('COURSE_PAY_ORDER_ID')).toBe(expected ? pending : undefined)
})

test('without the server its last answer counts; a guest is reminded of nothing', async () => {
  store('UNFILLED_EXPERIENCE_ORDER_IDS', '["5"]')
  vi.mocked(getUnfilledExperienceCourseOrders).mockRejectedValue(new Error('offline'))
  expect(await resolvePendingExperienceOrderId()).toBe('5')
  useUserStore().clearUserInfo()
  expect(await resolvePendingExperienceOrderId()).toBeNull()
})
