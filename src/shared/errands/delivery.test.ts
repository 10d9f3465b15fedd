/*
 * Simulates an app that is closed and opened again while the server ignores idempotency keys, and
 * counts the requests that reach `fetch`. Each start loads fresh modules, so promises held in
 * memory are gone, while the journal survives in `localStorage`. Fake timers move the clock
 * through pauses of minutes and days.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

vi.mock('@/phone/screen')

/** Starts the app anew: only the phone's storage remains. */
async function startApp() {
  vi.resetModules()
  setActivePinia(createPinia())
  // Must be imported after the reset: the modules loaded below then share this instance and see
  // the changed flag.
  const { idempotency } = await import('@/http/idempotency')
  idempotency.isSupported = false
  return { ...(await import('./outcomes')), ...(await import('./journal')) }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => void vi.unstubAllGlobals())

// The pauses last 1, 4, 16 and 64 minutes. The first three add up to 21, so a fourth try fits into
// the hour, but a fifth would need 85. An expired login restores the old count, so no pause begins
// and each start sends the work.
test.each([
  ['answers with HTTP 504', 4, async () => new Response('<html>', { status: 504 })],
  ['does not answer before the app is closed', 4, () => new Promise(() => {})],
  ['says that the login has expired', 60, async () => new Response('{"code":2008}')],
])('without keys, if the server %s, work is sent %i times in an hour in which the app is started each minute', async (_, tries, answer) => {
  const fetched = vi.fn(answer)
  vi.stubGlobal('fetch', fetched)
  const { addErrand } = await startApp()
  addErrand({ name: '提交', kind: 'work', request: { url: '/work' } })
  for (let minutes = 0; minutes < 60; minutes++) {
    const { resolveErrands } = await startApp()
    void resolveErrands()
    dispatchEvent(new Event('online'))
    await vi.advanceTimersByTimeAsync(60_000)
  }
  expect(fetched).toHaveBeenCalledTimes(tries)
})

test('without keys, a failed first try of work from a week without a connection is followed by another one after a minute', async () => {
  const fetched = vi.fn().mockRejectedValue(new TypeError())
  vi.stubGlobal('fetch', fetched)
  const { addErrand, resolveErrands } = await startApp()
  addErrand({ name: '提交', kind: 'work', request: { url: '/work' } })
  vi.setSystemTime(Date.now() + 7 * 24 * 3600_000)
  for (let tries = 0; tries < 2; tries++) {
    void resolveErrands()
    // The try is counted `OUTCOME_DELAY` after the call, so exactly 60 seconds later the pause
    // would not be over yet.
    await vi.advanceTimersByTimeAsync(61_000)
  }
  expect(fetched).toHaveBeenCalledTimes(2)
})

test('without keys, all work on the same level is sent in order when a try of the latest is due', async () => {
  const fetched = vi.fn(async (_url: string) => new Response('<html>', { status: 504 }))
  vi.stubGlobal('fetch', fetched)
  const { addErrand, resolveErrands } = await startApp()
  const finish = (url: string) => addErrand({ name: '提交', kind: 'work', workId: 'level 7', request: { url } })
  async function sentWithin(minutes: number) {
    fetched.mockClear()
    for (let minute = 0; minute < minutes; minute++) {
      void resolveErrands()
      await vi.advanceTimersByTimeAsync(60_000)
    }
    return fetched.mock.calls.map(([url]) => url.slice(-1)).join('')
  }
  finish('/1')
  finish('/2')
  // Only /2, the latest, has tries of its own, and /1 goes just before it. The second try follows
  // the pause of a minute; the next pause, of four minutes, outlasts this period.
  expect(await sentWithin(5)).toBe('1212')
  finish('/3')
  finish('/4')
  // /4 has never been tried, so it is due at once and takes the earlier three along, although /2
  // is still in its pause.
  expect(await sentWithin(1)).toBe('1234')
})

test('without keys, a page that is opened while work is being sent learns that it has arrived', async () => {
  vi.stubGlobal('fetch', async () => {
    await new Promise((resolve) => setTimeout(resolve, 5000))
    return new Response('{"code":200,"data":1}')
  })
  const { addErrand, resolveErrands } = await startApp()
  addErrand({ name: '提交', kind: 'work', request: { url: '/work' } })
  void resolveErrands()
  await vi.advanceTimersByTimeAsync(2000)
  // The try is already counted, so the pause has begun. `mustPause` still lets the entry through
  // because `outcomes` has its key, and `findOutcome` then returns the promise of the running
  // request.
  const hasArrived = resolveErrands()
  await vi.advanceTimersByTimeAsync(5000)
  expect(await hasArrived).toBe(true)
})

test('without keys, the parent is told after 29 days that work was not accepted', async () => {
  vi.stubGlobal('fetch', async () => new Response('<html>', { status: 504 }))
  const { addErrand, pendingErrands } = await startApp()
  addErrand({ name: '提交', kind: 'work', request: { url: '/work' } })
  for (let day = 0; day < 30; day++) {
    // Checked before each start, so the work is still pending when day 29 begins, and the start on
    // that day removes it. This function comes from the first start, but reads the same stored
    // journal.
    expect(pendingErrands()).toHaveLength(1)
    void (await startApp()).resolveErrands()
    await vi.advanceTimersByTimeAsync(24 * 3600_000)
  }
  expect(pendingErrands()).toEqual([])
})
