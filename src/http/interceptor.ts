import type { RequestOptions, UploadOptions } from '@/phone/request'
import { attachRequestDebugHooks } from './debugLog'
import { getEnvBaseUrl } from './hosts'
import { session } from './session'

const TIMEOUT = 60000

/** Lists are joined by ",", records written as JSON; what is missing is left out. */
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

/** Completes every request and upload before it leaves. */
export const httpInterceptor = {
  invoke<T extends RequestOptions | UploadOptions>(options: T): T {
    const complete = { ...options, timeout: TIMEOUT, header: { ...options.header } }
    if ('data' in complete && (complete.method ?? 'GET').toUpperCase() === 'GET') delete complete.data

    const query = complete.query ? serializeQuery(complete.query) : ''
    delete complete.query
    if (query) complete.url += (complete.url.includes('?') ? '&' : '?') + query
    if (!complete.url.startsWith('http')) complete.url = getEnvBaseUrl() + complete.url

    // Another host must never see the parent's token.
    const token = session.token()
    if (token && isOurs(complete.url)) complete.header.Authorization = `Bearer ${token}`
    return attachRequestDebugHooks(complete)
  },
}

const isOurs = (url: string) => url.startsWith(getEnvBaseUrl()) && /^([/?#]|$)/.test(url.slice(getEnvBaseUrl().length))
