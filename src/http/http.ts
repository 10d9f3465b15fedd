import { request, type Reply, type RequestOptions } from '@/phone/request'
import { toast } from '@/phone/screen'
import { toLoginPage } from './login'
import { getAuthErrorMessage, getBizErrorMessage, isAuthErrorCode, normalizeBizCode, ResultEnum, ShowMessage } from './messages'
import { hasUserInfo, session } from './session'

export interface HttpOptions extends Omit<RequestOptions, 'success' | 'fail' | 'responseType'> {
  /** No toast for a reply outside 2xx, and no word about an expired login. */
  hideErrorToast?: boolean
  /** No toast for a refusal in a 2xx reply, and no word about an expired login. */
  hideBizErrorToast?: boolean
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

let authUiLockUntil = 0

const shouldSilentAuthError = (url: string) => AUTH_SKIP_URL_PARTS.some((part) => url.includes(part)) && !hasUserInfo()

/** Signs out, says why and leads to the login page: once, however many requests meet the expired login. */
function triggerAuthExpiredUi(code: unknown, body: unknown, options: HttpOptions) {
  if (options.hideErrorToast || options.hideBizErrorToast || shouldSilentAuthError(options.url)) return
  if (Date.now() < authUiLockUntil) return
  authUiLockUntil = Date.now() + AUTH_LOCK
  const message = getAuthErrorMessage(code, body)
  session.logout()
  toast(message === 'token已过期' ? '您的账号已被其他设备登录，请重新登录' : message, { duration: 2000 })
  setTimeout(() => toLoginPage(), BEFORE_LOGIN_PAGE)
}

/** Resolves with the `data` of a successful reply. Every failure has been told to the user before it rejects. */
async function send<T>(options: HttpOptions): Promise<T> {
  const { hideErrorToast, hideBizErrorToast, ...outgoing } = options
  let reply: Reply
  try {
    reply = await request(outgoing)
  } catch (failure) {
    toast('网络错误，换个网络试试')
    throw failure
  }

  const { statusCode, data: body } = reply
  const envelope = (body && typeof body === 'object' ? body : {}) as { code?: unknown; msg?: string; message?: string; data?: T }
  const code = normalizeBizCode(envelope.code)
  if (statusCode === ResultEnum.Unauthorized || isAuthErrorCode(code)) {
    triggerAuthExpiredUi(code, body, options)
    throw reply
  }
  if (statusCode >= 200 && statusCode < 300) {
    if (code === ResultEnum.Success0 || code === ResultEnum.Success200) return envelope.data as T
    if (!hideBizErrorToast) toast(getBizErrorMessage(body))
    throw body
  }
  const busy = statusCode === ResultEnum.BadGateway || statusCode === ResultEnum.ServiceUnavailable
  if (!hideErrorToast) toast(busy ? ShowMessage(statusCode) : envelope.msg || envelope.message || '请求错误')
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
