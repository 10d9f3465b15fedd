/*
 * Checks what the log of failed requests records and what it masks. Nothing is sent: `logged`
 * wraps the options of a request, plays the server by calling the wrapped callback itself, and
 * reads the entry that this has left. The log is state of the module, so it is cleared before each
 * test, which also makes the next failure write the entry about the phone again. That is why a
 * failure is expected at index 1.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { RequestOptions, UploadOptions } from '@/phone/request'
import {
  attachRequestDebugHooks,
  clearDebugLogs,
  copyDebugLogs,
  formatDebugLogsText,
  getDebugLogEntries,
  pushDebugLog,
  safeStringify,
  sanitizeForLog,
} from './debugLog'

beforeEach(() => {
  clearDebugLogs()
  // Each entry also goes to the console. The mock keeps the output quiet and records the calls,
  // which a test below searches for secrets.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

/** Returns the log entry of a request. The first entry is always about the phone. */
function logged(request: Partial<RequestOptions | UploadOptions>, end: (hooked: RequestOptions | UploadOptions) => void) {
  end(attachRequestDebugHooks({ url: 'https://api/x', ...request } as RequestOptions))
  // Undefined if the request has logged nothing, which is what the cases of success expect.
  return getDebugLogEntries()[1]
}
const replied = (statusCode: number, data: unknown) => (hooked: RequestOptions | UploadOptions) =>
  hooked.success!({ statusCode, header: {}, data })

// The status is judged first: 404 is logged in spite of code 0. With a 2xx status only the numbers
// 0 and 200 pass, so the text '200' and null are logged, while a body without a code, or one that
// is plain text, is not.
test.each([
  ['HTTP 404 GET https://api/x', 404, { code: 0 }],
  ['HTTP 500 GET https://api/x', 500, 'broken'],
  ['业务错误 GET https://api/x', 200, { code: 500 }],
  ['业务错误 GET https://api/x', 200, { code: '200' }],
  ['业务错误 GET https://api/x', 200, { code: null }],
  [undefined, 200, { code: 0 }],
  [undefined, 200, { code: 200 }],
  [undefined, 200, { data: 1 }],
  [undefined, 200, '{"code":500}'],
])('%s: status %i, body %j', (message, status, body) => {
  expect(logged({}, replied(status, body))?.message).toBe(message)
})

test("a failure is logged before the request's own handler runs", () => {
  // The two entries are the environment and this failure. If the handler ran before the logging,
  // it would find none, and its failed expectation would reach the test through the wrapped
  // callback.
  const fail = vi.fn(() => expect(getDebugLogEntries()).toHaveLength(2))
  const entry = logged({ method: 'POST', fail }, (hooked) => hooked.fail!({ errMsg: 'request:fail timeout', errno: 5 }))
  expect(entry!.message).toBe('网络失败 POST https://api/x')
  expect(entry!.detail).toMatch(/"errMsg": "request:fail timeout",\s+"errno": 5/)
  expect(fail).toHaveBeenCalledOnce()
})

describe('nothing secret is logged', () => {
  test('of fields, however deep', () => {
    const value = {
      password: 'p',
      payPassword: 'p',
      idCardNo: '1',
      list: [{ accessToken: 't', phone: '13812345678' }],
      mobile: '1381234567',
      phone: 13812345678,
      name: '小明',
    }
    // Part of a key is enough, in any case: `payPassword` contains "password", and `idCardNo`
    // contains "idcard". The mobile number has only 10 digits, so it is hidden completely instead
    // of keeping its first 3 and last 4.
    expect(sanitizeForLog(value)).toEqual({
      password: '***',
      payPassword: '***',
      idCardNo: '***',
      list: [{ accessToken: '***', phone: '138****5678' }],
      mobile: '***',
      phone: 13812345678,
      name: '小明',
    })
  })

  test('of address, headers and text-message codes', () => {
    const entry = logged(
      {
        url: 'https://api/x?phone=13812345678&token=abcdef&id=3',
        header: { Authorization: 'Bearer abcdef' },
        method: 'POST',
        data: { phone: '13812345678', code: '8642', newSmsCode: '8642' },
      },
      replied(200, { code: 500, data: { token: 'abcdef' } }),
    )
    expect(entry!.message).toBe('业务错误 POST https://api/x?phone=138****5678&token=***&id=3')
    // `code` is masked in the request but must stay readable in the reply, where it tells why the
    // request failed.
    expect(entry!.detail).toContain('"code": 500')
    expect(formatDebugLogsText()).not.toMatch(/abcdef|8642|13812345678/)
  })

  test.each([
    ['createPointsTransfer?points=5&payPassword=SECRET', undefined, 'SECRET'],
    ['usedPointsTransfer?code=SECRET', undefined, null],
    ['bindOpenId?openCode=SECRET', undefined, null],
    ['x', { licenceNo: 'SECRET', idCard: 'SECRET', accountNo: 'SECRET', bankCardNo: 'SECRET', smsCode: 'SECRET' }, null],
  ])('of money and identity: %s', (path, data, answer) => {
    // The text '200' counts as a failure, so an entry is written. Without this check, the next
    // line would also pass if nothing had been logged.
    expect(logged({ url: `https://api/${path}`, method: 'POST', data }, replied(200, { code: '200', data: answer }))).toBeDefined()
    expect(formatDebugLogsText() + JSON.stringify(vi.mocked(console.error).mock.calls)).not.toContain('SECRET')
  })

  test('of the fields sent with a file', () => {
    // The name of the upload, "img", is logged as the file. Only if it were empty would the last
    // part of the path, "b", take its place.
    const upload = { filePath: 'blob:a/b', name: 'img', formData: { code: '8642', type: 1 } }
    const { detail, message } = logged(upload, replied(500, ''))!
    expect(message).toBe('HTTP 500 UPLOAD https://api/x')
    expect(JSON.parse(detail!).request).toEqual({
      method: 'UPLOAD',
      url: 'https://api/x',
      file: 'img',
      formData: { code: '***', type: 1 },
    })
  })
})

test('long texts are shortened', () => {
  // A text passed in a list is cut at 500 characters and the whole output at 6000; the marks are
  // added on top of these lengths.
  expect(sanitizeForLog(['x'.repeat(501)])).toEqual([`${'x'.repeat(500)}…`])
  expect(safeStringify('x'.repeat(6001))).toBe(`${'x'.repeat(6000)}\n…(truncated)`)
  expect(safeStringify('x'.repeat(6000))).toHaveLength(6000)
})

test('the log keeps the latest 300 entries and begins with the environment, also after clearing', async () => {
  const copied = vi.fn().mockResolvedValue(undefined)
  vi.stubGlobal('navigator', { ...navigator, clipboard: { writeText: copied } })
  expect(formatDebugLogsText()).toBe('(暂无报错日志，请复现问题后再查看)')
  // The entry about the environment comes first and makes 301 with these 300, so it is the one
  // dropped, and "failure 1" moves to the front.
  for (let count = 1; count <= 300; count++) pushDebugLog('err', `failure ${count}`, { count })
  expect(getDebugLogEntries()).toHaveLength(300)
  expect(getDebugLogEntries()[0]!.message).toBe('failure 1')
  clearDebugLogs()
  // The level is ignored: the entry appears as `[err]` below.
  pushDebugLog('warn', 'again')
  const text = formatDebugLogsText()
  expect(text).toMatch(
    /^\[\d\d:\d\d:\d\d\.\d{3}\]\[err\] 运行环境（随首次报错记录）\n\{[^]+"appVersion": "1.0.0"[^]+\}\n\n\[[\d:.]+\]\[err\] again$/,
  )
  await copyDebugLogs()
  expect(copied).toHaveBeenCalledWith(text)
})
