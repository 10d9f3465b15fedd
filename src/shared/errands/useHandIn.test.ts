/*
 * Tests how a page hands in a child's finished work and shows its state on a card, from the first
 * send to the opening of the result. The errand is a mock function, so each test decides whether a
 * send is answered, refused or lost, and counts the calls. Work without an answer lies in the
 * journal in localStorage, through which a page that is opened later can go on with it. Two tests
 * skip the page and call `findOutcome` directly, with `fetch` replaced.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Errand } from '@/api/errand'
import { toLoginPage } from '@/http/login'
import { idempotency } from '@/http/idempotency'
import { refusalOf } from '@/http/messages'
import * as pages from '@/phone/pages'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { findOutcome } from './delivery'
import { addErrand, newKey, pendingErrands, updateEntry } from './journal'
import { resolveErrands } from './outcomes'
import { useHandIn } from './useHandIn'

vi.mock('@/phone/screen')
vi.mock('@/http/login')

type Work = { words: number }
const send = vi.fn<(work: Work) => Promise<number>>()
/**
 * An errand is a function with properties, so they are put on the mock itself. The cast is needed
 * because the mock's type knows only the first parameter, while the sender also passes the key.
 */
const errand = Object.assign(send, {
  url: '/work',
  kind: 'work',
  requestOf: (data: Work) => ({ url: '/work', data }),
}) as unknown as Errand<Work, number, 'work'>

/** Opens a page on which a child can hand in work. `opened` is called with the address of the result page. */
function visit(isCounted?: () => Promise<boolean>) {
  // Resolves with true if the result page has opened. A test returns undefined to simulate that it
  // hasn't.
  const opened = vi.fn<(url: string) => Promise<unknown>>(async () => true)
  const options = { resultOf: (id: number) => `/result?id=${id}`, resumes: true, isCounted }
  const visited = onShownPage(() => ({ handIn: useHandIn(errand, '提交成绩', options) }))
  // Happens in the same step as the opening of the page, so even work that is resumed at once
  // finds the replaced method when its result is ready.
  Object.assign(visited.page, { replace: opened })
  return { ...visited, opened }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  idempotency.isSupported = true
})

test('a card appears after a second; unsent work is sent again on a tap, when the page is shown and when the phone is online', async () => {
  const { page, handIn, opened } = visit()
  // The third argument of `setTimeout` is passed to `fail`: after five seconds the send rejects
  // with an empty object, which stands for no answer.
  send.mockImplementationOnce(() => new Promise((_, fail) => setTimeout(fail, 5000, {})))
  let words = 1
  // The counter shows how often the work is collected. If it were read again for a retry, the
  // second send would contain 2.
  void handIn.finish(() => ({ words: words++ }))
  await vi.advanceTimersByTimeAsync(900)
  expect(handIn.note).toBeUndefined()
  await vi.advanceTimersByTimeAsync(200)
  expect(handIn.note).toBe('waiting')
  // A tap while the first send is still running adds no request, as the total of four below
  // proves.
  await handIn.again()
  await vi.advanceTimersByTimeAsync(5000)
  expect(handIn.note).toBe('unsent')

  // The second send gets no answer and the third a refusal. They are triggered by the "show" event
  // and by the "online" event.
  send.mockRejectedValueOnce({}).mockRejectedValueOnce(refusalOf({}))
  page.events.emit('show')
  await vi.advanceTimersByTimeAsync(0)
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(0)
  expect(handIn.note).toBe('refused')
  send.mockResolvedValue(41)
  await handIn.again()
  // The four sends are the first one, "show", "online" and the last tap.
  expect(send.mock.calls.map(([work]) => work)).toEqual(Array(4).fill({ words: 1 }))
  expect(opened).toHaveBeenCalledExactlyOnceWith('/result?id=41')
})

test('a page that is opened again goes on with its unsent work', async () => {
  const { page, handIn } = visit()
  send.mockRejectedValue({})
  await handIn.finish(() => ({ words: 1 }))
  page.end()
  const next = visit()
  expect(next.handIn.note).toBe('waiting')
  // Set before the clock moves, so the resumed send already gets an answer.
  send.mockResolvedValue(41)
  await vi.advanceTimersByTimeAsync(0)
  await next.handIn.again()
  expect(next.opened).toHaveBeenCalledExactlyOnceWith('/result?id=41')
  // Compares body and key of all calls. A single distinct value means that the new page used the
  // stored key, so the server can recognise the work.
  expect(new Set(send.mock.calls.map((call) => JSON.stringify(call.slice(0, 2)))).size).toBe(1)
  // With the result open, nothing is left to resume, and the next visit starts a new exercise.
  expect(visit().handIn.isFinished).toBe(false)
})

test('without idempotency keys, opening the page again does not send the work each time, but a tap on the card does', async () => {
  idempotency.isSupported = false
  send.mockRejectedValue({})
  await visit().handIn.finish(() => ({ words: 1 }))
  for (let visits = 0; visits < 5; visits++) {
    const { page, handIn } = visit()
    await vi.advanceTimersByTimeAsync(1000)
    expect(handIn.note).toBe('unsent')
    // Only the fifth visit taps. With the first `finish` this makes the two sends that are
    // expected; the other four visits add none.
    if (visits === 4) await handIn.again()
    page.end()
  }
  expect(send).toHaveBeenCalledTimes(2)
})

test('without idempotency keys, work is still sent a few minutes after many taps on the card', async () => {
  idempotency.isSupported = false
  const { handIn, opened } = visit()
  send.mockRejectedValue({})
  await handIn.finish(() => ({ words: 1 }))
  // None of these taps may use up or put off the later automatic try, which has to come within the
  // five minutes below.
  for (let taps = 0; taps < 8; taps++) await handIn.again()
  send.mockResolvedValue(41)
  await vi.advanceTimersByTimeAsync(5 * 60_000)
  expect(opened).toHaveBeenCalledExactlyOnceWith('/result?id=41')
})

test('without idempotency keys, work that was accepted before the app was closed is not sent again', async () => {
  idempotency.isSupported = false
  const { page, handIn } = visit()
  send.mockRejectedValueOnce({})
  await handIn.finish(() => ({ words: 1 }))
  // Writes the state that is left if the app closes between the server's answer and the opening of
  // the result.
  updateEntry(pendingErrands()[0]!, { reply: { isRefusal: false, answer: 41 } })
  page.end()
  const { opened } = visit()
  await vi.advanceTimersByTimeAsync(0)
  // The one send is the failed one from the start. The result comes from the stored answer 41.
  expect([send.mock.calls.length, opened.mock.calls]).toEqual([1, [['/result?id=41']]])
})

test('work is not sent for a parent who signs in while the app waits for the first answer of the server', async () => {
  // It isn't known yet whether the server honours keys, so `findOutcome` has to ask with `fetch`
  // before it can send.
  idempotency.isSupported = undefined
  store('user', { id: 1 })
  const [sent, fetched] = [vi.fn(), vi.fn(() => new Promise((_, fail) => setTimeout(fail, 1000, new Error('slow'))))]
  vi.stubGlobal('fetch', fetched)
  const outcome = findOutcome(addErrand({ name: '提交', kind: 'work', request: { url: '/work' } }), sent).catch(() => 'waits')
  // The parent changes while that question is still open. The entry was added under parent 1, so
  // it must not go out with the login of parent 2.
  store('user', { id: 2 })
  await vi.advanceTimersByTimeAsync(1000)
  expect([await outcome, fetched.mock.calls.length, sent.mock.calls.length]).toEqual(['waits', 1, 0])
  // `beforeEach` resets mocks but not globals, so the stub has to be removed here.
  vi.unstubAllGlobals()
})

test('work whose entry another page has removed is sent again with the same key', async () => {
  const { handIn } = visit()
  send.mockRejectedValueOnce({}).mockResolvedValue(41)
  await handIn.finish(() => ({ words: 1 }))
  // Removes the entry from the journal, while the open page still holds the work and its key in
  // memory.
  localStorage.clear()
  await handIn.again()
  // The mock's type has only the first parameter, so the cast is needed to read the key, which is
  // the second.
  const [first, second] = send.mock.calls as unknown[][]
  expect(second![1]).toBe(first![1])
})

test('after an expired login, a tap on the card opens the login page, and sends nothing', async () => {
  store('user', { id: 1 })
  const { handIn } = visit()
  send.mockRejectedValue({ statusCode: 401 })
  await handIn.finish(() => ({ words: 1 }))
  // The mocked login module signs nobody out, so the test does it.
  store('user', undefined)
  expect(handIn.note).toBe('unsent')
  await handIn.again()
  expect([send.mock.calls.length, vi.mocked(toLoginPage).mock.calls.length]).toEqual([1, 1])
})

test('newer work waits for earlier work without an answer, but not for more than a day, and not after an error of the server', async () => {
  const written = { name: '提交', kind: 'work', workId: 'level 7' } as const
  // Both entries have the same `workId`, which is why the newer one has to wait for the older.
  const [older, newer] = ['/older', '/newer'].map((url) => addErrand({ ...written, request: { url } }))
  const fetched = vi.fn<() => Promise<Response>>().mockRejectedValue(new Error('offline'))
  vi.stubGlobal('fetch', fetched)
  async function arrive() {
    // A fresh key makes each call an errand of its own instead of a repeat of the last one. Its
    // sender succeeds at once, so "waits" can only come from the older work, which is sent with
    // `fetch`.
    const arriving = findOutcome({ ...newer!, key: newKey() }, async () => 'arrived').catch(() => 'waits')
    await vi.advanceTimersByTimeAsync(60_000)
    return arriving
  }
  expect(await arrive()).toBe('waits')
  const headers = { 'accept-idempotency-key': '1' }
  // Creates a new `Response` for each call, because a body can be read only once.
  fetched.mockImplementation(async () => new Response('{"code":500,"msg":"没有这一关"}', { status: 500, headers }))
  expect(await arrive()).toBe('arrived')
  fetched.mockRejectedValue(new Error('offline'))
  vi.setSystemTime(Date.now() + 25 * 3600_000)
  expect(await arrive()).toBe('arrived')
  // The older work was passed over, not given up: its entry is still there to be sent.
  expect(pendingErrands()).toContainEqual(older)
  vi.unstubAllGlobals()
})

test('after a server error, the child can do the same exercise again when the page is opened again', async () => {
  const { page, handIn } = visit()
  send.mockRejectedValue({ statusCode: 500 })
  await handIn.finish(() => ({ words: 1 }))
  page.end()
  // The entry stays in the journal, but it no longer occupies the page: work that met a server
  // error isn't resumed on the next visit.
  expect(visit().handIn.isFinished).toBe(false)
  expect(pendingErrands()).toHaveLength(1)
})

test('a result that did not open can be opened by a tap, and the work is not sent again', async () => {
  const { handIn, opened } = visit()
  send.mockResolvedValue(41)
  // Only the first attempt to open the result fails; the next one gets the default answer of
  // `visit`.
  opened.mockResolvedValueOnce(undefined)
  await handIn.finish(() => ({ words: 1 }))
  expect(handIn.note).toBe('unseen')
  await handIn.again()
  expect([send.mock.calls.length, opened.mock.calls]).toEqual([1, [['/result?id=41'], ['/result?id=41']]])
})

test('work that the server has refused while the parent looked at another app can be handed in again', async () => {
  const { page, handIn } = visit()
  // Makes the app look hidden to code that asks for the top page. The refusal must still settle
  // the work, or its entry would remain.
  vi.spyOn(pages, 'topPage').mockReturnValue({ hidden: true } as Page)
  send.mockRejectedValueOnce(refusalOf({})).mockResolvedValue(41)
  await handIn.finish(() => ({ words: 1 }))
  expect([handIn.note, pendingErrands()]).toEqual(['refused', []])
  page.end()
})

test.each([
  [true, '提交成绩成功'],
  [false, '提交成绩没有成功'],
])('the page is closed while the app asks whether refused work was counted (%s): the message is "%s"', async (isCounted, text) => {
  // The question takes two seconds, and the page closes after one, so the answer arrives when no
  // card is left to show it.
  const { page, handIn } = visit(() => new Promise((resolve) => setTimeout(resolve, 2000, isCounted)))
  send.mockRejectedValue(refusalOf({}))
  void handIn.finish(() => ({ words: 1 }))
  await vi.advanceTimersByTimeAsync(1000)
  page.end()
  void resolveErrands()
  await vi.advanceTimersByTimeAsync(5000)
  // Exactly one message, and no entry left: the closed page and `resolveErrands` must not both
  // report the outcome. Refused work that was counted after all is reported as a success.
  expect([vi.mocked(toast).mock.calls.map(([shown]) => shown), pendingErrands()]).toEqual([[text], []])
})
