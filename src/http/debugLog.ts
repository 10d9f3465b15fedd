/*
 * Keeps the latest failures of requests in memory and turns them into a text to copy.
 * `attachRequestDebugHooks` takes a masked snapshot of a request before it is sent and wraps its
 * callbacks; a failed reply goes through `sanitizeForLog` to `pushDebugLog`, which appends it to
 * `entries`. The first entry after a start or a clearing is preceded by one about the phone and
 * the build. `pushDebugLog` masks nothing itself, so callers must pass details that are masked
 * already.
 */
import { systemInfo } from '@/phone/device'
import { copyText } from '@/phone/clipboard'
import type { Reply, RequestFailure, RequestOptions, UploadOptions } from '@/phone/request'
import { toast } from '@/phone/screen'
import { getEnvBaseUrl } from './hosts'

/*
 * Logs failed requests since the app was started. Parents copy the log and send it to support, so it must not contain secrets:
 * neither in bodies and headers nor in addresses.
 */

interface LogEntry {
  time: string
  level: 'err'
  message: string
  detail?: string
}

const MAX_ENTRIES = 300
const RESPONSE_MAX_LEN = 6000
const TEXT_MAX_LEN = 500
/**
 * Matches any part of a key, in any case, so `payPassword` and `accessToken` are both covered.
 */
const SENSITIVE_KEY = /password|token|authorization|secret|paypwd|paypassword|idcard|bankcard|licenceno|accountno|credential/i
const PHONE_KEY = /^(phone|mobile)$/
/** Text-message, transfer and WeChat codes. Masked in requests only: in a reply, `code` is the result. */
const CODE_KEY = /^(code|smsCode|newSmsCode|openCode)$/
/** The replies to these requests contain transfer codes, with which anybody could take the money. */
const SECRET_ANSWER = /PointsTransfer/
const HIDDEN = '***'

const entries: LogEntry[] = []
/**
 * Must be reset together with `entries`, or a cleared log would go on without the environment.
 */
let envContextLogged = false

/**
 * 13812345678 becomes 138****5678. A shorter text would show too much of itself, so it is hidden
 * completely.
 */
const maskPhoneLike = (text: string) => (text.length >= 11 ? `${text.slice(0, 3)}****${text.slice(-4)}` : HIDDEN)

/**
 * Builds a copy and leaves `value` unchanged, because the request and its handlers still need the
 * real one. `secret` is handed down, so the same pattern holds at every depth.
 */
export function sanitizeForLog(value: unknown, secret = SENSITIVE_KEY): unknown {
  if (typeof value === 'string') return value.length > TEXT_MAX_LEN ? `${value.slice(0, TEXT_MAX_LEN)}…` : value
  if (Array.isArray(value)) return value.map((item) => sanitizeForLog(item, secret))
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).map(([key, field]) => {
      // Comes before the look into the field, so an object or a list under a secret key is hidden
      // as a whole.
      if (secret.test(key)) return [key, HIDDEN]
      if (PHONE_KEY.test(key) && typeof field === 'string') return [key, maskPhoneLike(field)]
      return [key, field && typeof field === 'object' ? sanitizeForLog(field, secret) : field]
    }),
  )
}

/**
 * `source` lacks the flags, so `i` is given again. The anchors of `CODE_KEY` bind only its own
 * alternatives: `code` is masked and `gradeCode` is not, while `accessToken` still matches by its
 * part.
 */
const REQUEST_SECRET = new RegExp(`${SENSITIVE_KEY.source}|${CODE_KEY.source}`, 'i')

/** Masks secrets and phone numbers in the query of an address. */
function sanitizeUrl(url: string) {
  // A value ends at the next `&` or at `#`, so `?token=abcdef&id=3` becomes `?token=***&id=3`.
  return url.replace(/([?&])([^=&#]+)=([^&#]*)/g, (whole, mark: string, key: string, value: string) => {
    if (REQUEST_SECRET.test(key)) return `${mark}${key}=${HIDDEN}`
    return PHONE_KEY.test(key) ? `${mark}${key}=${maskPhoneLike(value)}` : whole
  })
}

const sanitizeHeaders = (header?: Record<string, string>) => header && (sanitizeForLog(header) as Record<string, string>)

export function safeStringify(value: unknown, maxLen = RESPONSE_MAX_LEN) {
  if (value === undefined || value === null) return ''
  let text: string
  try {
    text = typeof value === 'string' ? value : JSON.stringify(value, null, 2)
  } catch {
    // `JSON.stringify` throws on circular structures and on BigInt values. Logging must not break
    // the request because of that.
    text = String(value)
  }
  return text.length > maxLen ? `${text.slice(0, maxLen)}\n…(truncated)` : text
}

const isUpload = (options: RequestOptions | UploadOptions): options is UploadOptions => 'filePath' in options

/**
 * Runs once per request. The masked address from here also goes into the message and decides how
 * the reply is masked.
 */
function pickRequestSnapshot(options: RequestOptions | UploadOptions) {
  const uploads = isUpload(options)
  const header = sanitizeHeaders(options.header)
  return {
    method: (!uploads && options.method) || (uploads ? 'UPLOAD' : 'GET'),
    url: sanitizeUrl(options.url),
    ...(uploads ? { file: options.name || options.filePath.split('/').pop() || '(file)' } : {}),
    ...(uploads && options.formData ? { formData: sanitizeForLog(options.formData, REQUEST_SECRET) } : {}),
    ...(!uploads && options.data !== undefined ? { data: sanitizeForLog(options.data, REQUEST_SECRET) } : {}),
    ...(header && Object.keys(header).length ? { header } : {}),
  }
}

function buildEnvContext() {
  const build = { serverBaseUrl: getEnvBaseUrl(), resolvedBaseUrl: getEnvBaseUrl(), MODE: 'development', appVersion: '1.0.0' }
  try {
    const { platform, system, SDKVersion, hostName, hostVersion } = systemInfo()
    return { ...build, platform, system, SDKVersion, hostName, hostVersion }
  } catch (error) {
    // If the phone can't be read, the reason is logged in its place, and the failure that started
    // this is still recorded.
    return { ...build, systemError: String(error) }
  }
}

const pad = (value: number, length = 2) => String(value).padStart(length, '0')

function nowStr(now = new Date()) {
  return `${pad(now.getHours())}:${pad(now.getMinutes())}:${pad(now.getSeconds())}.${pad(now.getMilliseconds(), 3)}`
}

function logEnvContextOnce() {
  if (envContextLogged) return
  // Set before the push, because `pushDebugLog` calls this function again and the two would
  // otherwise never end.
  envContextLogged = true
  pushDebugLog('err', '运行环境（随首次报错记录）', { env: buildEnvContext() })
}

export function pushDebugLog(_level: string, message: string, detail?: unknown) {
  logEnvContextOnce()
  entries.push({ time: nowStr(), level: 'err', message, ...(detail === undefined ? {} : { detail: safeStringify(detail) }) })
  // With 301 entries this removes 1, the oldest, which can be the one about the environment. Below
  // the limit the count is negative, and `splice` removes nothing.
  entries.splice(0, entries.length - MAX_ENTRIES)
  console.error('[debugLog]', message, detail)
}

/**
 * Compares strictly, so the text '200' is logged as a failure.
 */
const isBizSuccessCode = (code: unknown) => code === 0 || code === 200

/** Returns the options with callbacks that log a failure before they call the original ones. */
export function attachRequestDebugHooks<T extends RequestOptions | UploadOptions>(options: T): T {
  const request = pickRequestSnapshot(options)
  const log = (kind: string, extra: object) => pushDebugLog('err', `${kind} ${request.method} ${request.url}`, { request, ...extra })
  const { success, fail } = options
  return {
    ...options,
    success(reply: Reply) {
      const { statusCode, data } = reply
      // A function, so that a reply is masked only if it is logged. For a transfer, the pattern
      // hides `data` as a whole and leaves `code` readable.
      const response = () => ({ statusCode, data: sanitizeForLog(data, SECRET_ANSWER.test(request.url) ? /^data$/ : SENSITIVE_KEY) })
      // A status outside 200 to 299 is logged whatever the body says. The code counts only after
      // that, and a body without one is no failure here.
      if (!(statusCode >= 200 && statusCode < 300)) log(`HTTP ${statusCode}`, { response: response() })
      else if (data && typeof data === 'object' && 'code' in data && !isBizSuccessCode(data.code)) log('业务错误', { response: response() })
      // The handler gets the reply itself, not the masked copy.
      success?.(reply)
    },
    fail(failure: RequestFailure) {
      log('网络失败', { error: sanitizeForLog({ errMsg: failure.errMsg, errno: failure.errno }) })
      fail?.(failure)
    },
  }
}

/**
 * Returns a new list, so callers can't add or remove entries, and later failures don't appear in
 * what they hold.
 */
export const getDebugLogEntries = () => [...entries]

export function clearDebugLogs() {
  entries.length = 0
  envContextLogged = false
}

export function formatDebugLogsText() {
  if (!entries.length) return '(暂无报错日志，请复现问题后再查看)'
  return entries.map(({ time, level, message, detail }) => `[${time}][${level}] ${message}${detail ? `\n${detail}` : ''}`).join('\n\n')
}

export async function copyDebugLogs() {
  // If copying fails, the error goes to the caller and no success is shown.
  await copyText(formatDebugLogsText())
  toast('日志已复制', { icon: 'success' })
}
