/*
 * Returns the parent's commission records in pages, together with totals over the records.
 */
import type { CommissionRecordPage, CommissionRecordQuery } from '@/api/commissions'
import { EndpointGroup, paged } from '../endpointGroup'
import { commissionsOf } from '../rules/lessons/commissions'

export const commissions = new EndpointGroup('/parent/scheduleCommissionRecord')

commissions.post<CommissionRecordQuery>('/list', ({ parent, body }): CommissionRecordPage => {
  // The totals are split off before the records are cut into pages, so they don't depend on the
  // page asked for.
  const { records, ...totals } = commissionsOf(parent, body)
  return { ...totals, ...paged(records, body) }
})
