import { createHash, randomBytes } from 'node:crypto'
import type { LoginToken } from '@/store/account'
import { Refusal } from './refusal'
import { addSharedFields, parentWithId, state, type Parent } from './state'

interface Sessions {
  /** The sign-ins by their tokens. A parent's older tokens are refused as soon as there is a newer one. */
  tokens: Record<string, { parentId: number; until: number; latest: boolean }>
}

declare module './state' {
  interface State extends Sessions {}
}

addSharedFields<Sessions>(() => ({ tokens: {} }))

const NOT_LOGGED_IN = 2004
const LOGIN_EXPIRED = 2008
/** In seconds. */
const SESSION_LIFETIME = 30 * 24 * 3600

/** Signs a parent in and returns the token. Their other devices are signed out. */
export function signIn(parent: Parent): LoginToken {
  for (const session of Object.values(state.tokens)) if (session.parentId === parent.id) session.latest = false
  const token = randomBytes(24).toString('hex')
  state.tokens[token] = { parentId: parent.id, until: Date.now() + SESSION_LIFETIME * 1000, latest: true }
  return { token, expiresIn: SESSION_LIFETIME }
}

const tokenIn = (authorization: string) => authorization.replace(/^Bearer /, '')

/** Returns the parent whose token is in the `Authorization` header. Throws a refusal if the token is missing or no longer valid. */
export function parentOf(authorization = ''): Parent {
  const session = state.tokens[tokenIn(authorization)]
  const parent = session && parentWithId(session.parentId)
  if (!session || !parent) throw new Refusal('用户未登录', NOT_LOGGED_IN)
  if (!session.latest) throw new Refusal('token已过期', LOGIN_EXPIRED)
  if (session.until < Date.now()) throw new Refusal('登录已过期，请重新登录', LOGIN_EXPIRED)
  return parent
}

/** Returns the signed-in parent, or undefined for a guest. */
export function visitorOf(authorization?: string) {
  try {
    return parentOf(authorization)
  } catch {
    return undefined
  }
}

/*
 * The app opens the battle socket with the id of a learner, but without a token. To know that the id is their own, every answer to a
 * signed-in request sets a cookie, which the browser sends when it opens that socket.
 */

const battlePassOf = (token: string) => `battle-pass=${createHash('sha256').update(token).digest('hex')}`

export const battlePassCookie = (authorization = '') =>
  `${battlePassOf(tokenIn(authorization))}; Path=/wss-prod-api; Max-Age=${SESSION_LIFETIME}; HttpOnly; SameSite=Strict`

/** Whether the cookies prove that the browser is signed in as this parent. */
export const hasBattlePass = (parent: Parent, cookies = '') =>
  Object.entries(state.tokens).some(
    ([token, { parentId, latest, until }]) =>
      parentId === parent.id && latest && until >= Date.now() && cookies.split('; ').includes(battlePassOf(token)),
  )
