import { request, type Reply, type RequestOptions } from '@/phone/request'
import { toast } from '@/phone/screen'
import { fieldsOf } from './fields'
import { ACCEPT_KEY_HEADER, idempotency } from './idempotency'
import { createExpiredLoginHandler } from './login'
import { getBizErrorMessage, isAuthErrorCode, isOutcomeUnknown, normalizeBizCode, refusalOf, ResultEnum, ShowMessage } from './messages'
import { session } from './session'

export interface HttpOptions extends Omit<RequestOptions, 'success' | 'fail' | 'responseType'> {
  /** Shows no toast for a reply with another HTTP status than 2xx, and ignores an expired login. */
  hideErrorToast?: boolean
  /** Shows no toast if the server refuses the request with HTTP 2xx and an error code, and ignores an expired login. */
  hideBizErrorToast?: boolean
  /**
   * How long to wait before each retry. The request is retried if there is no answer, or HTTP 502 or 503. Only for requests with an
   * idempotency key that the server honours: it would execute others twice.
   */
  retryDelays?: readonly number[]
  /**
   * The text of the toast if there is no answer, or HTTP 500 and above without a message. HTTP 502 and 503 have their own texts, from
   * `ShowMessage`. With an empty text, no toast appears in all these cases; with any other text, one appears even if `hideErrorToast` is set.
   */
  unansweredText?: string
  /** If the login has expired, signs out and opens the login page even if toasts are hidden. */
  reportsExpiredLogin?: boolean
}

/** Options for requests that the user does not wait for. They show no toast, unless the login has expired. */
export const IN_BACKGROUND = {
  hideErrorToast: true,
  hideBizErrorToast: true,
  unansweredText: '',
  reportsExpiredLogin: true,
} as const satisfies Partial<HttpOptions>

type Query = Record<string, unknown>
type Header = Record<string, string>

/** Requests are not retried for longer than this: the parent has waited long enough, and must get a message. */
const RETRY_WINDOW = 10_000
/** The delay before a retry may last much longer than planned, if the phone is asleep meanwhile. After this time, the retry is dropped. */
const MAX_RETRY_AGE = 60_000
/** After a sign-in in another window, this window has the new token after this time at the latest. */
const SIGN_IN_SYNC_DELAY = 500

const isUnavailable = (statusCode: number) => statusCode === ResultEnum.BadGateway || statusCode === ResultEnum.ServiceUnavailable

const signedInParentId = () => fieldsOf(session.userInfo()).id

/** The failure of a request that was given up, as the parent has signed out meanwhile, or the phone was asleep. */
const INTERRUPTED = { errMsg: 'request:fail interrupted' }

/**
 * Sends a request, and retries it after each of the delays until there is an answer. HTTP 502 and 503 count as no answer. Returns the
 * reply, with `isRepeat` if there was an earlier try, which the server may have executed.
 */
async function requestWithRetries(options: RequestOptions, delays: readonly number[] = []) {
  let isRepeat = false
  const token = session.token()
  // Not `performance.now()`, which may stop while the phone is asleep.
  const start = Date.now()
  for (const delay of delays) {
    const sending = request(options)
    const reply = await sending.catch(() => undefined)
    const isAnswered = reply && !isUnavailable(reply.statusCode)
    if (isAnswered || Date.now() - start > RETRY_WINDOW) return { ...(await sending), isRepeat }
    await new Promise((resolve) => setTimeout(resolve, delay))
    // A retry is sent with the current token. If another parent has signed in since, it would be executed for them.
    if (session.token() !== token || Date.now() - start > MAX_RETRY_AGE) throw INTERRUPTED
    isRepeat = true
  }
  return { ...(await request(options)), isRepeat }
}

/**
 * Sends a request. Resolves with the `data` of the reply if the server reports a success. Otherwise, shows a toast, unless the options hide
 * it, and rejects with
 *
 * - the network's failure, `{ errMsg }`, if there was no answer, or if data was requested for a parent who has signed out meanwhile;
 * - the whole reply if the login has expired, or if the HTTP status is not 2xx;
 * - the body of the reply in all other cases. If it has a code, `isRefusal` marks it as a refusal.
 */
async function send<T>(options: HttpOptions): Promise<T> {
  const { hideErrorToast, hideBizErrorToast, retryDelays, unansweredText, reportsExpiredLogin, ...requestOptions } = options
  const ignoresExpiredLogin = !(reportsExpiredLogin && session.token()) && (hideErrorToast || hideBizErrorToast)
  const handleExpiredLogin = createExpiredLoginHandler(options.url, ignoresExpiredLogin)
  const [token, parentId] = [session.token(), signedInParentId()]
  /** Whether another parent has signed in since. They did not send the request, and must not see a message about it. */
  const isOtherParent = () => !!session.token() && session.token() !== token && signedInParentId() !== parentId
  let reply: Reply
  try {
    reply = await requestWithRetries(requestOptions, retryDelays)
  } catch (failure) {
    if (unansweredText !== '' && !isOtherParent()) toast(unansweredText ?? '网络错误，换个网络试试')
    throw failure
  }

  const { statusCode, data: body } = reply
  const envelope = (body && typeof body === 'object' ? body : {}) as { code?: unknown; msg?: string; message?: string; data?: T }
  const code = normalizeBizCode(envelope.code)
  // Other answers may come from a proxy, and say nothing about the server.
  if (code !== undefined && statusCode < 300) idempotency.isSupported = reply.header[ACCEPT_KEY_HEADER] === '1'
  if (statusCode === ResultEnum.Unauthorized || isAuthErrorCode(code)) {
    // The old login may have expired because the parent has signed in again in another window. Wait until this window has the new
    // token: then the handler does nothing.
    if (token) await new Promise((resolve) => setTimeout(resolve, SIGN_IN_SYNC_DELAY))
    handleExpiredLogin(code, body)
    throw reply
  }
  if (statusCode >= 200 && statusCode < 300) {
    if (code === ResultEnum.Success0 || code === ResultEnum.Success200) {
      // Otherwise, a page could store the former parent's data for the next one.
      if (options.method === 'GET' && parentId && signedInParentId() !== parentId) throw INTERRUPTED
      return envelope.data as T
    }
    if (!hideBizErrorToast && !isOtherParent()) toast(getBizErrorMessage(body))
    throw envelope.code === undefined ? body : refusalOf(envelope)
  }
  const ownText = isOutcomeUnknown(reply) ? unansweredText : undefined
  const textWithoutReason = ownText ?? '请求错误'
  const text = isUnavailable(statusCode)
    ? textWithoutReason && ShowMessage(statusCode)
    : envelope.msg || envelope.message || textWithoutReason
  if (text && (!hideErrorToast || ownText) && !isOtherParent()) toast(text)
  throw reply
}

export const httpGet = <T>(url: string, query?: Query, header?: Header, options?: Partial<HttpOptions>) =>
  send<T>({ url, query, header, method: 'GET', ...options })

export const httpPost = <T>(url: string, data?: unknown, query?: Query, header?: Header, options?: Partial<HttpOptions>) =>
  send<T>({ url, data, query, header, method: 'POST', ...options })

const httpPut = <T>(url: string, data?: unknown, query?: Query, header?: Header, options?: Partial<HttpOptions>) =>
  send<T>({ url, data, query, header, method: 'PUT', ...options })

export const httpDelete = <T>(url: string, query?: Query, header?: Header, options?: Partial<HttpOptions>) =>
  send<T>({ url, query, header, method: 'DELETE', ...options })

const methods = { get: httpGet, post: httpPost, put: httpPut, delete: httpDelete }
export const http = Object.assign(send, methods, { Get: httpGet, Post: httpPost, Put: httpPut, Delete: httpDelete })
