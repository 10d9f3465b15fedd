import { request, type Reply, type RequestOptions } from '@/phone/request'
import { toast } from '@/phone/screen'
import { fieldsOf } from './fields'
import { prepareForRefusal } from './login'
import { getBizErrorMessage, isAuthErrorCode, isUnanswered, normalizeBizCode, refusalOf, ResultEnum, ShowMessage } from './messages'
import { session } from './session'

export interface HttpOptions extends Omit<RequestOptions, 'success' | 'fail' | 'responseType'> {
  /** No toast for a reply outside 2xx, and no word about an expired login. */
  hideErrorToast?: boolean
  /** No toast for a refusal in a 2xx reply, and no word about an expired login. */
  hideBizErrorToast?: boolean
  /** Pauses after which a request that got no answer is sent again. Only what counts once on the server may have them. */
  retries?: readonly number[]
  /** Told in place of the usual words when nobody knows whether the server has acted; an empty text tells nothing. */
  unanswered?: string
  /** An expired login is news all the same. */
  tellsExpiry?: boolean
}

/** For what nobody waits for. */
export const IN_BACKGROUND = { hideErrorToast: true, hideBizErrorToast: true, unanswered: '', tellsExpiry: true } as const

type Query = Record<string, unknown>
type Header = Record<string, string>

/** Who has waited this long for an answer is told that there is none. */
const PATIENCE = 10_000
/** Nothing goes on by itself after such a sleep. */
const LONGEST_PAUSE = 60_000
/** By then, one window has heard of a sign-in in another. */
const WORD_OF_SIGN_IN = 500

const isBusy = (statusCode: number) => statusCode === ResultEnum.BadGateway || statusCode === ResultEnum.ServiceUnavailable

const signedInParent = () => fieldsOf(session.userInfo()).id

/** `isRepeat`: an earlier try may have reached the server, too. */
async function requestPatiently(options: RequestOptions, pauses: readonly number[] = []) {
  let isRepeat = false
  const sender = session.token()
  // A phone may sleep meanwhile.
  const start = Date.now()
  for (const pause of pauses) {
    const asked = request(options)
    const reply = await asked.catch(() => undefined)
    if ((reply && !isBusy(reply.statusCode)) || Date.now() - start > PATIENCE) return { ...(await asked), isRepeat }
    await new Promise((resolve) => setTimeout(resolve, pause))
    // Each try bears the present token: nobody pays for whoever used the phone before. After a day the server has forgotten the key.
    if (session.token() !== sender || Date.now() - start > LONGEST_PAUSE) throw { errMsg: 'request:fail interrupted' }
    isRepeat = true
  }
  return { ...(await request(options)), isRepeat }
}

/** Resolves with the `data` of a successful reply. Every failure has been told to the user before it rejects. */
async function send<T>(options: HttpOptions): Promise<T> {
  const { hideErrorToast, hideBizErrorToast, retries, unanswered, tellsExpiry, ...outgoing } = options
  const refuse = prepareForRefusal(options.url, !(tellsExpiry && session.token()) && (hideErrorToast || hideBizErrorToast))
  const [sender, parent] = [session.token(), signedInParent()]
  /** Whoever has signed in meanwhile has not sent it, unless they are back. */
  const isOthers = () => !!session.token() && session.token() !== sender && signedInParent() !== parent
  let reply: Reply
  try {
    reply = await requestPatiently(outgoing, retries)
  } catch (failure) {
    if (unanswered !== '' && !isOthers()) toast(unanswered ?? '网络错误，换个网络试试')
    throw failure
  }

  const { statusCode, data: body } = reply
  const envelope = (body && typeof body === 'object' ? body : {}) as { code?: unknown; msg?: string; message?: string; data?: T }
  const code = normalizeBizCode(envelope.code)
  if (statusCode === ResultEnum.Unauthorized || isAuthErrorCode(code)) {
    // What has ended this login may be the next one, in another window: `refuse` leaves that alone.
    if (sender) await new Promise((resolve) => setTimeout(resolve, WORD_OF_SIGN_IN))
    refuse(code, body)
    throw reply
  }
  if (statusCode >= 200 && statusCode < 300) {
    if (code === ResultEnum.Success0 || code === ResultEnum.Success200) return envelope.data as T
    if (!hideBizErrorToast && !isOthers()) toast(getBizErrorMessage(body))
    throw envelope.code === undefined ? body : refusalOf(envelope)
  }
  // Whoever has words of their own for an unknown outcome decides whether it is told.
  const unknown = isUnanswered(reply) ? unanswered : undefined
  if ((unknown ?? !hideErrorToast) && !isOthers())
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
