/*
 * Runs `useTrialStudy` on a simulated page. The requests for words and for errands are mocked, but
 * the journal of unsent work is real, so a place stored by one page can be picked up by the next.
 * Both tests open unit 7 twice and check what the journal holds or what has been sent between the
 * two visits.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { sendErrand } from '@/api/errand'
import { selectWordByUnitId, wordStudyOut, type ExperienceWordStudyDTO, type TrialUnitWords, type TrialWord } from '@/api/experience'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { unsentProgress, workIdOf } from '@/shared/errands/journal'
import { sendPending } from '@/shared/errands/outcomes'
import { useTrialStudy } from './useTrialStudy'

vi.mock('@/api/errand', async (original) => ({ ...(await original<object>()), sendErrand: vi.fn() }))
vi.mock('@/api/experience', async (original) => ({ ...(await original<object>()), selectWordByUnitId: vi.fn() }))

/**
 * A timer callback runs only after the promise callbacks that are already queued, so the loading
 * that `useTrialStudy` starts by itself can finish.
 */
const settled = () => new Promise((done) => setTimeout(done))
const saves = () => vi.mocked(sendErrand).mock.calls.length

beforeEach(() => {
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  store('user', { id: 1 })
})

test('words that were finished on the cards before a lost save are not reported as answered in the quiz', async () => {
  const words = [1, 2, 3].map((wordId) => ({ wordId, isFinish: 0 }) as TrialWord)
  vi.mocked(selectWordByUnitId).mockResolvedValue({ studyType: 1, gindex: 1, rindex: 1, wordGroupVOS: [{ wordTestVOList: words }] })
  // As each save fails, the place stays in the journal for the second page.
  vi.mocked(sendErrand).mockRejectedValue(new Error('offline'))
  const reported = () =>
    unsentProgress<ExperienceWordStudyDTO[]>(workId)!
      .filter(({ isFinish }) => isFinish)
      .map(({ wordId }) => wordId)
  const workId = workIdOf(wordStudyOut, '7')

  const first = onShownPage(() => ({ study: useTrialStudy('7') }))
  await settled()
  first.study.handleScored({ wordId: 1 })
  first.page.end()
  expect(reported()).toEqual([1])

  const { page, study } = onShownPage(() => ({ study: useTrialStudy('7') }))
  await settled()
  expect(study.unit.rindex).toBe(2)
  // The second page has taken over word 1 as finished. The step from the cards to the quiz must
  // forget it, otherwise the place stored on `hide` would list 1 and 3.
  study.finishStep()
  study.handleScored({ wordId: 3 })
  page.events.emit('hide')
  expect(reported()).toEqual([3])
})

test('the place is not sent after a look at another app, but after the phone has closed the app, before the unit loads again', async () => {
  const words = [{ wordId: 1, isFinish: 1 } as TrialWord, { wordId: 2, isFinish: 0 } as TrialWord]
  const unit: TrialUnitWords = { studyType: 1, gindex: 1, rindex: 2, useTime: 5, wordGroupVOS: [{ wordTestVOList: words }] }
  const savesBefore: number[] = []
  // Notes how many saves had been sent at the moment when the words are requested.
  vi.mocked(selectWordByUnitId).mockImplementation(async () => (savesBefore.push(saves()), unit))
  const { page } = onShownPage(() => ({ study: useTrialStudy('7') }))
  await settled()
  page.events.emit('hide')
  page.events.emit('show')
  sendPending()
  await settled()
  expect(saves()).toBe(0)

  // The phone closes the app.
  page.events.emit('hide')
  // The first page gets no `end`, so its place is only stored, not sent. The new page must send it
  // before it asks for the words: 0 saves before the first request, 1 before the second.
  onShownPage(() => ({ study: useTrialStudy('7') }))
  await settled()
  expect(savesBefore).toEqual([0, 1])
})
