import { httpPost } from '@/http/http'
import { PURCHASE_HEADER, type YeePayOrderRequest } from './payments'
import type { Id } from './records'

export const getYeePayOrderSource = () => 1

/** The answer is for `invokeYeePayPayment` to read. */
export const createYeePayOrder = (params: YeePayOrderRequest, purchaseKey?: string) =>
  httpPost<unknown>('/parent/yeePay/createYeePayOrder', params, undefined, purchaseKey ? { [PURCHASE_HEADER]: purchaseKey } : undefined)

/** `payPassword` is the MD5 digest. */
export const refundYeePay = (data: { orderId: Id; description: string; payPassword: string }) =>
  httpPost<unknown>('/parent/yeePay/refund', data)

/** Binds the WeChat account that gave this code, for paying. */
export const bindOpenId = (openCode: string) => httpPost<unknown>('/parent/bindOpenId', undefined, { openCode })
