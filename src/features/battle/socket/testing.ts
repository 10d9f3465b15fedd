import { createPinia, setActivePinia } from 'pinia'
import { vi } from 'vitest'
import { Page } from '@/phone/pages'
import { store } from '@/phone/storage'
import { emptyPage } from '@/phone/testing'
import { useUserStore } from '@/store/user'

/** Replaces the browser's WebSocket. The test plays the battle server with `open`, `sendToApp` and `drop`. */
export class FakeSocket {
  static readonly OPEN = 1
  static all: FakeSocket[] = []
  readyState = 0
  /** The texts that the app has sent. */
  readonly sent: string[] = []
  onopen?: () => void
  onmessage?: (event: { data: string }) => void
  onerror?: () => void
  onclose?: (event: { code: number; reason: string }) => void

  constructor(readonly url: string) {
    FakeSocket.all.push(this)
  }

  get frames() {
    return this.sent.map((text) => JSON.parse(text) as Record<string, unknown>)
  }
  get codes() {
    return this.frames.map(({ code }) => code)
  }
  get isClosed() {
    return this.readyState === 3
  }

  send(text: string) {
    this.sent.push(text)
  }
  close(code = 1000, reason = '') {
    this.readyState = 3
    queueMicrotask(() => this.onclose?.({ code, reason }))
  }

  open() {
    this.readyState = FakeSocket.OPEN
    this.onopen?.()
  }
  sendToApp(command: unknown, data?: unknown) {
    this.onmessage?.({ data: JSON.stringify({ command, data }) })
  }
  drop() {
    this.readyState = 3
    this.onerror?.()
    this.onclose?.({ code: 1006, reason: '' })
  }
}

export const latestSocket = () => FakeSocket.all.at(-1)!
export const advanceTime = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** Sets up fake timers, fake sockets, an empty storage, and learner 7 with book 41. */
export function setUpBattleTest() {
  vi.restoreAllMocks()
  vi.useFakeTimers()
  vi.clearAllTimers()
  vi.stubGlobal('WebSocket', FakeSocket)
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  FakeSocket.all = []
  localStorage.clear()
  setActivePinia(createPinia())
  useUserStore().userInfo.id = 7
  store('booklist', { bookId: 41, gradeId: 3 })
}

/** Returns a page on top of the stack. Instead of opening other pages, it adds their addresses, or "back", to `went`. */
export function createTestPage<Query extends object>(fullPath: string) {
  const page = new Page<Query>(emptyPage(fullPath.split('?')[0]!), {}, fullPath)
  const went: string[] = []
  page.onTop.value = true
  page.replace = page.relaunch = async (url) => {
    went.push(url)
    return page as Page
  }
  page.back = async () => went.push('back') > 0
  return { page, went }
}
