import { fieldsOf } from './fields'

/** The codes of the reply envelope, and those of HTTP. */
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
const UNKNOWN = '请求错误'

const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** A code as a number: the server sends some as text. */
export function normalizeBizCode(code: unknown) {
  if (code === undefined || code === null || code === '') return undefined
  const number = Number(code)
  return Number.isFinite(number) ? number : undefined
}

export const isAuthErrorCode = (code: unknown) => [NOT_LOGGED_IN, LOGIN_EXPIRED].includes(normalizeBizCode(code) ?? -1)

/** A reply by which the server says no, marked as one. */
export const refusalOf = (body: object) => ({ ...body, isRefusal: true })

/** Whether a request failed without an answer that tells if the server has acted. */
export function isUnanswered(failure: unknown) {
  const { statusCode, data, isRefusal: isMarked } = fieldsOf(failure)
  if (statusCode === undefined) return !isMarked
  return Number(statusCode) >= ResultEnum.InternalServerError && !isAuthErrorCode(fieldsOf(data).code)
}

function isSendersFault(failure: unknown) {
  const { statusCode, data } = fieldsOf(failure)
  return statusCode !== undefined && (statusCode === ResultEnum.Unauthorized || isAuthErrorCode(fieldsOf(data).code))
}

/** Whether it failed because the server said no. An expired login refuses the sender, not what was sent. */
export const isRefusal = (failure: unknown) => !isUnanswered(failure) && !isSendersFault(failure)

/** Whether the login had expired before anything was sent, so that nothing can have counted. */
export const isTurnedAway = (failure: unknown) => isSendersFault(failure) && !fieldsOf(failure).isRepeat

/** A failure's message: `data` may hold it, alone or behind a prefix and a comma. */
export function getBizErrorMessage(body: unknown) {
  const { msg, message, data } = fieldsOf(body)
  const fallback = text(msg) || text(message) || UNKNOWN
  if (typeof data !== 'string') return text(fieldsOf(data).message) || fallback
  const comma = data.indexOf(',')
  return (comma >= 0 && data.slice(comma + 1).trim()) || data.trim() || fallback
}

export function getAuthErrorMessage(code: unknown, body: unknown) {
  const message = getBizErrorMessage(body)
  if (message !== UNKNOWN) return message
  const known: Record<number, string> = { [NOT_LOGGED_IN]: '用户未登录', [LOGIN_EXPIRED]: '登录已过期，请重新登录' }
  return known[normalizeBizCode(code) ?? 0] ?? message
}

/** The text for a caller's own toast about a failed request. */
export function getHttpRejectMessage(error: unknown, fallback = UNKNOWN) {
  if (!error || typeof error !== 'object') return String(error ?? '') || fallback
  const { data, statusCode } = fieldsOf(error)
  const body = data && typeof data === 'object' ? data : error
  const code = fieldsOf(body).code ?? statusCode
  if (isAuthErrorCode(code)) return getAuthErrorMessage(code, body)
  const message = getBizErrorMessage(body)
  return message === UNKNOWN ? fallback : message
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
