import { httpPost } from '@/http/http'
import { purchaseHeader, type YeePayOrderRequest } from './payments'
import type { Id } from './records'

export const getYeePayOrderSource = () => 1

/** The answer is for `invokeYeePayPayment` to read. */
export const createYeePayOrder = (params: YeePayOrderRequest, purchaseKey?: string) =>
  httpPost<unknown>('/parent/yeePay/createYeePayOrder', params, undefined, purchaseHeader(purchaseKey))

export interface RefundRequest {
  orderId: Id
  description: string
  /** MD5 digest. */
  payPassword: string
}

export const refundYeePay = (data: RefundRequest, purchaseKey?: string) =>
  httpPost<unknown>('/parent/yeePay/refund', data, undefined, purchaseHeader(purchaseKey))

/** Binds the WeChat account that gave this code, for paying. */
export const bindOpenId = (openCode: string) => httpPost<unknown>('/parent/bindOpenId', undefined, { openCode })
