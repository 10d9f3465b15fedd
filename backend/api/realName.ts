import type { BankCardChangeRequest, RealNameApplyRequest } from '@/api/realName'
import { banksNamed } from '../content/banks'
import { Group, paged } from '../group'
import { applicationOf, apply, changeCard } from '../rules/real-name/applications'

export const realName = new Group('/parent')

realName.post('/getApplyRealName', ({ parent }) => applicationOf(parent))
realName.post<RealNameApplyRequest>('/applyRealName', ({ parent, body }) => apply(parent, body))
realName.post<BankCardChangeRequest>('/yeePay/modifyInfo', ({ parent, body }) => changeCard(parent, body))
realName.get('/getBankInfo', ({ query }) => paged(banksNamed(query.bankName?.trim() ?? ''), query))
