/*
 * Follows medals from the server's answer through the phone's storage to the payment of their
 * coins, with the server calls mocked. The tests cover a failed payment, two medals waiting at
 * once, and a question to the server that has to wait for unfinished work.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { addRewardIntegral, findUserMedalVO, type UserMedal } from '@/api/studyCentre'
import { wordUpSubmit } from '@/api/wordGroupRecord'
import { store } from '@/phone/storage'
import { addErrand, removeEntry } from '@/shared/errands/journal'
import { claimMedal, expectMedal, fetchMissedMedal, fetchNewMedal, findUnclaimedMedal, postponeMedal } from './unclaimedMedals'

vi.mock('@/api/studyCentre')

const MEDAL = { sort: 2, name: '学者', reward: 30 } as unknown as UserMedal

// Clearing the storage does not empty the module's map of hidden medals, which is keyed by parent
// and `sort` and outlives each test.
beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  localStorage.clear()
  store('user', { id: 1 })
})

test('a medal whose coins were not paid can be hidden, and is shown again later', async () => {
  vi.mocked(findUserMedalVO).mockResolvedValue(MEDAL)
  await fetchNewMedal()
  // Only the first payment fails, so the second claim below succeeds and 30 is requested twice.
  vi.mocked(addRewardIntegral).mockRejectedValueOnce({ statusCode: 500 })
  await expect(claimMedal(findUnclaimedMedal()!)).rejects.toBeDefined()
  expect(findUnclaimedMedal()).toEqual({ ...MEDAL, hasFailed: true })
  postponeMedal(findUnclaimedMedal()!)
  expect(findUnclaimedMedal()).toBeUndefined()
  // A postponed medal is hidden for 60 minutes of `performance.now()`, so 61 bring it back.
  vi.advanceTimersByTime(61 * 60_000)
  await claimMedal(findUnclaimedMedal()!)
  expect([vi.mocked(addRewardIntegral).mock.calls, findUnclaimedMedal()]).toEqual([[[30], [30]], undefined])
})

test('a new medal does not replace an earlier one whose coins are unclaimed', async () => {
  const medals = [3, 4].map((sort) => ({ ...MEDAL, sort }))
  for (const medal of medals) {
    vi.mocked(findUserMedalVO).mockResolvedValue(medal)
    await fetchNewMedal()
  }
  // New medals are appended and the first one is returned, so 3 has to be claimed before 4
  // appears.
  for (const medal of medals) {
    expect(findUnclaimedMedal()).toEqual(medal)
    await claimMedal(medal)
  }
})

test('the medal for work that arrives after its page was closed is asked for once, when the work has arrived', async () => {
  store('user', { id: 2 })
  // Nothing is asked here, because `expectMedal` has not set the mark for this parent yet.
  await fetchMissedMedal()
  expectMedal(2)
  // An errand with this address counts as pending work, which holds the question back until the
  // entry is removed.
  const entry = addErrand({ name: '单词听写提交', kind: 'work', request: { url: wordUpSubmit.url } })
  await fetchMissedMedal()
  expect(findUserMedalVO).not.toHaveBeenCalled()
  removeEntry(entry)
  // The failed request leaves the mark in place, so the next call asks again. Its success clears
  // the mark, and the third call asks nothing: two requests in all.
  vi.mocked(findUserMedalVO).mockRejectedValueOnce({ errMsg: 'request:fail' }).mockResolvedValue(MEDAL)
  await expect(fetchMissedMedal()).rejects.toBeDefined()
  await fetchMissedMedal()
  await fetchMissedMedal()
  expect([findUnclaimedMedal(), vi.mocked(findUserMedalVO).mock.calls.length]).toEqual([MEDAL, 2])
})
