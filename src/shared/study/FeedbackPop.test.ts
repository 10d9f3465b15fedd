import { expect, test } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import { pageKey, startPages, topPage } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'
import FeedbackPop from './FeedbackPop.vue'

test('a report that the page takes away is not there for the next word', async () => {
  await startPages([emptyPage('pages/index/index', true)], 'pages/index/index')
  document.body.innerHTML = '<div id="phone-layer"></div>'
  const shown = shallowRef(true)
  createApp(() => h(FeedbackPop, { showTypePop: shown.value }))
    .provide(pageKey, topPage()!)
    .mount(document.createElement('div'))
  const box = () => document.querySelector('input')!

  box().click()
  expect(box().checked).toBe(true)
  shown.value = false
  await nextTick()
  shown.value = true
  await nextTick()
  expect(box().checked).toBe(false)
})
