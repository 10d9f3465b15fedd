import { fieldsOf } from './fields'

/** Codes that the server sends in the body of a reply (0 and 200 for success), and HTTP status codes. */
export enum ResultEnum {
  Success0 = 0,
  Success200 = 200,
  Error = 400,
  Unauthorized = 401,
  Forbidden = 403,
  NotFound = 404,
  MethodNotAllowed = 405,
  RequestTimeout = 408,
  InternalServerError = 500,
  NotImplemented = 501,
  BadGateway = 502,
  ServiceUnavailable = 503,
  GatewayTimeout = 504,
  HttpVersionNotSupported = 505,
}

const NOT_LOGGED_IN = 2004
const LOGIN_EXPIRED = 2008
const DEFAULT_TEXT = '请求错误'

const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** Returns a code as a number, as the server sends some as text; undefined for anything else. */
export function normalizeBizCode(code: unknown) {
  if (code === undefined || code === null || code === '') return undefined
  const number = Number(code)
  return Number.isFinite(number) ? number : undefined
}

export const isAuthErrorCode = (code: unknown) => [NOT_LOGGED_IN, LOGIN_EXPIRED].includes(normalizeBizCode(code) ?? -1)

/** Marks a reply's body as a refusal: the server has answered that it has not executed the request. */
export const refusalOf = (body: object) => ({ ...body, isRefusal: true })

/**
 * Whether the server may or may not have executed a request: there was no answer, or HTTP 500 and above, or the answer came from
 * somewhere else, such as the sign-in page of a Wi-Fi network.
 */
export function isOutcomeUnknown(failure: unknown) {
  const { statusCode, data, isRefusal: isMarked } = fieldsOf(failure)
  if (statusCode === undefined) return !isMarked
  return Number(statusCode) >= ResultEnum.InternalServerError && !isAuthErrorCode(fieldsOf(data).code)
}

/** HTTP status codes of a proxy that could not reach the server, or did not wait for its answer. */
const PROXY_ERRORS = [ResultEnum.BadGateway, ResultEnum.ServiceUnavailable, ResultEnum.GatewayTimeout]

/**
 * Whether the server itself has answered with HTTP 500 or above. Some servers refuse requests in this way, such as one with a wrong pay
 * password. But the error may also have occurred after the request was executed.
 */
export const isServerError = (failure: unknown) =>
  isOutcomeUnknown(failure) && 'statusCode' in fieldsOf(failure) && !PROXY_ERRORS.includes(Number(fieldsOf(failure).statusCode))

/** Whether the server has answered that nobody is signed in, or that the login has expired. */
function isLoginFailure(failure: unknown) {
  const { statusCode, data } = fieldsOf(failure)
  return statusCode !== undefined && (statusCode === ResultEnum.Unauthorized || isAuthErrorCode(fieldsOf(data).code))
}

/** Whether the server has refused a request. An expired login is no refusal: the request may succeed after the next sign-in. */
export const isRefusal = (failure: unknown) => !isOutcomeUnknown(failure) && !isLoginFailure(failure)

/**
 * Whether the server itself has answered that a request has failed: by a refusal, or by an error such as HTTP 500. Don't use this for requests
 * that move money or hand in work: after an error, they may have been executed. For them, there is `isRefusal`.
 */
export const isRejection = (failure: unknown) => isRefusal(failure) || isServerError(failure)

/** Whether a request was certainly not executed, because the login had expired and there was no earlier try that may have arrived. */
export const isBlockedByExpiredLogin = (failure: unknown) => isLoginFailure(failure) && !fieldsOf(failure).isRepeat

/** Returns the message of a failed reply. It may be in `data`, alone or after a prefix: "500, 名字已存在" → "名字已存在". */
export function getBizErrorMessage(body: unknown) {
  const { msg, message, data } = fieldsOf(body)
  const fallback = trimmed(msg) || trimmed(message) || DEFAULT_TEXT
  if (typeof data !== 'string') return trimmed(fieldsOf(data).message) || fallback
  const comma = data.indexOf(',')
  return (comma >= 0 && data.slice(comma + 1).trim()) || data.trim() || fallback
}

export function getAuthErrorMessage(code: unknown, body: unknown) {
  const message = getBizErrorMessage(body)
  if (message !== DEFAULT_TEXT) return message
  const known: Record<number, string> = { [NOT_LOGGED_IN]: '用户未登录', [LOGIN_EXPIRED]: '登录已过期，请重新登录' }
  return known[normalizeBizCode(code) ?? 0] ?? message
}

/** Returns the text for a toast about any failure of a request, or `fallback` if the server gave no reason. */
export function getHttpRejectMessage(error: unknown, fallback = DEFAULT_TEXT) {
  if (!error || typeof error !== 'object') return String(error ?? '') || fallback
  const { data, statusCode } = fieldsOf(error)
  const body = data && typeof data === 'object' ? data : error
  const code = fieldsOf(body).code ?? statusCode
  if (isAuthErrorCode(code)) return getAuthErrorMessage(code, body)
  const message = getBizErrorMessage(body)
  return message === DEFAULT_TEXT ? fallback : message
}

const STATUS_TEXTS: Record<number, string> = {
  400: '请求错误(400)',
  401: '未授权，请重新登录(401)',
  403: '拒绝访问(403)',
  404: '请求出错(404)',
  408: '请求超时(408)',
  500: '服务器错误(500)',
  501: '服务未实现(501)',
  504: '网络超时(504)',
  505: 'HTTP版本不受支持(505)',
}

export function ShowMessage(status: number | string) {
  if (Number(status) === 502) return '服务正在升级中，请稍后再试~'
  if (Number(status) === 503) return '服务暂时不可用，请稍后再试~'
  return `${STATUS_TEXTS[Number(status)] ?? `连接出错(${status})!`}，请检查网络或联系管理员！`
}
