import { getStored } from '@/phone/storage'

/** What requests need of the signed-in parent. The stores, which stand above, fill it in. */
export const session = {
  token: () => '',
  userInfo: (): unknown => undefined,
  logout: () => {},
}

const record = (value: unknown) => (value && typeof value === 'object' ? (value as Record<string, unknown>) : undefined)

/** The parent's record as storage holds it: other pages, and earlier versions, wrote it as text or record. */
export function readUserInfoFromStorage() {
  try {
    const stored = getStored('user')
    const user = record(typeof stored === 'string' ? JSON.parse(stored) : stored)
    return record(user?.userInfo) ?? user
  } catch {
    return undefined
  }
}

const isKnown = (user: unknown) => {
  const { id, userId } = record(user) ?? {}
  return [id, userId].some((value) => typeof value === 'number' && value > 0)
}

export const hasUserInfo = () => isKnown(session.userInfo()) || isKnown(readUserInfoFromStorage())
