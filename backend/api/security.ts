/*
 * Answers requests for codes and changes a parent's two passwords. Both changes check the id, then
 * the code, and store the password last; a check that fails throws, so the old password stays.
 */
import type { PasswordChange } from '@/api/security'
import { EndpointGroup } from '../endpointGroup'
import { checkNewPhone, checkOwnId } from '../rules/account'
import { checkDigest, checkTextCode } from '../rules/passwords'
import { setPayPassword } from '../rules/wallet/payPassword'

export const security = new EndpointGroup('/parent')

// A real server sends a text message with a code for these requests. Here the code is always 1234.
for (const path of ['/getPasswordCode', '/getPayPasswordCode', '/getPhoneCode']) security.get(path, () => null)
security.get('/getNewPhoneCode', ({ parent, query }) => checkNewPhone(parent, query.phone))

security.post<PasswordChange>('/updatePassword', ({ parent, body }) => {
  checkOwnId(parent, body.parentId)
  checkTextCode(body.code)
  // checkDigest gives back the value to store; if it throws, the assignment does not happen.
  parent.password = checkDigest(body.password)
})

security.post<PasswordChange>('/updatePayPassword', ({ parent, body }) => {
  checkOwnId(parent, body.parentId)
  checkTextCode(body.code)
  setPayPassword(parent, body.password)
})
