/*
 * Serves a parent's real name application, the change of the bank card and the search for banks.
 * The rules work with region codes as text and the app receives them as numbers, so the
 * application routes convert in both directions.
 */
import type { BankCardChangeRequest, RealNameApplyRequest } from '@/api/realName'
import { withTextCodes } from '@/api/regionCodes'
import { banksNamed } from '../content/banks'
import { withNumericCodes } from '../content/regions'
import { EndpointGroup, paged } from '../endpointGroup'
import { applicationOf, changeCard, submitApplication } from '../rules/real-name/applications'

export const realName = new EndpointGroup('/parent')

realName.post('/getApplyRealName', ({ parent }) => {
  const application = applicationOf(parent)
  // A parent who has not applied gets null, which has no codes to convert.
  return application && withNumericCodes(application)
})
realName.post<RealNameApplyRequest>('/applyRealName', ({ parent, body }) => submitApplication(parent, withTextCodes(body)))
realName.post<BankCardChangeRequest>('/yeePay/modifyInfo', ({ parent, body }) => changeCard(parent, body))
realName.get('/getBankInfo', ({ query }) => paged(banksNamed(query.bankName?.trim() ?? ''), query))
