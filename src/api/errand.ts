import { httpPost, type HttpOptions } from '@/http/http'
import { ERRAND_HEADER } from './records'

/** How long to wait before each retry: see `retryDelays`. */
const RETRY_DELAYS = [700, 1500, 3000]

/** Plain data: it is stored until the outcome is known, and may be sent again. */
export interface ErrandRequest {
  url: string
  data?: unknown
  query?: Record<string, unknown>
}

/** Sends a request. With an idempotency `key` it is retried, as the server then acts only once. */
export const sendErrand = <Answer>({ url, data, query }: ErrandRequest, key?: string, options?: Partial<HttpOptions>) =>
  httpPost<Answer>(url, data, query, key ? { [ERRAND_HEADER]: key } : undefined, {
    retryDelays: key ? RETRY_DELAYS : undefined,
    ...options,
  })

interface Options extends Partial<HttpOptions> {
  /** Sends the body's fields as query parameters. */
  inQuery?: boolean
}

interface PurchaseOptions<Body> extends Options {
  /** Takes money or coins from the parent. While its outcome is unknown, no other purchase is sent to the same url. */
  kind: 'purchase'
  /** This field of the body is never written to storage. */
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
  (body: Body, key?: string, options?: Partial<HttpOptions>): Promise<Answer>
  url: string
  kind: Kind
  payPasswordField?: string
  requestOf: (body: Body) => ErrandRequest
}

/**
 * Declares a request that must take effect exactly once: it moves money or coins, or hands in finished work. With an
 * idempotency key the server acts once, and answers a repeat as it answered the first. How pages send it is described in
 * `shared/errands/README.md`.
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
 * Declares a request that saves the progress of unfinished work, or settings. It is no errand: it has no idempotency key, and the
 * last write wins. Pages pass it to `workIdOf`, which returns the id for `useProgress`, `useHandIn` or `sendProgress`. Called
 * directly, it is sent once, and nothing is stored on the phone.
 */
export const progressRequest = <Body extends object>(url: string) => Object.assign((body: Body) => httpPost<unknown>(url, body), { url })
