/*
 * Mounts the real study page with a group of one word and clicks through it while the app goes to
 * the background and returns. It checks that the next question waits for the foreground, and that
 * only the last group of a unit leaves a hand-in in the journal.
 */
import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { httpGet } from '@/http/http'
import { idempotency } from '@/http/idempotency'
import { pageKey, setForeground, startPages, topPage } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'
import { pendingErrands } from '@/shared/errands/journal'
import TrialStudyPage from './TrialStudyPage.vue'

// Posts never settle, so a hand-in is still pending when the journal is read.
vi.mock('@/http/http', () => ({ httpGet: vi.fn(), httpPost: () => new Promise(() => {}) }))
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ play: () => new Promise(() => {}) }) }))

const group = { wordTestVOList: [{ wordId: 1, wordName: 'cat', paraphraseVoList: [{ paraphrase: '猫', flag: 1 }] }] }

test.each([
  ['hands in the unit if it was the last one', [group], ['/experience/wordStudySubmit']],
  ['hands in nothing if another group follows', [group, group], []],
])('a hidden app asks no next question, and after the last answer of a group, it %s', async (_, wordGroupVOS, sent) => {
  vi.useFakeTimers()
  localStorage.clear()
  setForeground(true)
  idempotency.isSupported = true
  vi.mocked(httpGet).mockResolvedValue({ studyType: 2, gindex: 1, rindex: 1, wordGroupVOS })
  // The page's address, with the unit id, has to be in place before the pages start.
  history.replaceState(null, '', '#/study?unitId=7')
  await startPages([emptyPage('study')], 'study')
  const screen = document.createElement('div')
  createApp(TrialStudyPage).provide(pageKey, topPage()!).use(createPinia()).mount(screen)
  topPage()!.becomeReady(null, null)
  // Searches anew at each call, so it finds the button of the question shown at that moment.
  const answer = () => screen.querySelector<HTMLElement>('.options button')!
  await vi.advanceTimersByTimeAsync(0)
  const first = answer()
  first.click()
  setForeground(false)
  await vi.advanceTimersByTimeAsync(1500)
  // The next question waits until the app is visible, as its word is read aloud.
  expect(answer()).toBe(first)
  setForeground(true)
  await vi.advanceTimersByTimeAsync(0)
  // A set is asked twice, so the second right answer to the single word ends the group.
  answer().click()
  setForeground(false)
  expect(pendingErrands().map(({ request }) => request.url)).toEqual(sent)
})
