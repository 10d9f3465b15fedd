import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Errand } from '@/api/errand'
import { toLoginPage } from '@/http/login'
import { refusalOf } from '@/http/messages'
import * as pages from '@/phone/pages'
import type { Page } from '@/phone/pages'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { deliver } from './delivery'
import { open, openErrands } from './journal'
import { useHandIn } from './useHandIn'

vi.mock('@/phone/screen')
vi.mock('@/http/login')

type Work = { words: number }
const send = vi.fn<(work: Work) => Promise<number>>()
const errand = Object.assign(send, { url: '/work', requestOf: (data: Work) => ({ url: '/work', data }) }) as unknown as Errand<Work, number>

function scene() {
  const opened = vi.fn<(url: string) => Promise<unknown>>(async () => true)
  const made = onShownPage(() => ({ handIn: useHandIn(errand, '提交成绩', { resultOf: (id) => `/result?id=${id}`, resumes: true }) }))
  Object.assign(made.page, { replace: opened })
  return { ...made, opened }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
})

test('slow work says so; unsent work goes again as it was, on a tap, or when the app or the network is back', async () => {
  const { page, handIn, opened } = scene()
  send.mockImplementationOnce(() => new Promise((_, fail) => setTimeout(fail, 5000, {})))
  let words = 1
  void handIn.finish(() => ({ words: words++ }))
  await vi.advanceTimersByTimeAsync(900)
  expect(handIn.note).toBeUndefined()
  await vi.advanceTimersByTimeAsync(200)
  expect(handIn.note).toBe('waiting')
  await handIn.again()
  await vi.advanceTimersByTimeAsync(5000)
  expect(handIn.note).toBe('unsent')

  send.mockRejectedValueOnce({}).mockRejectedValueOnce(refusalOf({}))
  page.events.emit('show')
  await vi.advanceTimersByTimeAsync(0)
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(0)
  expect(handIn.note).toBe('refused')
  send.mockResolvedValue(41)
  await handIn.again()
  expect(send.mock.calls.map(([work]) => work)).toEqual(Array(4).fill({ words: 1 }))
  expect(opened).toHaveBeenCalledExactlyOnceWith('/result?id=41')
})

test('work that was left unsent is taken up when its page is opened again', async () => {
  const { page, handIn } = scene()
  send.mockRejectedValue({})
  await handIn.finish(() => ({ words: 1 }))
  page.end()
  const next = scene()
  expect(next.handIn.note).toBe('waiting')
  send.mockResolvedValue(41)
  await vi.advanceTimersByTimeAsync(0)
  await next.handIn.again()
  expect(next.opened).toHaveBeenCalledExactlyOnceWith('/result?id=41')
  expect(new Set(send.mock.calls.map((call) => JSON.stringify(call.slice(0, 2)))).size).toBe(1)
  expect(scene().handIn.isFinished).toBe(false)
})

test('work that another page has settled meanwhile goes again with its key, and counts once', async () => {
  const { handIn } = scene()
  send.mockRejectedValueOnce({}).mockResolvedValue(41)
  await handIn.finish(() => ({ words: 1 }))
  localStorage.clear()
  await handIn.again()
  const [first, second] = send.mock.calls as unknown[][]
  expect(second![1]).toBe(first![1])
})

test('whoever was signed out meanwhile is led to the login by a tap, and nothing is sent before', async () => {
  store('user', { id: 1 })
  const { handIn } = scene()
  send.mockRejectedValue({ statusCode: 401 })
  await handIn.finish(() => ({ words: 1 }))
  store('user', undefined)
  expect(handIn.note).toBe('unsent')
  await handIn.again()
  expect([send.mock.calls.length, vi.mocked(toLoginPage).mock.calls.length]).toEqual([1, 1])
})

test('work that the server has not taken in for a day holds back no newer work', async () => {
  const written = { name: '提交', kind: 'work', matter: 'level 7' } as const
  const [older, newer] = ['/older', '/newer'].map((url) => open({ ...written, request: { url } }))
  async function arrive() {
    const arriving = deliver(newer!, async () => 'arrived').catch(() => 'held back')
    await vi.advanceTimersByTimeAsync(10_000)
    return arriving
  }
  vi.stubGlobal('fetch', async () => new Response('', { status: 500 }))
  expect(await arrive()).toBe('held back')
  vi.setSystemTime(Date.now() + 25 * 3600_000)
  expect(await arrive()).toBe('arrived')
  expect(openErrands()).toContainEqual(older)
  vi.unstubAllGlobals()
})

test('a server that can not take the work in keeps nobody from doing it anew', async () => {
  const { page, handIn } = scene()
  send.mockRejectedValue({ statusCode: 500 })
  await handIn.finish(() => ({ words: 1 }))
  page.end()
  expect(scene().handIn.isFinished).toBe(false)
  expect(openErrands()).toHaveLength(1)
})

test('a result that does not open is not lost, and nothing is handed in twice for it', async () => {
  const { handIn, opened } = scene()
  send.mockResolvedValue(41)
  opened.mockResolvedValueOnce(undefined)
  await handIn.finish(() => ({ words: 1 }))
  expect(handIn.note).toBe('unseen')
  await handIn.again()
  expect([send.mock.calls.length, opened.mock.calls]).toEqual([1, [['/result?id=41'], ['/result?id=41']]])
})

test('work that was refused while the child looked at another app is handed in once more, and counts once', async () => {
  const { page, handIn } = scene()
  vi.spyOn(pages, 'topPage').mockReturnValue({ hidden: true } as Page)
  send.mockRejectedValueOnce(refusalOf({})).mockResolvedValue(41)
  await handIn.finish(() => ({ words: 1 }))
  expect([handIn.note, openErrands()]).toEqual(['refused', []])
  page.end()
})
