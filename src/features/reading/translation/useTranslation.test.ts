/*
 * Runs the translation exercise on a simulated page, with the article request and the sending to
 * the server mocked. One test leaves the exercise while sending fails and opens it again; the
 * other ends a page whose article never arrives. Mocks, local storage and the store are reset
 * before each test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { AiReadingArticle, AiSentence } from '@/api/aiReading'
import { sendErrand } from '@/api/errand'
import { onShownPage } from '@/phone/testing'
import { fetchArticle } from '../useArticle'
import { useTranslation } from './useTranslation'

vi.mock('@/api/errand', async (load) => ({ ...(await load<object>()), sendErrand: vi.fn() }))
vi.mock('../useArticle', async (load) => ({ ...(await load<object>()), fetchArticle: vi.fn() }))

beforeEach(() => {
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
})

/**
 * A timer fires only after the pending promise callbacks, so the mocked load has finished by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))
const openExercise = () => onShownPage(() => ({ exercise: useTranslation() }))

/** Answers with an article whose sentences have these values of `isFinish`. */
function serveArticle(...marks: unknown[]) {
  const sentences = marks.map((isFinish, id) => ({ id, aiReadingId: 9, isFinish, content: isFinish ? '好' : null }) as AiSentence)
  vi.mocked(fetchArticle).mockResolvedValue({ id: 9, paragraphs: [{ id: 1, sentences }] } as AiReadingArticle)
}

test('an exercise that is left offline continues, also if the server has no mark for untouched sentences', async () => {
  vi.mocked(sendErrand).mockRejectedValue(new Error('offline'))
  serveArticle('1', null, null)
  const first = openExercise()
  await settled()
  first.exercise.text = '雨'
  first.exercise.handleSubmit()
  first.page.end()
  // The article is served with its old marks, so only the kept row of sentence 1 moves the start
  // from index 1 to 2.
  const { exercise } = openExercise()
  await settled()
  expect([exercise.index, exercise.step]).toEqual([2, 'answering'])
})

test('a page that is closed before the article has loaded leaves the saved translations alone', () => {
  vi.mocked(fetchArticle).mockReturnValue(new Promise(() => {}))
  openExercise().page.end()
  expect(sendErrand).not.toHaveBeenCalled()
})
