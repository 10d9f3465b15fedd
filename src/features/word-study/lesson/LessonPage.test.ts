/*
 * Mounts the real lesson page at an address and answers words by clicking, to check that finished
 * work is kept when the app goes to the background, and when the next word appears. `start` opens
 * the lesson and returns `answerOf`, which switches to a step and finds its first answer button.
 * Time moves only through fake timers, so a test decides exactly what has happened before the app
 * is hidden.
 */
import { createPinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { httpGet } from '@/http/http'
import { idempotency } from '@/http/idempotency'
import { pageKey, setForeground, startPages, topPage } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'
import { pendingErrands } from '@/shared/errands/journal'
import { findClearedWordIds } from '@/shared/study/mistakes'
import LessonPage from './LessonPage.vue'

// Posts never get an answer, so work that is handed in stays among the pending errands, where the
// test looks for it.
vi.mock('@/http/http', () => ({ httpGet: vi.fn(), httpPost: () => new Promise(() => {}) }))
vi.mock('@/shared/speech/useReadAloud', () => ({ useReadAloud: () => ({ cancelRecording() {} }) }))
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ play: async () => 'ended', stop() {} }) }))

const paraphraseVoList = [{ paraphrase: '对', flag: 1 }]
/**
 * `wordSplit` is the whole name, so a single click on a chunk spells the word.
 */
const words = ['cat', 'dog'].map((name, index) => ({ id: index + 1, name, wordSplit: name, paraphraseVoList }))
const settled = () => vi.advanceTimersByTimeAsync(700)

/** Starts the app at the address of a lesson. */
async function start(query: Record<string, string>) {
  history.replaceState(null, '', `#/lesson?${new URLSearchParams(query)}`)
  await startPages([emptyPage('lesson')], 'lesson')
  const page = topPage()!
  const screen = document.createElement('div')
  createApp(LessonPage).provide(pageKey, page).use(createPinia()).mount(screen)
  page.becomeReady(null, null)
  await settled()
  /** Opens a step, and returns the first button that answers it. */
  async function answerOf(step: 2 | 3) {
    screen.querySelector<HTMLElement>(`.steps button:nth-of-type(${step})`)!.click()
    await settled()
    return screen.querySelector<HTMLElement>('.chunk, .choice')!
  }
  return { page, answerOf }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  setForeground(true)
  idempotency.isSupported = true
})

// Each row changes fields of the word and names the step whose answer completes it: 3 if it is
// spelled, 2 if it has no `wordSplit`.
test.each([
  ['spelled', {}, 3],
  ['learned whole', { wordSplit: '' }, 2],
  ['learned whole and has no meanings to choose from', { wordSplit: '', paraphraseVoList: null }, 2],
] as const)(
  'a level is handed in as soon as its last word, which is %s, is right, even if the app is closed at once',
  async (_, fields, step) => {
    vi.mocked(httpGet).mockResolvedValue({ groupId: 7, wordPronunciationVoList: [{ ...words[0], ...fields }] })
    const { answerOf } = await start({ groupId: '7' })
    ;(await answerOf(step)).click()
    // No timer has run since the click, so the errand has to be stored without waiting for a sound
    // or a pause.
    setForeground(false)
    expect(pendingErrands()).toMatchObject([{ request: { url: '/wordGroupRecord/wordReadSubmit', data: { groupId: 7 } } }])
  },
)

test('the next word waits while the child looks at another app', async () => {
  vi.mocked(httpGet).mockResolvedValue({ groupId: 7, wordPronunciationVoList: words })
  const { answerOf } = await start({ groupId: '7' })
  const chunk = await answerOf(3)
  chunk.click()
  await vi.advanceTimersByTimeAsync(100)
  // Only 100 ms after the answer, the first word is still shown. The 700 ms that follow would
  // bring the next one if the app were in front.
  setForeground(false)
  await settled()
  // A removed element has no `.lesson` ancestor, so the old chunk tells whether its word is still
  // on the screen.
  expect(chunk.closest('.lesson')).not.toBeNull()
  setForeground(true)
  await settled()
  expect(chunk.closest('.lesson')).toBeNull()
})

test('a studied mistake is stored at once, and not asked again after a restart; the next word waits for the child', async () => {
  const query = { data: JSON.stringify(words) }
  const { page, answerOf } = await start(query)
  const chunk = await answerOf(3)
  chunk.click()
  // Holds the page until `goOn` is called, so returning to the foreground is not enough to bring
  // the next word.
  const goOn = page.interrupt()
  setForeground(false)
  expect([...findClearedWordIds()]).toEqual([1])
  setForeground(true)
  await settled()
  expect(chunk.closest('.lesson')).not.toBeNull()
  goOn()
  await settled()
  expect((await answerOf(3)).textContent).toBe('dog')

  // The address still lists both words. Word 1 is left out because its id is in storage, which is
  // kept between the two starts.
  const again = await start(query)
  expect((await again.answerOf(3)).textContent).toBe('dog')
  // Nothing new is done in this run, and the stored id 1 must survive that.
  setForeground(false)
  expect([...findClearedWordIds()]).toEqual([1])
})
