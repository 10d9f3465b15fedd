import { httpGet, httpPost, type HttpOptions } from '@/http/http'
import { errand } from './errand'
import type { OrderId, PaymentId, PaymentMethod, PayOrderStatus, PayOrderType } from './payments'
import type { Paged, PageQuery } from './records'
import type { PointWithdrawRecord, PointWithdrawRequest } from './withdrawals'

/* The wallet. "Points" are its balance, in yuan. */

/** A change of the balance. */
export interface PointLogItem {
  id: number
  type: number
  createTime: string
  /** Below 0 for what left the wallet. */
  changePoint: number
}

/** Money that the parent gives away from their wallet. The first parent to enter the `code` receives it. */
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
  id: OrderId
  type: PayOrderType
  payment: PaymentMethod
  status: PayOrderStatus
  money: number
  orderId?: PaymentId
  remark?: string
  createTime: string
}

/** Newest first. */
export const getPointsList = (page: PageQuery) => httpPost<Paged<PointLogItem>>('/parent/points/getPointsList', { income: 0, ...page })

export const applyPointWithdraw = errand<PointWithdrawRequest>('/parent/points/applyPointWithdraw', {
  kind: 'purchase',
  payPasswordField: 'payPassword',
})

export const getPointWithdrawList = (params: PageQuery) =>
  httpGet<Paged<PointWithdrawRecord>>('/parent/points/getPointWithdrawList', params)

export const getPointsTransfer = (params: PageQuery) => httpGet<Paged<PointsTransfer>>('/parent/points/getPointsTransfer', params)

/** `payPassword` is the MD5 digest. The answer is the gift's code, or an object that contains it. */
export const createPointsTransfer = errand<{ points: string; payPassword: string }>('/parent/points/createPointsTransfer', {
  kind: 'purchase',
  payPasswordField: 'payPassword',
  inQuery: true,
})

export const usedPointsTransfer = errand<{ code: string }>('/parent/points/usedPointsTransfer', { kind: 'other', inQuery: true })

/** Newest first. */
export const getAddPointLog = (params: PageQuery, options?: Partial<HttpOptions>) =>
  httpGet<Paged<RechargeLogItem>>('/parent/points/addPointLog', { ...params }, undefined, options)
