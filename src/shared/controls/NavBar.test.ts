import { createApp } from 'vue'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { openPage, pageKey, relaunch, startPages, topPage } from '@/phone/pages'
import { getStored, store } from '@/phone/storage'
import { emptyPage } from '@/phone/testing'
import NavBar from './NavBar.vue'

/** The bar of the page on top, as the page draws it with these properties. */
function draw(props: Record<string, unknown> = {}) {
  const element = document.createElement('div')
  createApp(NavBar, props).provide(pageKey, topPage()!).mount(element)
  return element
}

async function pressBack(leadsTo: string) {
  draw().querySelector('button')!.click()
  await expect.poll(() => topPage()!.fullPath).toBe(leadsTo)
}

beforeAll(() => startPages([emptyPage('pages/index/index', true), emptyPage('word')], 'pages/index/index'))
beforeEach(async () => {
  localStorage.clear()
  await relaunch('/word?id=0')
})

test('"pageCurrent" counts for one press', async () => {
  for (const id of [1, 2, 3, 4]) await openPage(`/word?id=${id}`)
  store('pageCurrent', 3)
  await pressBack('word?id=1')
  expect(getStored('pageCurrent')).toBe(1)
  await pressBack('word?id=0')
})

test('below a page that is alone lies the home page', async () => {
  store('pageCurrent', 3)
  await pressBack('pages/index/index')
})

test('the button shows the arrow that the page asks for, or none', () => {
  const arrow = (props: Record<string, unknown>) => draw(props).querySelector('button img')?.getAttribute('src')
  expect(arrow({ leftIconType: '2' })).toMatch(/left-crow-1\.png$/)
  expect(arrow({ leftIconType: '3' })).toBeUndefined()
  expect(draw({ leftIconType: '3' }).querySelector('button')).toBeTruthy()
  expect(draw({ isShowLeftIcon: false, title: '单词' }).textContent).toBe('单词')
})
