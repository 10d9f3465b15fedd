/*
 * Follows one article's reading time over three visits, from the stored seconds to the accepted
 * hand-in. `visit` opens the page with the real `useFollowReading`, while `spend` sets whether it
 * is visible and moves the fake clock. The article, the scoring and the request are mocked; the
 * stored seconds carry over from visit to visit.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { aiSentenceReadIngSubmit, type AiReadingArticle } from '@/api/aiReading'
import { refusalOf } from '@/http/messages'
import { onShownPage } from '@/phone/testing'
import { storeProgress, unsentProgress } from '@/shared/errands/journal'
import { fetchArticle } from '../useArticle'
import { useFollowReading } from './useFollowReading'
import { useSentenceScoring } from './useSentenceScoring'

vi.mock('@/api/aiReading', () => ({
  aiSentenceReadIngSubmit: Object.assign(vi.fn(), {
    url: '/submit',
    kind: 'work',
    requestOf: (data: unknown) => ({ url: '/submit', data }),
  }),
}))
vi.mock('@/api/wordGroupRecord')
// Replaces just `fetchArticle`; `sentencesOf` stays real, because `useFollowReading` needs it to
// unpack the mocked paragraphs.
vi.mock('../useArticle', async (original) => ({ ...(await original<object>()), fetchArticle: vi.fn() }))
vi.mock('./useSentenceScoring')

const TIME = 'branchReading_time_9'
const submit = vi.mocked(aiSentenceReadIngSubmit)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  setActivePinia(createPinia())
  vi.mocked(useSentenceScoring).mockReturnValue({ step: 'idle' } as ReturnType<typeof useSentenceScoring>)
  const sentence = { englishContent: 'Hi.', recordingPath: 'blob:own' }
  // The one sentence already has a recording, so the first `goToNextWord` passes the check for
  // reading and, with no sentence after it, hands in.
  vi.mocked(fetchArticle).mockResolvedValue({ id: 9, bookId: 1, paragraphs: [{ sentences: [sentence] }] } as unknown as AiReadingArticle)
})
afterEach(() => void vi.useRealTimers())

function visit() {
  const { page, ...follow } = onShownPage(() => useFollowReading('9'))
  async function spend(seconds: number, onTop = true) {
    page.onTop.value = onTop
    page.refresh()
    await vi.advanceTimersByTimeAsync(seconds * 1000)
  }
  return { page, follow, spend }
}

test('the seconds of all visits are added up while the page is visible, and kept until the server has accepted them', async () => {
  storeProgress(TIME, 125)
  const first = visit()
  await first.spend(10.9)
  // The phone's clock is set back.
  vi.setSystemTime(0)
  await first.spend(60, false)
  first.page.end()
  // 125 + 10: the 10.9 visible seconds are rounded down, and the 60 hidden ones add nothing.
  expect(unsentProgress(TIME)).toBe(135)

  const second = visit()
  await second.spend(5)
  submit.mockRejectedValueOnce(refusalOf({}))
  second.follow.goToNextWord()
  // Passes no time, but lets the rejected request settle before the check.
  await second.spend(0)
  expect(second.follow.submission.isFinished).toBe(false)
  second.page.end()
  expect(unsentProgress(TIME)).toBe(140)

  const third = visit()
  await third.spend(1)
  submit.mockResolvedValueOnce(null)
  third.follow.goToNextWord()
  // These 30 seconds come after the acceptance. `getProgress` returns undefined once there is a
  // reward, so they are not stored.
  await third.spend(30)
  third.page.end()
  expect(submit.mock.lastCall![0]).toMatchObject({ useTime: 141 })
  expect([third.follow.reward.value?.minutes, unsentProgress(TIME)]).toEqual([2, undefined])
})
