import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { sendErrand } from '@/api/errand'
import { selectWordByUnitId, type TrialUnitWords, type TrialWord } from '@/api/experience'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { sendPending } from '@/shared/errands/outcomes'
import { useTrialStudy } from './useTrialStudy'

vi.mock('@/api/errand', async (original) => ({ ...(await original<object>()), sendErrand: vi.fn() }))
vi.mock('@/api/experience', async (original) => ({ ...(await original<object>()), selectWordByUnitId: vi.fn() }))

const settled = () => new Promise((done) => setTimeout(done))
const saves = () => vi.mocked(sendErrand).mock.calls.length

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  store('user', { id: 1 })
})

test('the place is not sent after a look at another app, but after the phone has closed the app, before the unit loads again', async () => {
  const words = [{ wordId: 1, isFinish: 1 } as TrialWord, { wordId: 2, isFinish: 0 } as TrialWord]
  const unit: TrialUnitWords = { studyType: 1, gindex: 1, rindex: 2, useTime: 5, wordGroupVOS: [{ wordTestVOList: words }] }
  const savesBefore: number[] = []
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
  onShownPage(() => ({ study: useTrialStudy('7') }))
  await settled()
  expect(savesBefore).toEqual([0, 1])
})
