import { isIP } from 'node:net'
import type { Context, MiddlewareHandler } from 'hono'

/* Recognises requests that a browser sends for the page of another site. Such a page could sign in as any parent. */

/** The address of an app on another host that uses this back-end, such as "https://app.example.com/lumetta/". */
export const APP_URL = process.env.APP_URL || undefined
export const APP_ORIGIN = APP_URL && new URL(APP_URL).origin

/** Returns the address of the app. By default, it is on the host of `requestUrl`. */
export const appAddress = (requestUrl: string) => APP_URL ?? new URL('/', requestUrl).href

/** Whether a host name is this server's own. Another site may have pointed its own name at this machine (DNS rebinding). */
const isOwnName = (name: string) => ['localhost', process.env.HOST].includes(name) || isIP(name.replace(/^\[|\]$/g, '')) > 0

/** `origin` is the header with which a browser names the site of the page. Clients other than browsers don't send it. */
export function isFromOwnOrigin(origin: string | undefined, host = '') {
  if (!isOwnName(host.replace(/:\d+$/, ''))) return false
  return origin === undefined || origin === APP_ORIGIN || (URL.canParse(origin) && new URL(origin).host === host)
}

/** Refuses requests from other sites. Missing CORS headers alone would only keep those sites from reading the answer. */
export const ownOriginOnly: MiddlewareHandler = async ({ req, text }, next) =>
  isFromOwnOrigin(req.header('origin'), new URL(req.url).host) ? next() : text('Forbidden', 403)

/**
 * For sounds and videos. Browsers load them without the `Origin` header, but say in `Sec-Fetch-Site` if another site plays them. They don't
 * name the site, so if the app is on another host, all sites can play them.
 */
export const isFromOwnSite = ({ req }: Context) =>
  !!APP_URL || (isFromOwnOrigin(req.header('origin'), new URL(req.url).host) && req.header('sec-fetch-site') !== 'cross-site')
