import { beforeEach, expect, test, vi } from 'vitest'
import { addRewardIntegral, findUserMedalVO, type UserMedal } from '@/api/studyCentre'
import { store } from '@/phone/storage'
import { claimMedal, fetchNewMedal, findUnclaimedMedal, postponeMedal } from './unclaimedMedals'

vi.mock('@/api/studyCentre')

const MEDAL = { sort: 2, name: '学者', reward: 30 } as unknown as UserMedal

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  store('user', { id: 1 })
})

test('a medal whose coins were refused is hidden, and shown again a few minutes later', async () => {
  vi.mocked(findUserMedalVO).mockResolvedValue(MEDAL)
  await fetchNewMedal()
  postponeMedal(findUnclaimedMedal()!)
  expect(findUnclaimedMedal()).toBeUndefined()
  vi.advanceTimersByTime(6 * 60_000)
  expect(findUnclaimedMedal()).toEqual(MEDAL)
  await claimMedal(findUnclaimedMedal()!)
  expect([vi.mocked(addRewardIntegral).mock.calls, findUnclaimedMedal()]).toEqual([[[30]], undefined])
})
