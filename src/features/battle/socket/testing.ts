import { createPinia, setActivePinia } from 'pinia'
import { vi } from 'vitest'
import { Page } from '@/phone/pages'
import { store } from '@/phone/storage'
import { emptyPage } from '@/phone/testing'
import { useUserStore } from '@/store/user'

/** The battle server's end of a connection, in the place of the browser's socket. */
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
  say(command: unknown, data?: unknown) {
    this.onmessage?.({ data: JSON.stringify({ command, data }) })
  }
  drop() {
    this.readyState = 3
    this.onerror?.()
    this.onclose?.({ code: 1006, reason: '' })
  }
}

export const latestSocket = () => FakeSocket.all.at(-1)!
export const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** A false clock, false sockets, and learner 7 with book 41. */
export function setScene() {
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

/** A page on top of the stack that notes where it leads instead of going there. */
export function pageAt<Query extends object>(fullPath: string) {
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
