import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

vi.mock('@/phone/screen')

/** Starts the app anew: only the phone's storage remains. */
async function startApp() {
  vi.resetModules()
  setActivePinia(createPinia())
  const { idempotency } = await import('@/http/idempotency')
  idempotency.isSupported = false
  return { ...(await import('./delivery')), ...(await import('./journal')) }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => void vi.unstubAllGlobals())

test.each([
  ['answers with HTTP 504', 4, async () => new Response('<html>', { status: 504 })],
  ['does not answer before the app is closed', 4, () => new Promise(() => {})],
  ['says that the login has expired', 60, async () => new Response('{"code":2008}')],
])('without keys, if the server %s, work is sent %i times in an hour in which the app is started each minute', async (_, tries, answer) => {
  const fetched = vi.fn(answer)
  vi.stubGlobal('fetch', fetched)
  const entry = (await startApp()).addErrand({ name: '提交', kind: 'work', request: { url: '/work' } })
  for (let minutes = 0; minutes < 60; minutes++) {
    const { findOutcome } = await startApp()
    findOutcome(entry).catch(() => {})
    dispatchEvent(new Event('online'))
    await vi.advanceTimersByTimeAsync(60_000)
  }
  expect(fetched).toHaveBeenCalledTimes(tries)
})
