import { topPage } from '@/phone/pages'
import { request, type Reply, type RequestOptions } from '@/phone/request'
import { toast } from '@/phone/screen'
import { toLoginPage } from './login'
import {
  getAuthErrorMessage,
  getBizErrorMessage,
  isAuthErrorCode,
  isUnanswered,
  normalizeBizCode,
  ResultEnum,
  ShowMessage,
} from './messages'
import { hasUserInfo, session } from './session'

export interface HttpOptions extends Omit<RequestOptions, 'success' | 'fail' | 'responseType'> {
  /** No toast for a reply outside 2xx, and no word about an expired login. */
  hideErrorToast?: boolean
  /** No toast for a refusal in a 2xx reply, and no word about an expired login. */
  hideBizErrorToast?: boolean
  /** Pauses after which a request that got no answer is sent again. Only what counts once on the server may have them. */
  retries?: readonly number[]
  /** Told in place of the usual words when nobody knows whether the server has acted; an empty text tells nothing. */
  unanswered?: string
}

type Query = Record<string, unknown>
type Header = Record<string, string>

/** Calls that a guest's pages make in the background: being signed out is no news there. */
const AUTH_SKIP_URL_PARTS = [
  '/studyCentre/findStudyBookToDay',
  '/studyCentre/findStudyToDay',
  '/parent/getUserInfo',
  '/parent/news/selectNews',
  '/parent/news/addView',
  '/parent/videoAlbum/addVideoView',
  '/parent/goods/selectGoods',
  '/bookUnit/selectBookStudy',
  '/api/public/config/selectByCode',
]
const AUTH_LOCK = 2500
const BEFORE_LOGIN_PAGE = 1500
/** Who has waited this long for an answer is told that there is none. */
const PATIENCE = 10_000

let authUiLockUntil = 0

const shouldSilentAuthError = ({ hideErrorToast, hideBizErrorToast, url }: HttpOptions) =>
  hideErrorToast || hideBizErrorToast || (AUTH_SKIP_URL_PARTS.some((part) => url.includes(part)) && !hasUserInfo())

/** Signs out, says why and leads to the login page: once, however many requests meet the expired login. */
function triggerAuthExpiredUi(code: unknown, body: unknown) {
  if (performance.now() < authUiLockUntil) return
  authUiLockUntil = performance.now() + AUTH_LOCK
  const message = getAuthErrorMessage(code, body)
  // A guest keeps what waits for their sign-in, such as who invited them.
  if (session.token() || hasUserInfo()) session.logout()
  toast(message === 'token已过期' ? '您的账号已被其他设备登录，请重新登录' : message, { duration: 2000 })
  // Somebody may be on the login page already, and done with it by then.
  setTimeout(() => session.token() || toLoginPage(), BEFORE_LOGIN_PAGE)
}

const isBusy = (statusCode: number) => statusCode === ResultEnum.BadGateway || statusCode === ResultEnum.ServiceUnavailable

/** `isRepeat`: an earlier try may have reached the server, too. */
async function requestPatiently(options: RequestOptions, pauses: readonly number[] = []) {
  let isRepeat = false
  const sender = session.token()
  const start = performance.now()
  for (const pause of pauses) {
    const asked = request(options)
    const reply = await asked.catch(() => undefined)
    if ((reply && !isBusy(reply.statusCode)) || performance.now() - start > PATIENCE) return { ...(await asked), isRepeat }
    await new Promise((resolve) => setTimeout(resolve, pause))
    // Each try bears the present token: nobody pays for whoever used the phone before.
    if (session.token() !== sender) throw { errMsg: 'request:fail signed out' }
    isRepeat = true
  }
  return { ...(await request(options)), isRepeat }
}

/** Gives what to do when the request that is about to leave meets an expired login. */
function prepareForRefusal(options: HttpOptions) {
  const sender = session.token()
  const page = topPage()
  const isUnbidden = !page?.touched
  // Between two pages, the one that closes sends what it has left: a guest need not sign in for that.
  const isFarewell = !sender && page?.onTop.value === false
  return (code: unknown, body: unknown) => {
    // What an earlier sign-in is told says nothing about the present one.
    if (isFarewell || session.token() !== sender || shouldSilentAuthError(options)) return
    if (page && isUnbidden && !sender) page.turnsGuestsAway = !page.declaration.tab
    triggerAuthExpiredUi(code, body)
  }
}

/** Resolves with the `data` of a successful reply. Every failure has been told to the user before it rejects. */
async function send<T>(options: HttpOptions): Promise<T> {
  const { hideErrorToast, hideBizErrorToast, retries, unanswered, ...outgoing } = options
  const refuse = prepareForRefusal(options)
  let reply: Reply
  try {
    reply = await requestPatiently(outgoing, retries)
  } catch (failure) {
    if (unanswered !== '') toast(unanswered ?? '网络错误，换个网络试试')
    throw failure
  }

  const { statusCode, data: body } = reply
  const envelope = (body && typeof body === 'object' ? body : {}) as { code?: unknown; msg?: string; message?: string; data?: T }
  const code = normalizeBizCode(envelope.code)
  if (statusCode === ResultEnum.Unauthorized || isAuthErrorCode(code)) {
    refuse(code, body)
    throw reply
  }
  if (statusCode >= 200 && statusCode < 300) {
    if (code === ResultEnum.Success0 || code === ResultEnum.Success200) return envelope.data as T
    if (!hideBizErrorToast) toast(getBizErrorMessage(body))
    throw body
  }
  // Whoever has words of their own for an unknown outcome decides whether it is told.
  const unknown = isUnanswered(reply) ? unanswered : undefined
  if (unknown ?? !hideErrorToast)
    toast(isBusy(statusCode) ? ShowMessage(statusCode) : envelope.msg || envelope.message || unknown || '请求错误')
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
