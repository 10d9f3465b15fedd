import { readStoredRecord } from '@/phone/storage'
import { fieldsOf, isRecord } from './fields'

/** What requests need of the signed-in parent. The stores, which stand above, fill it in. */
export const session = {
  token: () => '',
  userInfo: (): unknown => undefined,
  logout: () => {},
}

/** The parent's record as storage holds it: other pages, and earlier versions, wrote it as text or record. */
export function readUserInfoFromStorage() {
  const user = readStoredRecord('user')
  return isRecord(user?.userInfo) ? user.userInfo : user
}

const isKnown = (user: unknown) => {
  const { id, userId } = fieldsOf(user)
  return [id, userId].some((value) => typeof value === 'number' && value > 0)
}

export const hasUserInfo = () => isKnown(session.userInfo()) || isKnown(readUserInfoFromStorage())
