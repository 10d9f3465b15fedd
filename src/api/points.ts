import { httpGet, httpPost } from '@/http/http'
import type { PaymentMethod, PayOrderStatus, PayOrderType } from './payments'
import type { Id, Paged, PageQuery } from './records'

/* The wallet. "Points" are its balance, in yuan. */

/** Balance that was made a gift. */
export interface PointsTransfer {
  id: number
  points: number
  expiredTime: string
  code: string
  /** 0: not yet received. */
  status: number
}

/** A top-up or the purchase of a course. */
export interface RechargeLogItem {
  id: number
  type: PayOrderType
  payment: PaymentMethod
  status: PayOrderStatus
  money: number
  orderId?: Id
  remark?: string
  createTime: string
}

export const getPointsTransfer = (params: PageQuery) => httpGet<Paged<PointsTransfer>>('/parent/points/getPointsTransfer', params)

/** `payPassword` is the MD5 digest. The answer is the gift's code, or holds it. */
export const createPointsTransfer = (params: { points: string; payPassword: string }) =>
  httpPost<unknown>('/parent/points/createPointsTransfer', undefined, params)

export const usedPointsTransfer = (params: { code: string }) => httpPost<unknown>('/parent/points/usedPointsTransfer', undefined, params)

/** Newest first. */
export const getAddPointLog = (params: PageQuery) => httpGet<Paged<RechargeLogItem>>('/parent/points/addPointLog', params)
