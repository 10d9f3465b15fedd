import { httpPost } from '@/http/http'
import { errand } from './errand'
import type { PaymentId, YeePayOrderRequest } from './payments'

export const getYeePayOrderSource = () => 1

/** Creates an order. Pass the answer to `invokeYeePayPayment`. */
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

/** Binds the parent's WeChat account, so that they can pay with it. */
export const bindOpenId = (openCode: string) => httpPost<unknown>('/parent/bindOpenId', undefined, { openCode })
