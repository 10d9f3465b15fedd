import { httpPost, type HttpOptions } from '@/http/http'
import { ERRAND_HEADER } from './records'

/** Pauses before it is sent again without an answer, in milliseconds. */
const RETRIES = [700, 1500, 3000]

/** What is sent. It is plain data, so that it can be kept until its outcome is known. */
export interface ErrandRequest {
  url: string
  data?: unknown
  query?: Record<string, unknown>
}

export const sendErrand = <Answer>({ url, data, query }: ErrandRequest, key?: string, options?: Partial<HttpOptions>) =>
  httpPost<Answer>(url, data, query, key ? { [ERRAND_HEADER]: key } : undefined, { retries: key ? RETRIES : undefined, ...options })

interface ErrandOptions extends Partial<HttpOptions> {
  /** The fields go into the address. */
  inQuery?: boolean
  /** Takes money or coins from the parent, who confirms it. */
  isPurchase?: boolean
}

/**
 * A request that must count exactly once: it moves money or coins, or hands in finished work. With a
 * key the server acts once and gives a repeat its first answer. Pages send it by `useErrand`. Half-done work goes
 * without a key, by `useHalfDone`, or by `keepState` and `save`: there the latest counts.
 */
export function errand<Body extends object, Answer = unknown>(url: string, { inQuery, isPurchase = false, ...always }: ErrandOptions = {}) {
  const requestOf = (body: Body): ErrandRequest => (inQuery ? { url, query: body as Record<string, unknown> } : { url, data: body })
  const send = (body: Body, key?: string, options?: Partial<HttpOptions>) =>
    sendErrand<Answer>(requestOf(body), key, { ...always, ...options })
  return Object.assign(send, { url, isPurchase, requestOf })
}

export type Errand<Body extends object, Answer> = ReturnType<typeof errand<Body, Answer>>
