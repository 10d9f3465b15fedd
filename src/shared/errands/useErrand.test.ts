/*
 * Tests how a page gets a purchase or another errand done exactly once, even if replies are lost,
 * the page is closed, the login expires or the server ignores idempotency keys. `visit` opens a
 * page with two errands, `outcomeOf` runs a send to its end under fake timers, and the mocked
 * `request` hands what was sent to `serve`, which acts before the reply may be dropped. So
 * `server.done` shows what has really happened, whatever the page believes. The journal in
 * localStorage connects one send, page or window with the next, and is emptied before each test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { errand } from '@/api/errand'
import { ERRAND_HEADER } from '@/api/records'
import { ACCEPT_KEY_HEADER, idempotency } from '@/http/idempotency'
import { session } from '@/http/session'
import type { Page } from '@/phone/pages'
import { request, type RequestOptions } from '@/phone/request'
import { modal, toast } from '@/phone/screen'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { useUserStore } from '@/store/user'
import { addErrand, entryFieldsOf, pendingErrands, recordSuccess } from './journal'
import { resolveErrands, sendPending } from './outcomes'
import { useErrand } from './useErrand'

// Vitest hoists these calls above the imports, so the code under test gets the mocks. Without a
// factory, the mocked functions return undefined until a test gives them an answer.
vi.mock('@/phone/request')
vi.mock('@/phone/screen')
vi.mock('@/shared/tasks/tasks')

interface Gift {
  points: number
  payPassword: string
}
/**
 * Spread into each gift that the server should accept. The storage test also searches localStorage
 * for this value.
 */
const PASSWORD = { payPassword: 'digest' }
/**
 * The field named by `payPasswordField` is not stored. The app can therefore look up a stored gift
 * by its key, but can't make it by sending the stored request.
 */
const makeGift = errand<Gift, string>('/gift', {
  kind: 'purchase',
  payPasswordField: 'payPassword',
  inQuery: true,
})
/**
 * Has no pay password, so its stored request is complete and can be sent again without the form.
 */
const handIn = errand<{ level: number }, string>('/level', { kind: 'other' })

const header = { [ACCEPT_KEY_HEADER]: '1' }
/** A server that acts once for each idempotency key, and lists what it has done. The next `lostReplies` replies don't arrive. */
const server = { done: [] as [key: string, body: unknown][], lostReplies: 0, requestCount: 0 }

/**
 * Acts like a server that remembers keys: a known key gets the old answer, and nothing is done
 * again. A refusal is not remembered, so the same key could still succeed later.
 */
function serve({ url, header, data, query }: RequestOptions) {
  const key = header?.[ERRAND_HEADER] ?? ''
  // The gift travels in the query and the level in the data, so both are merged into one body.
  const body = { ...(data as object), ...(query as object) }
  const known = server.done.findIndex(([other]) => other === key)
  server.requestCount++
  // Only an unknown key needs the password. A retry from the storage, which lacks it, still gets
  // the answer of a gift that was made, and a refusal if it never arrived.
  if (known < 0 && url === '/gift' && !('payPassword' in body && body.payPassword)) return { code: 500, msg: '支付密码错误' }
  if (known < 0) server.done.push([key, { ...body, payPassword: undefined }])
  // The number is the place of the key in `done`, counted from 1. The first key gets "answer 1",
  // and so does its retry (index 0, plus 1); a second key gets "answer 2". The tests read from it
  // whether a send was a retry or a new errand.
  return { code: 200, data: `answer ${known < 0 ? server.done.length : known + 1}` }
}

const pages: Page[] = []

/** Opens a page with a form in which the parent has typed a gift of `typed` points. */
function visit(onEarlierSuccess: (isInForm: boolean) => void = () => {}, typed = 0) {
  // `isUnchanged` compares the points of an earlier gift with `typed`. With the default 0 it is
  // false for the gifts of these tests, as if the parent had already changed the form.
  const visited = onShownPage(() => ({
    gift: useErrand(makeGift, '余额赠送', { onEarlierSuccess, isUnchanged: ({ points }) => points === typed }),
    level: useErrand(handIn, '提交成绩'),
  }))
  pages.push(visited.page)
  return visited
}

/** Waits until all retries are over. Returns the answer of the server, or "failed". */
async function outcomeOf<T>(sending: Promise<T>) {
  // Both handlers are attached before the clock moves. A rejection during the retries would
  // otherwise have no handler yet, and Vitest would report it as an error.
  const outcome = sending.then(
    (answer) => answer,
    () => 'failed',
  )
  // The retries wait on fake timers, so they only go on while the clock is advanced. A send that
  // needs more than ten seconds would leave the test hanging.
  await vi.advanceTimersByTimeAsync(10_000)
  return outcome
}

beforeEach(() => {
  // `splice(0)` empties the list while it returns the pages. A page that the previous test left
  // open is then no longer on top when this test sends events or messages.
  for (const page of pages.splice(0)) page.onTop.value = false
  vi.useFakeTimers()
  // Must come before the mocks are set up below, as it removes their implementations and any
  // `Once` answers that the previous test didn't use.
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  // The spy belongs to the store of the current Pinia, so it can only be set after
  // `setActivePinia`.
  vi.spyOn(useUserStore(), 'refreshUserInfo').mockResolvedValue()
  // Changes the object in place, because `serve` and the mocked `request` refer to this one.
  Object.assign(server, { done: [], lostReplies: 0, requestCount: 0 })
  idempotency.isSupported = true
  // `serve` runs first, and only then is the reply dropped: a lost reply means that the server has
  // acted but the app doesn't know it. The count falls below zero with further requests, so tests
  // set `lostReplies` anew instead of adding to it.
  vi.mocked(request).mockImplementation(async (options) => {
    const reply = { statusCode: 200, header, data: serve(options) }
    if (server.lostReplies-- > 0) throw { errMsg: 'request:fail' }
    return reply
  })
})

// Lets timers that are still waiting run out under the mocks of their own test, rather than in the
// next one.
afterEach(() => vi.advanceTimersByTimeAsync(10_000))

test('after a lost reply the request is retried without a message; after a refusal it is not', async () => {
  const { gift } = visit()
  // The first two requests lose their replies, and the third gets one. All three carry the same
  // key, so the server has made one gift and answers "answer 1".
  server.lostReplies = 2
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 1')
  expect(server.done).toHaveLength(1)
  expect(toast).not.toHaveBeenCalled()
  server.requestCount = 0
  expect(await outcomeOf(gift.send({ points: 100, payPassword: '' }))).toBe('failed')
  // A refusal is a definite outcome, so one request is enough.
  expect(server.requestCount).toBe(1)
  // The outcome of the first gift is known, so the same request is now a new gift, not a retry.
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 2')
})

test('while the outcome of a gift is unknown, no other is sent: the parent is told of the first one instead', async () => {
  const { gift } = visit()
  // Four lost replies outlast the tries of a single send, so it fails although the gift was made.
  // Many tests below start in this way.
  server.lostReplies = 4
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  // The same body on the same page counts as a retry: it goes with the old key and gets the old
  // answer.
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 1')

  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 200, ...PASSWORD }))
  expect(await outcomeOf(gift.send({ points: 300, ...PASSWORD }))).toBe('failed')
  expect(toast).toHaveBeenLastCalledWith('上一笔余额赠送已成功', expect.anything())
  // The gift of 300 was held back once and is now the third key after 100 and 200. A lower number
  // would mean that one of them was lost, a higher one that a gift was made twice.
  expect(await outcomeOf(gift.send({ points: 300, ...PASSWORD }))).toBe('answer 3')
})

test('the same gift from another page is a new one, but is only sent after the parent was told of the earlier one', async () => {
  const { page, gift } = visit()
  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  page.end()
  const onEarlierSuccess = vi.fn()
  // This form shows 100 as well, yet `onEarlierSuccess` gets false below: the earlier gift was
  // begun on another page, so it isn't the one in this form.
  const next = visit(onEarlierSuccess, 100)
  expect(await outcomeOf(next.gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  expect(onEarlierSuccess).toHaveBeenCalledWith(false, expect.anything())
  expect(await outcomeOf(next.gift.send({ points: 100, ...PASSWORD }))).toBe('answer 2')
})

test.each([
  ['the form still shows it', 100, true, '余额赠送成功'],
  ['the parent is typing the next one', 300, false, '上一笔余额赠送已成功'],
])('a gift whose reply was lost turns out to have succeeded when the network is back: %s', async (_, typed, isInForm, text) => {
  const onEarlierSuccess = vi.fn()
  const { gift } = visit(onEarlierSuccess, typed)
  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  // The event makes the app ask again with the stored key. By now all lost replies are used up, so
  // the server's answer arrives.
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(10_000)
  // The body that the form gets back has no `payPassword`.
  expect(onEarlierSuccess).toHaveBeenCalledExactlyOnceWith(isInForm, { points: 100 })
  expect(toast).toHaveBeenLastCalledWith(text, expect.anything())
})

test('the entry of a gift is removed when the login has expired, unless an earlier try may have arrived', async () => {
  const { gift } = visit()
  // This answer replaces `serve` for one request, so the server has made no gift, and the entry
  // can be dropped without risk of a second one.
  vi.mocked(request).mockResolvedValueOnce({ statusCode: 200, header, data: { code: 2008 } })
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  expect(pendingErrands()).toEqual([])

  // The reply to the first try is lost, and only the retry meets the expired login: the gift may have been made.
  vi.mocked(request)
    .mockRejectedValueOnce({})
    .mockResolvedValueOnce({ statusCode: 200, header, data: { code: 2008 } })
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  expect(pendingErrands()).toHaveLength(1)
})

test('a gift whose success another window has recorded is not sent again', async () => {
  const { gift } = visit()
  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  // Stands for the other window: it writes to the same journal, while this page still takes the
  // outcome for unknown.
  recordSuccess(pendingErrands()[0]!)
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 1')
  // The recorded gift has been used up as the answer to one retry. The next send of the same body
  // is a new gift with its own key.
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 2')
})

test('with a full storage nothing is sent, and the parent is told why', async () => {
  const { gift } = visit()
  vi.spyOn(console, 'warn').mockReturnValue()
  // localStorage inherits `setItem` from this prototype, so the mock reaches each write.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full')
  })
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  // The entry must be stored before the request goes out. Otherwise a gift with a lost reply would
  // leave no trace, and the app could never find out its outcome.
  expect([server.requestCount, pendingErrands()]).toEqual([0, []])
  expect(toast).toHaveBeenCalledExactlyOnceWith('手机存储空间已满，请清理后再试')
})

test('after a minute without an answer, the parent is told, and there is no retry', async () => {
  const { gift } = visit()
  // Each request hangs for a minute and then fails. A retry would start another minute, so
  // `sending` would not be settled when the test awaits it.
  vi.mocked(request).mockImplementation(() => new Promise((_, fail) => setTimeout(() => fail({ errMsg: 'request:fail timeout' }), 60_000)))
  const sending = gift.send({ points: 100, ...PASSWORD }).catch(() => 'failed')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await sending).toBe('failed')
  expect(toast).toHaveBeenLastCalledWith('余额赠送还没有结果，\n联网后会自动确认')
})

test('a gift that never arrived stops the next one once, with a message', async () => {
  const { gift } = visit()
  // The request fails before `serve` sees it, so unlike after a lost reply, the server knows
  // nothing of this gift.
  vi.mocked(request).mockRejectedValue({ errMsg: 'request:fail' })
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  vi.mocked(request).mockImplementation(async (options) => ({ statusCode: 200, header, data: serve(options) }))
  // Before the gift of 200, the app asks about the one of 100. Its stored request has no pay
  // password and its key is unknown, so the server refuses it: it is now certain that the first
  // gift failed. The parent learns this, and 200 has to be sent again.
  expect(await outcomeOf(gift.send({ points: 200, ...PASSWORD }))).toBe('failed')
  expect(toast).toHaveBeenLastCalledWith('余额赠送没有成功', expect.anything())
  expect(server.done).toEqual([])
  expect(await outcomeOf(gift.send({ points: 200, ...PASSWORD }))).toBe('answer 1')
})

test('before a gift whose outcome is unknown after a day is repeated, the parent reads a message, and is then asked', async () => {
  const { gift } = visit()
  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  // Moves the date without running timers, as if the phone had been off for a day.
  vi.setSystemTime(Date.now() + 24 * 3600_000)
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  expect(toast).toHaveBeenLastCalledWith('余额赠送没有得到确认，\n重试前请先查看记录', expect.anything())
  // In this dialog "confirm" stops the gift and "cancel" lets it go out, as the two outcomes below
  // show.
  vi.mocked(modal).mockResolvedValueOnce('confirm').mockResolvedValueOnce('cancel')
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 2')
})

test('a server that ignores idempotency keys gets each errand once, also if it honours them later', async () => {
  const unconfirmed = ['余额赠送没有得到确认，\n重试前请先查看记录', expect.anything()]
  idempotency.isSupported = false
  const { page, gift } = visit()
  // One lost reply is enough here: without keys a retry could make a second gift, so the app
  // doesn't try again by itself.
  server.lostReplies = 1
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
  expect(vi.mocked(toast).mock.calls).toEqual([unconfirmed])
  // The app is closed while it sends the next gift, and started again.
  addErrand({ ...entryFieldsOf(makeGift, { points: 200, ...PASSWORD }), name: '余额赠送' })
  // From here on the server honours keys, but the stored gift was begun when it didn't. Sending it
  // now could make it twice, so the app only reports it as unconfirmed and removes it.
  idempotency.isSupported = true
  page.end()
  vi.setSystemTime(Date.now() + 60_000)
  await outcomeOf(resolveErrands())
  expect(vi.mocked(toast).mock.calls).toEqual([unconfirmed, unconfirmed])
  // The single request is that of the first gift. The gift of 200 never left the phone.
  expect([server.requestCount, pendingErrands()]).toEqual([1, []])
  // The first gift may have been made. On another page, too, the parent is asked before they make the same again, until they have agreed.
  vi.mocked(modal).mockResolvedValueOnce('confirm').mockResolvedValueOnce('cancel')
  const outcomes = []
  // Each round opens a new page. The first is stopped by "confirm", the second gets past the
  // question with "cancel", and the third isn't asked: two dialogs for three tries. The numbers
  // start at 2 because the gift with the lost reply was the first.
  for (let tries = 0; tries < 3; tries++) outcomes.push(await outcomeOf(visit().gift.send({ points: 100, ...PASSWORD })))
  expect([outcomes, vi.mocked(modal).mock.calls.length]).toEqual([['failed', 'answer 2', 'answer 3'], 2])
})

describe('a server that answers with HTTP 500', () => {
  // Gives the same reply to each request without calling `serve`, so `server.done` stays empty and
  // the first gift after `recover` gets "answer 1".
  const answerWith = (msg: string) =>
    vi.mocked(request).mockImplementation(async () => ({ statusCode: 500, header, data: { code: 500, msg } }))
  const recover = () => vi.mocked(request).mockImplementation(async (options) => ({ statusCode: 200, header, data: serve(options) }))

  test('ignores keys: the parent reads its message and that the gift was not confirmed, and is asked before they make the same again', async () => {
    idempotency.isSupported = false
    const { gift } = visit()
    answerWith('系统繁忙')
    expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('failed')
    // The first text is the server's own. The second repeats it in brackets and adds that the gift
    // is unconfirmed.
    expect(vi.mocked(toast).mock.calls.map(([text]) => text)).toEqual([
      '系统繁忙',
      '余额赠送没有得到确认（系统繁忙），\n重试前请先查看记录',
    ])
    recover()
    vi.mocked(modal).mockResolvedValueOnce('cancel')
    expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 1')
    expect(modal).toHaveBeenCalledOnce()
  })

  test('repeats for each key that the password is wrong: another password is sent at once, and nothing is left to confirm', async () => {
    const { gift } = visit()
    answerWith('支付密码错误')
    await outcomeOf(gift.send({ points: 100, payPassword: 'wrong' }))
    // Read now, because the entry is gone once the second send has cleared it up.
    const wrongKey = pendingErrands()[0]!.key
    // Only the old key keeps failing. The same message for a repeated key is taken as a refusal,
    // so the first gift needs no confirmation, and the new key can go out in the same send.
    vi.mocked(request).mockImplementation(async (options) =>
      options.header?.[ERRAND_HEADER] === wrongKey
        ? { statusCode: 500, header, data: { code: 500, msg: '支付密码错误' } }
        : { statusCode: 200, header, data: serve(options) },
    )
    expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }))).toBe('answer 1')
    expect([pendingErrands(), vi.mocked(modal).mock.calls]).toEqual([[], []])
  })

  test('may have made a gift: the parent is asked before they make the same again, but not before another one', async () => {
    const { gift } = visit()
    answerWith('系统繁忙')
    await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
    vi.mocked(modal).mockResolvedValueOnce('confirm').mockResolvedValueOnce('cancel')
    // Forgets the calls so far but keeps the implementation, so the server still answers with its
    // error.
    vi.mocked(request).mockClear()
    await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
    // One request went out before the question, and "confirm" ended the send there. After "cancel"
    // two more follow, which gives the 3 below.
    expect(request).toHaveBeenCalledOnce()
    await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
    expect(request).toHaveBeenCalledTimes(3)
    await outcomeOf(gift.send({ points: 200, ...PASSWORD }))
    // Still 2: the gift of 200 differs from the unconfirmed one, so there was no third question.
    expect(modal).toHaveBeenCalledTimes(2)
  })
})

test('if another window has told the parent of a success since their tap, the next gift is stopped once', async () => {
  const { gift } = visit()
  const tappedAt = Date.now()
  await vi.advanceTimersByTimeAsync(1000)
  // The success is recorded one second after the tap, so the parent can't have known of it when
  // they tapped.
  recordSuccess(addErrand({ ...entryFieldsOf(makeGift, { points: 50, ...PASSWORD }), name: '余额赠送' }))
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }, tappedAt))).toBe('failed')
  expect(toast).toHaveBeenLastCalledWith('上一笔余额赠送已成功', expect.anything())
  // The tap time is the same as before, but the message has been shown by now, so it doesn't stop
  // the gift again.
  expect(await outcomeOf(gift.send({ points: 100, ...PASSWORD }, tappedAt))).toBe('answer 1')
})

test('a message that was read while the pay password was typed is shown again, and stops the next gift', async () => {
  const { page, gift } = visit()
  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  page.end()
  const next = visit()
  // The fake clock stands still between these lines. One millisecond less makes the tap older than
  // the message that `resolveErrands` is about to show.
  const tappedAt = Date.now() - 1
  await outcomeOf(resolveErrands())
  // Drops the first showing of the message, so that the count below proves the second one.
  vi.mocked(toast).mockClear()
  expect(await outcomeOf(next.gift.send({ points: 200, ...PASSWORD }, tappedAt))).toBe('failed')
  expect(toast).toHaveBeenCalledExactlyOnceWith('上一笔余额赠送已成功', expect.anything())
  expect(await outcomeOf(next.gift.send({ points: 200, ...PASSWORD }, tappedAt))).toBe('answer 2')
})

test('when the profile did not load at the sign-in, a gift waits for it', async () => {
  // Signs a parent in whose profile is missing: there is a token, but the user store is still
  // empty.
  Object.assign(session, { token: () => 'token', userInfo: () => useUserStore().userInfo })
  const profile = { id: 1, name: 'Mum', nickname: '', imagePath: 'a' }
  // Answers the first request, which must be the one for the profile. It bypasses `serve` and uses
  // up none of the lost replies.
  vi.mocked(request).mockResolvedValueOnce({ statusCode: 200, header, data: { code: 200, data: profile } })
  const { gift } = visit()
  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  // The entry could only get this parent's id if the profile was loaded before the gift was
  // stored.
  expect(pendingErrands()).toMatchObject([{ parentId: 1 }])
  // `session` is shared by the whole file and not restored by `beforeEach`, so the test signs out
  // itself.
  Object.assign(session, { token: () => '', userInfo: () => undefined })
})

test('after the page was closed, the parent is told the outcome of a gift; its pay password is never stored', async () => {
  const { page, gift } = visit()
  server.lostReplies = 4
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  // The spread copies all stored entries into a plain object, so the search covers the whole
  // storage.
  expect(JSON.stringify({ ...localStorage })).not.toContain('digest')
  await outcomeOf(resolveErrands())
  expect(toast).not.toHaveBeenCalledWith('上一笔余额赠送已成功', expect.anything())
  page.end()
  await outcomeOf(resolveErrands())
  expect(toast).toHaveBeenLastCalledWith('上一笔余额赠送已成功', expect.anything())
  expect(useUserStore().refreshUserInfo).toHaveBeenCalled()
  server.requestCount = 0
  await outcomeOf(resolveErrands())
  // After the parent has been told, the gift is settled, and nothing is left to ask the server
  // about.
  expect(server.requestCount).toBe(0)
})

test('messages are shown one after the other, and wait for a parent who has signed out', async () => {
  store('user', { id: 1 })
  const { gift, level, page } = visit()
  // Four for each of the two sends.
  server.lostReplies = 8
  await outcomeOf(gift.send({ points: 100, ...PASSWORD }))
  await outcomeOf(level.send({ level: 1 }))
  page.end()
  vi.mocked(toast).mockClear()
  // The server has executed both requests, but all replies were lost. Now the app finds out, and has two messages to show.
  sendPending()
  await resolveErrands()
  expect(toast).toHaveBeenCalledOnce()
  // With another parent signed in, the second message is held back rather than shown to the wrong
  // person.
  store('user', { id: 2 })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(toast).toHaveBeenCalledOnce()
  store('user', { id: 1 })
  sendPending()
  await vi.advanceTimersByTimeAsync(10_000)
  // Compared as sets, because the order of the two messages doesn't matter.
  expect(new Set(vi.mocked(toast).mock.calls.map(([text]) => text))).toEqual(new Set(['上一笔余额赠送已成功', '上一笔提交成绩已成功']))
  expect(pendingErrands()).toEqual([])
})

test('an answer that arrives after the page was closed is shown as a message, and another page can wait for it', async () => {
  const { page, gift } = visit()
  server.lostReplies = 1
  const sending = gift.send({ points: 100, ...PASSWORD }).catch(() => 'left')
  // Long enough for the first reply to be lost, but the send is still under way when the page
  // closes.
  await vi.advanceTimersByTimeAsync(100)
  page.end()
  // The result says whether there was an errand for this address to wait for: the gift was
  // pending, but no level was ever sent.
  expect(await outcomeOf(Promise.all([resolveErrands(makeGift.url), resolveErrands(handIn.url)]))).toEqual([true, false])
  await sending
  expect(toast).toHaveBeenLastCalledWith('上一笔余额赠送已成功', expect.anything())
})

test('finished work is handed in once, and does not wait for other work', async () => {
  const { page, level } = visit()
  server.lostReplies = 4
  await outcomeOf(level.send({ level: 1 }))
  // Written straight to the journal, like work that was stored but not yet sent. `kind` replaces
  // that of `handIn`, and `task` is the code that must be completed after the success.
  addErrand({ ...entryFieldsOf(handIn, { level: 2 }), kind: 'work', name: '提交成绩', task: 'WORD_STUDY' })
  expect(tryCompleteTaskByCode).not.toHaveBeenCalled()
  // Level 2 has a different body, so this send is a retry of level 1 and goes ahead without it.
  expect(await outcomeOf(level.send({ level: 1 }))).toBe('answer 1')
  page.end()
  await outcomeOf(resolveErrands())
  expect(server.done.map(([, body]) => body)).toMatchObject([{ level: 1 }, { level: 2 }])
  expect(tryCompleteTaskByCode).toHaveBeenCalledExactlyOnceWith('WORD_STUDY')
  expect(toast).toHaveBeenLastCalledWith('提交成绩成功', expect.anything())
})

// The columns are the label, the kind, the age in days and the expected requests. Work is still
// sent at 28 days but no longer at 30, while a gift is already too old after one day.
test.each([
  ['a gift', 'purchase', 1, 0],
  ['finished work', 'work', 28, 1],
  ['finished work', 'work', 30, 0],
] as const)(
  '%s (%s) whose reply was lost %i days ago is sent again %i times: only while the server surely remembers its key',
  async (_, kind, days, times) => {
    addErrand({ ...entryFieldsOf(handIn, { level: 1 }), kind, name: '提交成绩' })
    vi.setSystemTime(Date.now() + days * 24 * 3600_000)
    await outcomeOf(resolveErrands())
    expect(server.requestCount).toBe(times)
  },
)
