import { httpPost } from '@/http/http'
import type { Paged, PageQuery } from './records'

/* What a partner earns from the lessons of the families they brought. */

export interface CommissionRecordQuery extends PageQuery {
  parentId: number
  /** "2026-06-01 00:00:00" */
  beginTime: string
  /** "2026-06-30 23:59:59" */
  endTime: string
  studentName?: string
  /** 1 if the commission was credited. */
  accountStatus: number
}

export interface CommissionRecord {
  id: number
  studentName: string
  /** Yuan. */
  money: number
  /** Free text that contains the number of class hours, as in "消耗课时：2". */
  remark: string
  /** 1 formal, 2 trial lesson. */
  type: number
  createTime: string
}

export interface CommissionRecordPage extends Paged<CommissionRecord> {
  /** Total commission in yuan, and that of the requested days. */
  commissionTotal: number
  queryCommissionTotal: number
}

export const getScheduleCommissionRecordList = (query: CommissionRecordQuery) =>
  httpPost<CommissionRecordPage>('/parent/scheduleCommissionRecord/list', query)
