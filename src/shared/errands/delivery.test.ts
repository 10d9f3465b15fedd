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

test('without keys, a failed first try of work from a week without a connection is followed by another one after a minute', async () => {
  const fetched = vi.fn().mockRejectedValue(new TypeError())
  vi.stubGlobal('fetch', fetched)
  const { addErrand, findOutcome } = await startApp()
  const entry = addErrand({ name: '提交', kind: 'work', request: { url: '/work' } })
  vi.setSystemTime(Date.now() + 7 * 24 * 3600_000)
  for (let tries = 0; tries < 2; tries++) {
    findOutcome(entry).catch(() => {})
    await vi.advanceTimersByTimeAsync(61_000)
  }
  expect(fetched).toHaveBeenCalledTimes(2)
})

test('without keys, newer work brings along each earlier one only once', async () => {
  const fetched = vi.fn(async () => new Response('<html>', { status: 504 }))
  vi.stubGlobal('fetch', fetched)
  const { addErrand, findOutcome } = await startApp()
  const entries = [1, 2, 3, 4].map((round) => addErrand({ name: '提交', kind: 'work', workId: 'level 7', request: { url: `/${round}` } }))
  findOutcome(entries[3]!).catch(() => {})
  await vi.advanceTimersByTimeAsync(10_000)
  expect(fetched).toHaveBeenCalledTimes(4)
})
