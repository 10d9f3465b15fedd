/*
 * Mounts the page of the match game with a level of one word, taps both cards and sends the app to
 * the background. The hand-in must then be among the pending errands.
 */
import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { pageKey, setForeground, startPages, topPage } from '@/phone/pages'
import { store } from '@/phone/storage'
import { emptyPage } from '@/phone/testing'
import { pendingErrands } from '@/shared/errands/journal'
import MatchGamePage from './MatchGamePage.vue'

// The promise never settles, so no reply can complete the hand-in before the last check.
vi.mock('@/http/http', () => ({ httpPost: () => new Promise(() => {}) }))
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ play: vi.fn() }) }))

test('a game whose last card was tapped is handed in, even if the app is hidden before the tap takes effect', async () => {
  store('wordrecall', { groupId: 7, wordPronunciationVoList: [{ wid: 1, name: 'cat', wordParaphraseVoList: [{ paraphrase: '猫' }] }] })
  await startPages([emptyPage('game')], 'game')
  const screen = document.createElement('div')
  createApp(MatchGamePage).provide(pageKey, topPage()!).use(createPinia()).mount(screen)
  topPage()!.becomeReady(null, null)
  for (const card of screen.querySelectorAll<HTMLElement>('.columns button')) card.click()
  // Right after the taps nothing is handed in yet, so the errand found below was created when the
  // app was hidden.
  expect(pendingErrands()).toEqual([])
  setForeground(false)
  expect(pendingErrands()).toMatchObject([{ request: { url: '/wordGroupRecord/gameSubmit', data: { groupId: 7, source: 6 } } }])
})
