import { isIP } from 'node:net'
import type { Context, MiddlewareHandler } from 'hono'

/* Recognises requests that a browser sends for the page of another site. Such a page could sign in as any parent. */

/** Whether a host name is this server's own. Another site may have pointed its own name at this machine (DNS rebinding). */
const isOwnName = (name: string) => ['localhost', process.env.HOST].includes(name) || isIP(name.replace(/^\[|\]$/g, '')) > 0

/** `origin` is the header with which a browser names the site of the page. Clients other than browsers don't send it. */
export function isFromOwnOrigin(origin: string | undefined, host = '') {
  if (!isOwnName(host.replace(/:\d+$/, ''))) return false
  return origin === undefined || (URL.canParse(origin) && new URL(origin).host === host)
}

/** Refuses requests from other sites. Missing CORS headers alone would only keep those sites from reading the answer. */
export const ownOriginOnly: MiddlewareHandler = async ({ req, text }, next) =>
  isFromOwnOrigin(req.header('origin'), new URL(req.url).host) ? next() : text('Forbidden', 403)

/** For sounds and videos. Browsers load them without the `Origin` header, but say in `Sec-Fetch-Site` if another site plays them. */
export const isFromOwnSite = ({ req }: Context) =>
  isFromOwnOrigin(req.header('origin'), new URL(req.url).host) && req.header('sec-fetch-site') !== 'cross-site'
