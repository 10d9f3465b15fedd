import { readStoredRecord } from '@/phone/storage'
import { fieldsOf, isRecord } from './fields'

/** What requests need to know of the signed-in parent. `connectSession` in `store/token.ts` fills it in. */
export const session = {
  token: () => '',
  userInfo: (): unknown => undefined,
  logout: () => {},
}

/** Returns the parent's profile from storage, where it may be JSON text or a record, with or without `userInfo` around it. */
export function readUserInfoFromStorage() {
  const user = readStoredRecord('user')
  return isRecord(user?.userInfo) ? user.userInfo : user
}

const hasId = (user: unknown) => {
  const { id, userId } = fieldsOf(user)
  return [id, userId].some((value) => typeof value === 'number' && value > 0)
}

/** Whether the profile of the signed-in parent has loaded. */
export const hasUserInfo = () => hasId(session.userInfo()) || hasId(readUserInfoFromStorage())
