import { httpPost } from '@/http/http'
import { errand } from './errand'
import type { PaymentId, YeePayOrderRequest } from './payments'

export const getYeePayOrderSource = () => 1

/** The answer is for `invokeYeePayPayment` to read. */
export const createYeePayOrder = errand<YeePayOrderRequest>('/parent/yeePay/createYeePayOrder', {
  kind: 'purchase',
  payPasswordField: 'payPassword',
})

export interface RefundRequest {
  orderId: PaymentId
  description: string
  /** MD5 digest. */
  payPassword: string
}

export const refundYeePay = errand<RefundRequest>('/parent/yeePay/refund', {
  kind: 'purchase',
  payPasswordField: 'payPassword',
})

/** Binds the WeChat account that gave this code, for paying. */
export const bindOpenId = (openCode: string) => httpPost<unknown>('/parent/bindOpenId', undefined, { openCode })
