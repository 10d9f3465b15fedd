import { isIP } from 'node:net'
import type { Context, MiddlewareHandler } from 'hono'

/** Any other name is a foreign site's that was pointed at this machine. */
const isOwnName = (name: string) => ['localhost', process.env.HOST].includes(name) || isIP(name.replace(/^\[|\]$/g, '')) > 0

/** A browser names the site whose page sends a request; other clients name none. */
export function isFromOwnOrigin(origin: string | undefined, host = '') {
  if (!isOwnName(host.replace(/:\d+$/, ''))) return false
  return origin === undefined || (URL.canParse(origin) && new URL(origin).host === host)
}

/** Withholding permission is not enough: another site could still post, only not read the answer. */
export const ownOriginOnly: MiddlewareHandler = async ({ req, text }, next) =>
  isFromOwnOrigin(req.header('origin'), new URL(req.url).host) ? next() : text('Forbidden', 403)

/** Another site's page may also play a sound without a word about its origin, but the browser tells that it is another site's. */
export const isFromOwnSite = ({ req }: Context) =>
  isFromOwnOrigin(req.header('origin'), new URL(req.url).host) && req.header('sec-fetch-site') !== 'cross-site'
