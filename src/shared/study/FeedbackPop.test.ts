/*
 * Mounts the feedback popup on a simulated page and operates it through the document, as a child
 * would. The reactive `props` play the parent component: a test changes them to open, close or
 * retarget the popup, and the popup's own update event writes back to them. The page is provided
 * by injection, which lets the second test follow how an open popup holds up navigation.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import { englishWordFeedback } from '@/api/englishWordFeedback'
import { pageKey, startPages, topPage } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'
import FeedbackPop from './FeedbackPop.vue'

vi.mock('@/api/englishWordFeedback', () => ({ englishWordFeedback: vi.fn(async () => true) }))

/** The popup's properties, as its page sets them. */
const props = reactive({ showTypePop: true, wordId: 1, 'onUpdate:showTypePop': (value: boolean) => void (props.showTypePop = value) })

beforeEach(async () => {
  await startPages([emptyPage('pages/index/index', true), emptyPage('result')], 'pages/index/index')
  document.body.innerHTML = '<div id="phone-layer"></div>'
  // The tests change this shared object, so each starts again with an open popup for word 1.
  Object.assign(props, { showTypePop: true, wordId: 1 })
  createApp(() => h(FeedbackPop, { ...props }))
    .provide(pageKey, topPage()!)
    .mount(document.createElement('div'))
})

const firstCheckbox = () => document.querySelector('input')!

test('the form is empty when the popup opens again', async () => {
  firstCheckbox().click()
  expect(firstCheckbox().checked).toBe(true)
  props.showTypePop = false
  // Vue batches changes: without this wait, closing and reopening would collapse into one update,
  // and the popup would never see `false`.
  await nextTick()
  props.showTypePop = true
  await nextTick()
  expect(firstCheckbox().checked).toBe(false)
})

test('the report is about the word that was shown when the popup opened, and automatic navigation waits until it closes', async () => {
  const page = topPage()!
  const steps: string[] = []
  void page.interruption!.then(() => steps.push('next word'))
  const result = page.replace('/result')
  props.wordId = 2
  firstCheckbox().click()
  const text = document.querySelector('textarea')!
  text.value = '读错了'
  // Setting `value` from a script fires no event, so the input event is sent by hand.
  text.dispatchEvent(new Event('input'))
  // A full turn of the event loop runs all pending promise callbacks, so a navigation that did not
  // wait would show here.
  await new Promise((resolve) => setTimeout(resolve))
  expect([steps, topPage()]).toEqual([[], page])

  document.querySelector<HTMLElement>('footer button:last-child')!.click()
  expect(await result).toBe(topPage())
  expect([steps, topPage()!.route, page.interruption]).toEqual([['next word'], 'result', undefined])
  expect(englishWordFeedback).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ englishWordFeedback: expect.objectContaining({ wordId: 1, title: '读错了' }) }),
  )
})
