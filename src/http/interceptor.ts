import type { RequestOptions, UploadOptions } from '@/phone/request'
import { attachRequestDebugHooks } from './debugLog'
import { getEnvBaseUrl } from './hosts'
import { session } from './session'

const REQUEST_TIMEOUT = 60000

/** Returns a query as text: lists joined by ",", records as JSON, without fields that are undefined or null. */
function serializeQuery(query: Record<string, unknown> | string) {
  if (typeof query === 'string') return query
  return Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => {
      const text = typeof value === 'object' && !Array.isArray(value) ? JSON.stringify(value) : String(value)
      return `${encodeURIComponent(key)}=${encodeURIComponent(text)}`
    })
    .join('&')
}

/** Completes every request and upload with the server's address, the query, the timeout and the token. Logs failed ones. */
export const httpInterceptor = {
  invoke<T extends RequestOptions | UploadOptions>(options: T): T {
    const complete = { ...options, timeout: REQUEST_TIMEOUT, header: { ...options.header } }
    if ('data' in complete && (complete.method ?? 'GET').toUpperCase() === 'GET') delete complete.data

    const query = complete.query ? serializeQuery(complete.query) : ''
    delete complete.query
    if (query) complete.url += (complete.url.includes('?') ? '&' : '?') + query
    if (!complete.url.startsWith('http')) complete.url = getEnvBaseUrl() + complete.url

    // The parent's token must not be sent to any other server.
    const token = session.token()
    if (token && isOwnServer(complete.url)) complete.header.Authorization = `Bearer ${token}`
    return attachRequestDebugHooks(complete)
  },
}

const isOwnServer = (url: string) => url.startsWith(getEnvBaseUrl()) && /^([/?#]|$)/.test(url.slice(getEnvBaseUrl().length))
