/*
 * Takes one medal through being found, put off, offered again and claimed, with the server calls
 * mocked and the clock moved by hand.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { addRewardIntegral, findUserMedalVO, type UserMedal } from '@/api/studyCentre'
import { store } from '@/phone/storage'
import { claimMedal, lookForMedal, putOffMedal, waitingMedal } from './waitingMedals'

vi.mock('@/api/studyCentre')

const MEDAL = { sort: 2, name: '学者', reward: 30 } as unknown as UserMedal

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  store('user', { id: 1 })
})

test('a medal whose coins were refused keeps nobody from going on, and is offered again a few minutes later', async () => {
  vi.mocked(findUserMedalVO).mockResolvedValue(MEDAL)
  await lookForMedal()
  putOffMedal(waitingMedal()!)
  expect(waitingMedal()).toBeUndefined()
  // The pause lasts 5 minutes of `performance.now()`, so after 6 the medal is returned again.
  vi.advanceTimersByTime(6 * 60_000)
  expect(waitingMedal()).toEqual(MEDAL)
  await claimMedal(waitingMedal()!)
  // One claim requests the 30 coins once and empties the shelf.
  expect([vi.mocked(addRewardIntegral).mock.calls, waitingMedal()]).toEqual([[[30]], undefined])
})
