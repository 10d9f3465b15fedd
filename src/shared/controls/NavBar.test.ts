/*
 * Tests where the back arrow of the bar leads and which arrow it shows. Two empty pages are
 * registered once, and each test starts with empty storage on the word page with id 0. The bar is
 * mounted by itself on whichever page is on top at that moment, so a test must open its pages
 * before it draws.
 */
import { createApp } from 'vue'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { openPage, pageKey, relaunch, startPages, topPage } from '@/phone/pages'
import { getStored, store } from '@/phone/storage'
import { emptyPage } from '@/phone/testing'
import NavBar from './NavBar.vue'

/** Renders the bar on the current page. */
function draw(props: Record<string, unknown> = {}) {
  const element = document.createElement('div')
  // No page component surrounds the bar here, so the page that it injects is provided by hand.
  createApp(NavBar, props).provide(pageKey, topPage()!).mount(element)
  return element
}

async function expectBackToOpen(path: string) {
  draw().querySelector('button')!.click()
  // Polls, because the page may change only some time after the click.
  await expect.poll(() => topPage()!.fullPath).toBe(path)
}

beforeAll(() => startPages([emptyPage('pages/index/index', true), emptyPage('word')], 'pages/index/index'))
beforeEach(async () => {
  localStorage.clear()
  await relaunch('/word?id=0')
})

test('the back arrow goes back as many pages as "pageCurrent" says, and the next time one page', async () => {
  for (const id of [1, 2, 3, 4]) await openPage(`/word?id=${id}`)
  // The open ids are 0 to 4: three steps back from 4 lead to 1.
  store('pageCurrent', 3)
  await expectBackToOpen('word?id=1')
  expect(getStored('pageCurrent')).toBe(1)
  await expectBackToOpen('word?id=0')
})

test('the back arrow of the only open page leads to the home page', async () => {
  store('pageCurrent', 3)
  await expectBackToOpen('pages/index/index')
})

test('the button shows the arrow that the page asks for, or none', () => {
  const arrow = (props: Record<string, unknown>) => draw(props).querySelector('button img')?.getAttribute('src')
  expect(arrow({ leftIconType: '2' })).toMatch(/left-crow-1\.png$/)
  expect(arrow({ leftIconType: '3' })).toBeUndefined()
  expect(draw({ leftIconType: '3' }).querySelector('button')).toBeTruthy()
  expect(draw({ isShowLeftIcon: false, title: '单词' }).textContent).toBe('单词')
})
