import type { Id } from './records'

/* The records of a payment, which the local back-end shares. */

/*
 * An order has two ids. `idOf` is there for the type check alone: a plain number or text passes for either id, but
 * neither passes for the other.
 */

/** The order's own `id`: the lists and its page know it by this one. */
export type OrderId = Id & { idOf?: 'order' }
/** The payment provider's, named `orderId`: it is paid and refunded by this one, and a trial lesson's form names it. */
export type PaymentId = Id & { idOf?: 'payment' }

export enum PaymentMethod {
  Wechat = 0,
  Wallet = 1,
  /** The whole balance, the rest by WeChat. */
  Combined = 2,
}

export enum PayOrderType {
  TopUp = 0,
  Course = 1,
}

export enum PayOrderStatus {
  Unpaid = 0,
  Paid = 1,
  Failed = 2,
  Expired = 3,
  Refunding = 4,
  Refunded = 5,
  RefundFailed = 6,
}

interface OrderRequest {
  payment: PaymentMethod
  num: number
  source: number
  /** MD5 digest; wherever the balance pays. */
  payPassword?: string
  /** The yuan that the balance gives to a combined payment. */
  points?: number
}

export interface TopUpRequest extends OrderRequest {
  type: PayOrderType.TopUp
  /** Yuan. */
  orderAmount: number
}

export interface CourseOrderRequest extends OrderRequest {
  type: PayOrderType.Course
  /** The id of the product's chosen variant. */
  courseGoodsItemId: number
  /** The student's. */
  phone: string
  inviterPhone?: string
  /** A student with an account has an id, a temporary one only a name. */
  studentId?: number
  studentName?: string
}

export type YeePayOrderRequest = TopUpRequest | CourseOrderRequest

export interface WxPayParams {
  appId?: string
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}

/** How the money is to be collected, in the plainest of the provider's forms; `invokeYeePayPayment` reads them all. */
export interface YeePayOrderResult {
  orderId: PaymentId
  /** "SUCCESS": nothing is left to pay. */
  message?: string
  wxPayParams?: WxPayParams
  payUrl?: string
}
