/*
 * Runs `httpGet` and `httpPost` with the real interceptor and page stack, but with a mocked
 * `fetch`, fake timers and a replaced session. A test sets the reply with `answer`, sends
 * requests, and checks what the caller gets, which toast is shown, whether the parent is signed
 * out and which pages are open. The interceptor and the pages are set up once; session, toast and
 * page stack are put back before each test. Where the code waits, a test must advance the timers
 * itself.
 */
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { goBack, openPage, pageStack, relaunch, startPages } from '@/phone/pages'
import { interceptRequests } from '@/phone/request'
import { hideToast, screen } from '@/phone/screen'
import { emptyPage } from '@/phone/testing'
import { getEnvBaseUrl } from './hosts'
import { httpGet, httpPost, type HttpOptions } from './http'
import { ACCEPT_KEY_HEADER, idempotency } from './idempotency'
import { httpInterceptor } from './interceptor'
import { refusalOf } from './messages'
import { session } from './session'

const fetched = vi.fn<typeof fetch>()
/**
 * Makes a new `Response` for each call, because the body of one can be read only once and some
 * tests send several requests.
 */
const answer = (status: number, body: unknown) =>
  fetched.mockImplementation(async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }))
let elapsed = 0
const toastText = () => screen.toast?.text

beforeAll(async () => {
  interceptRequests((options) => httpInterceptor.invoke(options))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await startPages([emptyPage('home'), emptyPage('list'), emptyPage('pages/login/index')], 'home')
})

beforeEach(async () => {
  vi.stubGlobal('fetch', fetched)
  // Fake time starts at the real time again in each test, so the offset has to grow: 60 seconds in
  // the first test, 120 in the second.
  vi.useFakeTimers()
  // After an expired login, the app ignores further ones for a while. So each test begins a minute later than the previous one.
  vi.advanceTimersByTime((elapsed += 60_000))
  // By default a parent with id 7 is signed in without a token. `logout` is only a mock: it counts
  // calls and leaves the session as it is.
  session.token = () => ''
  session.userInfo = () => ({ id: 7 })
  session.logout = vi.fn()
  hideToast()
  await relaunch('/home')
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

describe('a reply', () => {
  const code = (value: unknown, rest: object = {}) => ({ code: value, ...rest })

  test.each<[string, number, unknown, unknown]>([
    ['code 0', 200, code(0, { data: [1] }), [1]],
    ['code 200 as text', 201, code('200', { data: 'x' }), 'x'],
    ['success without data', 200, code(200), undefined],
  ])('with %s gives its data', async (_, status, body, data) => {
    answer(status, body)
    expect(await httpGet('/list')).toEqual(data)
    expect(toastText()).toBeUndefined()
  })

  // The columns are the status, the body, the expected toast, the kind of rejection and the
  // options. `hideBizErrorToast` silences a refusal sent with 2xx but not a reply with status 500;
  // `hideErrorToast` silences the latter.
  test.each<[string, number, unknown, string, 'body' | 'refusal' | 'reply', Partial<HttpOptions>?]>([
    ['2xx with another code', 200, code(500, { msg: '余额不足' }), '余额不足', 'refusal'],
    ['2xx without a code', 200, { data: 1 }, '请求错误', 'body'],
    ['2xx that is no JSON', 200, 'fine', '请求错误', 'body'],
    ['a message behind a comma', 200, code(1, { data: '500, 名字已存在' }), '名字已存在', 'refusal'],
    ['500', 500, code(0, { msg: '坏了' }), '坏了', 'reply'],
    ['404 without a message', 404, 'no', '请求错误', 'reply'],
    ['502', 502, code(500, { msg: 'x' }), '服务正在升级中，请稍后再试~', 'reply'],
    ['503', 503, '', '服务暂时不可用，请稍后再试~', 'reply'],
    ['a hidden refusal', 200, code(500, { msg: 'x' }), '', 'refusal', { hideBizErrorToast: true }],
    ['a hidden error', 500, '', '', 'reply', { hideErrorToast: true }],
    ['an error with hidden refusals', 500, code(1, { msg: 'x' }), 'x', 'reply', { hideBizErrorToast: true }],
  ])('with %s rejects, after a toast unless the options hide it', async (_, status, body, text, rejection, options) => {
    answer(status, body)
    const error: unknown = await httpPost('/save', {}, undefined, undefined, options).catch((reason: unknown) => reason)
    // What the caller catches differs: the body itself if it has no code, the result of
    // `refusalOf` if its code is a refusal, and the whole reply if the status is an error.
    const rejections = { body, refusal: refusalOf(body as object), reply: expect.objectContaining({ statusCode: status }) as object }
    expect(error).toEqual(rejections[rejection])
    expect(toastText() ?? '').toBe(text)
    expect(session.logout).not.toHaveBeenCalled()
  })

  test('with data for a parent who has signed out meanwhile is dropped, so that no page stores it for the next one', async () => {
    answer(200, code(0, { data: [1] }))
    // Both requests start for parent 7 and are answered after the change to parent 8. Only the
    // read is rejected; the caller of the POST still learns its result.
    const [read, change] = [httpGet('/list'), httpPost('/save')]
    session.userInfo = () => ({ id: 8 })
    await expect(read).rejects.toMatchObject({ errMsg: 'request:fail interrupted' })
    expect(await change).toEqual([1])
    expect(toastText()).toBeUndefined()
  })

  test('that never arrives is reported even if the request hides errors', async () => {
    fetched.mockRejectedValue(new TypeError('offline'))
    const request = httpGet('/list', {}, {}, { hideErrorToast: true, hideBizErrorToast: true })
    await expect(request).rejects.toMatchObject({ errMsg: 'request:fail offline' })
    expect(toastText()).toBe('网络错误，换个网络试试')
  })
})

test('a retry is not sent for a parent who has signed in since the first try', async () => {
  session.token = () => 'payer'
  // The reset also clears the calls of earlier tests, so that the exact counts below hold.
  fetched.mockReset().mockRejectedValue(new TypeError('offline'))
  // The expectation is attached before the timers move, so the rejection is handled whenever it
  // comes.
  const retried = expect(httpPost('/pay', {}, {}, {}, { retryDelays: [100, 100] })).rejects.toMatchObject({
    errMsg: 'request:fail interrupted',
  })
  await vi.advanceTimersByTimeAsync(100)
  expect(fetched).toHaveBeenCalledTimes(2)
  // The second try was sent 100 ms after the first one failed. The third would follow after
  // another 100 ms, but the token has changed by then, so the count stays at 2.
  session.token = () => 'next'
  await vi.advanceTimersByTimeAsync(100)
  await retried
  expect(fetched).toHaveBeenCalledTimes(2)
})

test.each([
  ['an answer with the header says yes', 200, '{"code":0}', { [ACCEPT_KEY_HEADER]: '1' }, true],
  ['an answer without it says no', 200, '{"code":0}', {}, false],
  ['the error of a proxy says nothing', 502, '{"code":502}', {}, undefined],
  ['the sign-in page of a Wi-Fi network says nothing', 200, '<html>', {}, undefined],
])('whether the server honours idempotency keys: %s', async (_, status, body, headers, expected) => {
  // Each case runs with both earlier values. Where the reply says nothing, `expected` is undefined
  // and the earlier value must remain, whichever it was.
  for (const before of [true, false]) {
    idempotency.isSupported = before
    fetched.mockResolvedValue(new Response(body, { status, headers }))
    await httpGet('/list').catch(() => {})
    expect(idempotency.isSupported).toBe(expected ?? before)
  }
})

describe('an expired login', () => {
  // The code counts with any status and also as text, and status 401 is enough even with code 0.
  // The toast depends on both the code and the message: 2008 has another text if the message says
  // that the token has expired.
  test.each<[number, unknown, string]>([
    [200, { code: 2008 }, '登录已过期，请重新登录'],
    [200, { code: '2004' }, '用户未登录'],
    [500, { code: 2008, msg: 'token已过期' }, '您的账号已被其他设备登录，请重新登录'],
    [401, { code: 0, msg: '请登录' }, '请登录'],
  ])('(%i, %j) signs out and says "%s"', async (status, body, text) => {
    answer(status, body)
    await expect(httpGet('/list')).rejects.toMatchObject({ statusCode: status, data: body })
    expect(session.logout).toHaveBeenCalledOnce()
    expect(toastText()).toBe(text)
  })

  test('opens one login page even if several requests fail; its address names the page to return to', async () => {
    answer(200, { code: 2008 })
    await openPage('/list?id=1&name=%E4%BD%A0')
    const requests = [httpGet('/a'), httpGet('/b')]
    await Promise.allSettled(requests)
    await vi.advanceTimersByTimeAsync(1000)
    // A second after the first two failures, a further one neither signs out again nor opens a
    // page: the stack still holds only home and list.
    await httpGet('/c').catch(() => {})
    expect(session.logout).toHaveBeenCalledOnce()
    expect(pageStack()).toHaveLength(2)
    await vi.advanceTimersByTimeAsync(1000)
    // The login page has opened within the next second. The address to return to is encoded once
    // more, so its own `?` and `&` stay inside the one parameter.
    expect(pageStack().map(({ fullPath }) => fullPath)).toEqual([
      'home',
      'list?id=1&name=%E4%BD%A0',
      `pages/login/index?redirect=${encodeURIComponent('/list?id=1&name=%E4%BD%A0')}`,
    ])

    await vi.advanceTimersByTimeAsync(1000)
    // By now an expired login counts again, so `logout` is called a second time. As the login page
    // is already open, the stack stays at 3.
    await httpGet('/d').catch(() => {})
    expect(session.logout).toHaveBeenCalledTimes(2)
    await vi.advanceTimersByTimeAsync(3000)
    expect(pageStack()).toHaveLength(3)
  })

  test('is ignored for a guest whose page loads in the background, and for a request that hides errors', async () => {
    answer(401, { code: 2004 })
    // With this option the parent is still signed in, but is neither signed out nor told.
    await httpGet('/list', {}, {}, { hideBizErrorToast: true }).catch(() => {})
    // A `userId` of -1 makes the session a guest's. Loading the user's data then stays silent,
    // while the request for the list shows a toast; neither calls `logout`.
    session.userInfo = () => ({ userId: -1 })
    await httpGet('/parent/getUserInfo').catch(() => {})
    expect(session.logout).not.toHaveBeenCalled()
    expect(toastText()).toBeUndefined()
    await httpGet('/list').catch(() => {})
    expect(toastText()).toBe('用户未登录')
    expect(session.logout).not.toHaveBeenCalled()
  })

  test('is ignored for a guest whose page sent something when it was closed', async () => {
    answer(401, { code: 2004 })
    let sent: Promise<unknown> | undefined
    const list = await openPage('/list')
    // The request is sent while the page closes, so its answer comes when the guest is already on
    // the page before.
    list!.onUnload(() => (sent = httpPost('/progress')))
    await goBack()
    await expect(sent).rejects.toBeTruthy()
    expect(toastText()).toBeUndefined()
  })

  test('of an earlier token does nothing after a new sign-in, even if this window learns of that later', async () => {
    answer(200, { code: 2008 })
    session.token = () => 'earlier'
    const late = expect(httpGet('/list')).rejects.toBeTruthy()
    await vi.advanceTimersByTimeAsync(100)
    // The new token appears 100 ms after the request was sent with the earlier one. The login must
    // therefore not be ended at once: the session has to be looked at again after a wait.
    session.token = () => 'present'
    await vi.advanceTimersByTimeAsync(1000)
    await late
    expect(session.logout).not.toHaveBeenCalled()
    expect(toastText()).toBeUndefined()
  })
})

describe('a request is sent', () => {
  // Reads the latest call of `fetch`, so it must be used after the request and before the next
  // one.
  const sent = () => {
    const [url, options] = fetched.mock.lastCall!
    return { url, ...(options as { method: string; headers: Record<string, string>; body?: string }) }
  }
  // `void` drops the mock that `answer` returns. Vitest takes a function returned from
  // `beforeEach` for a cleanup and would call it after the test.
  beforeEach(() => void answer(200, { code: 0 }))

  test('with its query and without a body if it is a GET', async () => {
    await httpGet(
      '/list?page=1',
      { ids: [1, 2], 'a b': '你&', filter: { x: 1 }, none: undefined, empty: '', zero: 0 },
      {},
      { data: { lost: 1 } },
    )
    const query = new URL(String(sent().url)).searchParams
    expect(String(sent().url)).toMatch(`${getEnvBaseUrl()}/list?page=1&ids=`)
    // The query is appended to the one in the path. Lists are joined by commas, objects become
    // JSON, and undefined is left out, while '' and 0 are sent. The `data` option of a GET is
    // dropped.
    expect(Object.fromEntries(query)).toEqual({ page: '1', ids: '1,2', 'a b': '你&', filter: '{"x":1}', empty: '', zero: '0' })
    expect(sent().body).toBeUndefined()
  })

  test('with a list as its body if it posts one', async () => {
    await httpPost('/submit', [1, 2], { id: 3 })
    expect(sent()).toMatchObject({ url: `${getEnvBaseUrl()}/submit?id=3`, method: 'POST', body: '[1,2]' })
  })

  test("with the token only to the app's own server", async () => {
    session.token = () => 'secret'
    await httpGet('/list')
    expect(sent().headers.Authorization).toBe('Bearer secret')
    // The first address has the API's path on another host. The other two begin with the text of
    // the API's address but go on differently, so comparing only the beginning would send them the
    // token.
    for (const url of ['https://elsewhere.example/oku-api/list', `${getEnvBaseUrl()}.example/list`, `${getEnvBaseUrl()}-other/list`]) {
      await httpGet(url)
      expect(sent().url).toBe(url)
      expect(sent().headers.Authorization).toBeUndefined()
    }
  })
})

test.each([
  ['not to another one', 2, undefined],
  ['also after they have signed in again', 1, '余额不足'],
])('a refusal is shown to the parent who sent the request, %s', async (_, id, told) => {
  const signIn = (token: string, parent: number) => Object.assign(session, { token: () => token, userInfo: () => ({ id: parent }) })
  signIn('a', 1)
  fetched.mockImplementation(async () => {
    // The session changes while the request is under way. The token becomes "b" in both cases, so
    // the id of the parent decides: 1 is the sender and sees the toast, 2 is somebody else and
    // doesn't.
    signIn('b', id)
    return new Response(JSON.stringify({ code: 500, msg: '余额不足' }))
  })
  await httpPost('/x').catch(() => {})
  expect(toastText()).toBe(told)
})
