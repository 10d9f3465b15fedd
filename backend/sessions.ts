import { createHash, randomBytes } from 'node:crypto'
import type { LoginToken } from '@/store/account'
import { Refusal } from './refusal'
import { addSharedFields, parentWithId, state, type Parent } from './state'

interface Sessions {
  /** Who signed in with which token, and until when. Only the latest token of a parent counts. */
  tokens: Record<string, { parentId: number; until: number; latest: boolean }>
}

declare module './state' {
  interface State extends Sessions {}
}

addSharedFields<Sessions>(() => ({ tokens: {} }))

const NOT_LOGGED_IN = 2004
const LOGIN_EXPIRED = 2008
const EXPIRES_IN = 30 * 24 * 3600

/** Signs a parent in on one device; any other device is signed out. */
export function signIn(parent: Parent): LoginToken {
  for (const session of Object.values(state.tokens)) if (session.parentId === parent.id) session.latest = false
  const token = randomBytes(24).toString('hex')
  state.tokens[token] = { parentId: parent.id, until: Date.now() + EXPIRES_IN * 1000, latest: true }
  return { token, expiresIn: EXPIRES_IN }
}

const tokenIn = (authorization: string) => authorization.replace(/^Bearer /, '')

/** The parent whose token a request carries. */
export function parentOf(authorization = ''): Parent {
  const session = state.tokens[tokenIn(authorization)]
  const parent = session && parentWithId(session.parentId)
  if (!session || !parent) throw new Refusal('用户未登录', NOT_LOGGED_IN)
  if (!session.latest) throw new Refusal('token已过期', LOGIN_EXPIRED)
  if (session.until < Date.now()) throw new Refusal('登录已过期，请重新登录', LOGIN_EXPIRED)
  return parent
}

/** The same where guests may ask, too. */
export function visitorOf(authorization?: string) {
  try {
    return parentOf(authorization)
  } catch {
    return undefined
  }
}

/*
 * The battle socket's address names a learner and its frames carry no token. So each signed-in request leaves
 * a pass with the browser, which shows it unasked when it opens that socket. It is good for nothing else.
 */

const passFor = (token: string) => `battle-pass=${createHash('sha256').update(token).digest('hex')}`

export const battlePassCookie = (authorization = '') =>
  `${passFor(tokenIn(authorization))}; Path=/wss-prod-api; Max-Age=${EXPIRES_IN}; HttpOnly; SameSite=Strict`

/** A pass ends with its session. */
export const holdsBattlePass = (parent: Parent, cookies = '') =>
  Object.entries(state.tokens).some(
    ([token, { parentId, latest, until }]) =>
      parentId === parent.id && latest && until >= Date.now() && cookies.split('; ').includes(passFor(token)),
  )
