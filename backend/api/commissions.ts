import type { CommissionRecordPage, CommissionRecordQuery } from '@/api/commissions'
import { Group, paged } from '../group'
import { commissionsOf } from '../rules/lessons/commissions'

export const commissions = new Group('/parent/scheduleCommissionRecord')

commissions.post<CommissionRecordQuery>('/list', ({ parent, body }): CommissionRecordPage => {
  const { records, ...totals } = commissionsOf(parent, body)
  return { ...totals, ...paged(records, body) }
})
