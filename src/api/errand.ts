import { httpPost, type HttpOptions } from '@/http/http'
import { idempotency } from '@/http/idempotency'
import { getUserInfo } from '@/store/account'
import { ERRAND_HEADER } from './records'

/** How long to wait before each retry, if there was no answer. */
const RETRY_DELAYS = [700, 1500, 3000]

/** A request as plain data. It is stored on the phone until its outcome is known, so that it can be sent again. */
export interface ErrandRequest {
  url: string
  data?: unknown
  query?: Record<string, unknown>
}

/**
 * Sends a request. If the server honours idempotency keys, the `key` goes along, and the request is retried: the server executes it only once.
 * To any other server, the request is sent once and without the key: if that server is on another host and doesn't know the header, the
 * browser blocks requests with it.
 */
export function sendErrand<Answer>({ url, data, query }: ErrandRequest, key?: string, options?: Partial<HttpOptions>) {
  const canRetry = key !== undefined && idempotency.isSupported
  return httpPost<Answer>(url, data, query, canRetry ? { [ERRAND_HEADER]: key } : undefined, {
    retryDelays: canRetry ? RETRY_DELAYS : undefined,
    ...options,
  })
}

/**
 * Asks the server for anything if it has not answered since the start of the app: each answer says whether the server honours idempotency
 * keys. Never rejects.
 */
export async function learnKeySupport() {
  if (idempotency.isSupported === undefined) await getUserInfo().catch(() => {})
}

interface Options extends Partial<HttpOptions> {
  /** Sends the body's fields as query parameters. */
  inQuery?: boolean
}

interface PurchaseOptions<Body> extends Options {
  /** Takes money or coins from the parent. While its outcome is unknown, no other purchase is sent to the same url. */
  kind: 'purchase'
  /** The name of the body's field with the pay password. This field is never written to storage. */
  payPasswordField: keyof Body & string
}

interface WorkOptions extends Options {
  /** Finished work, sent by `useHandIn`, or a single answer of a test, which the page sends itself. */
  kind: 'work'
  payPasswordField?: undefined
}

interface OtherOptions extends Options {
  /** Anything else that must be executed once, such as receiving a gift. */
  kind: 'other'
  payPasswordField?: undefined
}

export type ErrandKind = 'purchase' | 'work' | 'other'

export interface Errand<Body extends object, Answer, Kind extends ErrandKind = ErrandKind> {
  /** Sends the request. Most pages pass the errand to `useErrand` or `useHandIn` instead, which find out a lost outcome later. */
  (body: Body, key?: string, options?: Partial<HttpOptions>): Promise<Answer>
  url: string
  kind: Kind
  payPasswordField?: string
  requestOf: (body: Body) => ErrandRequest
}

/**
 * Declares a request that must take effect exactly once: it moves money or coins, or hands in finished work. If the server
 * honours idempotency keys, the request is sent with one: if the server gets the same key again, it does nothing but repeat its first answer.
 * How pages send the request is described in `shared/errands/README.md`.
 */
export function errand<Body extends object, Answer = unknown>(url: string, options: PurchaseOptions<Body>): Errand<Body, Answer, 'purchase'>
export function errand<Body extends object, Answer = unknown>(url: string, options: WorkOptions): Errand<Body, Answer, 'work'>
export function errand<Body extends object, Answer = unknown>(url: string, options: OtherOptions): Errand<Body, Answer, 'other'>
export function errand<Body extends object, Answer>(
  url: string,
  { kind, payPasswordField, inQuery, ...httpOptions }: PurchaseOptions<Body> | WorkOptions | OtherOptions,
): Errand<Body, Answer> {
  const requestOf = (body: Body): ErrandRequest => (inQuery ? { url, query: body as Record<string, unknown> } : { url, data: body })
  const send = (body: Body, key?: string, options?: Partial<HttpOptions>) =>
    sendErrand<Answer>(requestOf(body), key, { ...httpOptions, ...options })
  return Object.assign(send, { url, kind, payPasswordField, requestOf })
}

/**
 * Declares a request that saves the progress of unfinished work. It has no idempotency key: the last write wins.
 *
 * A page usually doesn't call the request itself. It makes a work id, `workIdOf(request, id)`, and passes this id to `useProgress`,
 * `useHandIn` or `sendProgress`: progress that the server may lack then stays on the phone, and is sent again. If a page does call the
 * request, it is sent once, and nothing is stored.
 */
export const progressRequest = <Body extends object>(url: string) => Object.assign((body: Body) => httpPost<unknown>(url, body), { url })
