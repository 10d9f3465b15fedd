import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import { englishWordFeedback } from '@/api/englishWordFeedback'
import { pageKey, startPages, topPage } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'
import FeedbackPop from './FeedbackPop.vue'

vi.mock('@/api/englishWordFeedback', () => ({ englishWordFeedback: vi.fn(async () => true) }))

/** A page whose report is open. */
const shown = reactive({ showTypePop: true, wordId: 1, 'onUpdate:showTypePop': (value: boolean) => void (shown.showTypePop = value) })

beforeEach(async () => {
  await startPages([emptyPage('pages/index/index', true), emptyPage('result')], 'pages/index/index')
  document.body.innerHTML = '<div id="phone-layer"></div>'
  Object.assign(shown, { showTypePop: true, wordId: 1 })
  createApp(() => h(FeedbackPop, { ...shown }))
    .provide(pageKey, topPage()!)
    .mount(document.createElement('div'))
})

const box = () => document.querySelector('input')!

test('a report that the page takes away is not there for the next word', async () => {
  box().click()
  expect(box().checked).toBe(true)
  shown.showTypePop = false
  await nextTick()
  shown.showTypePop = true
  await nextTick()
  expect(box().checked).toBe(false)
})

test('a report is of the word on which it was opened, and the page leads on only when it has closed', async () => {
  const page = topPage()!
  const steps: string[] = []
  void page.interruption!.then(() => steps.push('next word'))
  const result = page.replace('/result')
  shown.wordId = 2
  box().click()
  const text = document.querySelector('textarea')!
  text.value = '读错了'
  text.dispatchEvent(new Event('input'))
  await new Promise((resolve) => setTimeout(resolve))
  expect([steps, topPage()]).toEqual([[], page])

  document.querySelector<HTMLElement>('footer button:last-child')!.click()
  expect(await result).toBe(topPage())
  expect([steps, topPage()!.route, page.interruption]).toEqual([['next word'], 'result', undefined])
  expect(englishWordFeedback).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ englishWordFeedback: expect.objectContaining({ wordId: 1, title: '读错了' }) }),
  )
})
