/*
 * Opens test pages on which a child works on a level, and checks in which order saves and finished
 * work reach the server and what remains stored on the phone. `sendErrand` is mocked: a request is
 * noted in `sent` and stays open until the test answers it, so each test decides what is still
 * under way when the next step happens. Progress goes to '/save' and finished work to '/finish'.
 * The stored entries outlive a page, which is why a test can close one page and go on with
 * another, or with `sendPending`.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendErrand, type Errand, type ErrandRequest } from '@/api/errand'
import { idempotency } from '@/http/idempotency'
import { refusalOf } from '@/http/messages'
import { screen } from '@/phone/screen'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { unsentProgress, workIdOf } from './journal'
import { sendPending } from './outcomes'
import { useProgress } from './progress'
import { useHandIn } from './useHandIn'

vi.mock('@/api/errand')

const LEVEL = workIdOf({ url: '/save' }, 7)
const requestOf = (data: object) => ({ url: '/finish', data })
const send = (data: object) => sendErrand(requestOf(data))
const finish: Errand<object, unknown, 'work'> = Object.assign(send, { url: '/finish', kind: 'work' as const, requestOf })

/** The requests that have reached the server. `resolve` and `reject` answer the last one. */
const sent: unknown[] = []
let resolve: (answer: unknown) => void
let reject: (failure: object) => void

const LOST = { errMsg: 'request:fail' }
const REFUSED = refusalOf({})
/**
 * A real timeout runs after the promise callbacks that are already queued, so the code under test
 * has reacted by then. With fake timers it would hang, so the test that uses them advances the
 * clock instead.
 */
const settled = () => new Promise((done) => setTimeout(done))
async function answer(failure?: object) {
  if (failure) reject(failure)
  else resolve(null)
  await settled()
}

/** Opens a page on which a child does some steps of a level, and can hand it in. */
function visit(outlastsWork = false) {
  const work = { steps: 0 }
  const progress = { workId: LEVEL, getProgress: () => work.steps, outlastsWork }
  const { page, handIn } = onShownPage(() => ({ handIn: useHandIn(finish, '提交', { progress }) }))
  function hide(steps: number) {
    work.steps = steps
    page.events.emit('hide')
  }
  return { page, handIn, hide }
}

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  idempotency.isSupported = true
  sent.length = 0
  vi.mocked(sendErrand).mockImplementation(({ url, data }: ErrandRequest) => {
    // A save is noted by its progress and other requests by their url, so [1, '/finish'] reads as
    // progress 1, then the finished work.
    sent.push(url === '/save' ? data : url)
    return new Promise((...ways) => ([resolve, reject] = ways))
  })
})
afterEach(() => void vi.useRealTimers())

test('progress waits for an earlier save, and is sent again without a message until it has arrived', async () => {
  const { hide } = visit()
  hide(1)
  hide(2)
  hide(3)
  expect(sent).toEqual([1])
  await answer()
  // 2 is skipped: while the save of 1 was open, 3 replaced it on the phone, and only the latest
  // progress is sent.
  expect(sent).toEqual([1, 3])
  await answer(LOST)
  await answer(LOST)
  expect(unsentProgress(LEVEL)).toBe(3)

  sendPending()
  await answer()
  expect([sent.at(-1), unsentProgress(LEVEL), screen.toast]).toEqual([3, undefined, undefined])
})

test('finished work waits for a save; the progress of the next round waits for the finished work', async () => {
  const { page, handIn, hide } = visit()
  hide(1)
  void handIn.finish(() => ({}))
  await settled()
  expect(sent).toEqual([1])
  await answer()
  await answer(LOST)
  page.end()
  // The reply to '/finish' was lost, so its outcome is unknown. The level still counts as
  // finished, and closing the page stores no progress.
  expect([sent, unsentProgress(LEVEL)]).toEqual([[1, '/finish'], undefined])

  const next = visit()
  next.hide(2)
  sendPending()
  await settled()
  // The third request is '/finish' again and not 2: the lost work is settled before progress of
  // the next round leaves the phone.
  expect(sent).toEqual([1, '/finish', '/finish'])
  await answer()
  next.page.end()
  expect(sent.at(-1)).toBe(2)
  await answer()
})

test('finished work waits only briefly for a save without an answer, and the latest progress is sent after both', async () => {
  vi.useFakeTimers()
  const { page, handIn, hide } = visit()
  hide(1)
  // Keeps the function that answers the save, because the request for '/finish' is about to
  // overwrite `resolve`.
  const arriveLate = resolve
  void handIn.finish(() => ({}))
  // The save has no answer during these 3000 ms, so '/finish' can be in `sent` only if the wait
  // for it ends by itself.
  await vi.advanceTimersByTimeAsync(3000)
  expect(sent).toEqual([1, '/finish'])
  resolve(null)
  await vi.advanceTimersByTimeAsync(0)
  hide(2)
  page.end()
  arriveLate(null)
  await vi.advanceTimersByTimeAsync(0)
  // Hiding and closing the page both save, yet 2 is sent once.
  expect(sent).toEqual([1, '/finish', 2])
  resolve(null)
  await vi.advanceTimersByTimeAsync(0)
})

test('refused work is unfinished again, also when its page is closed', async () => {
  const { page, handIn, hide } = visit()
  hide(4)
  await answer()
  void handIn.finish(() => ({}))
  await settled()
  page.end()
  expect(unsentProgress(LEVEL)).toBe(undefined)
  await answer(REFUSED)
  expect(unsentProgress(LEVEL)).toBe(4)
})

test('progress that outlasts its work is sent after the work, also if the page is closed before', async () => {
  const { page, handIn, hide } = visit(true)
  hide(4)
  await answer()
  void handIn.finish(() => ({}))
  await settled()
  page.end()
  await answer()
  sendPending()
  // The server had already accepted 4, but it is sent once more after '/finish'. Without
  // `outlastsWork`, finishing leaves no progress to send.
  expect(sent).toEqual([4, '/finish', 4])
  await answer()
})

test('a page that is still open when another parent signs in saves nothing for them', () => {
  // This must come before the page opens: `useWorkOwner` takes the parent's id then and keeps it,
  // so the page still saves for parent 1 after the switch.
  store('user', { id: 1 })
  const { page } = onShownPage(() => ({ progress: useProgress({ workId: LEVEL, getProgress: () => 'mine' }) }))
  store('user', { id: 2 })
  page.end()
  expect(unsentProgress(LEVEL)).toBe(undefined)
})

test('progress that has arrived is not sent again when the page is left again', async () => {
  const { hide } = visit()
  hide(1)
  // The answer has to arrive before the loop, since progress is remembered as saved only then.
  // After that, hiding the page with 1 finds the same JSON and stores nothing.
  await answer()
  for (let time = 0; time < 3; time++) {
    hide(1)
    await settled()
  }
  expect(sent).toEqual([1])
})
