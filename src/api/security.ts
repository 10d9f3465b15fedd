import { httpGet, httpPost } from '@/http/http'

/* Passwords and the bound phone. Each change is proved by a code that is texted to that phone. */

export interface PasswordChange {
  parentId: number
  /** MD5 digest of the new password. */
  password: string
  code: string
}

export const getPasswordCode = () => httpGet<unknown>('/parent/getPasswordCode')
export const updateUserPassword = (data: PasswordChange) => httpPost<unknown>('/parent/updatePassword', data)

export const getPayPasswordCode = () => httpGet<unknown>('/parent/getPayPasswordCode')
export const updatePayPassword = (data: PasswordChange) => httpPost<unknown>('/parent/updatePayPassword', data)

export const getPhoneCode = () => httpGet<unknown>('/parent/getPhoneCode')
/** Sends a code to the new phone number. */
export const getNewPhoneCode = (phone: string) => httpGet<unknown>('/parent/getNewPhoneCode', { phone })
