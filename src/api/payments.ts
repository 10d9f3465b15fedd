import type { Id } from './records'

/* Types and enums for payments. The local back-end imports them, too, so the requests are in other files. */

/*
 * An order has two ids. They have different types, so that the type check finds where one is used in place of the other. Plain numbers
 * and text can be used as either. The property `idOf` exists only in the types.
 */

/** The order's `id`, used by the lists and by the order's page. */
export type OrderId = Id & { idOf?: 'order' }
/** The payment provider's id of the order, named `orderId`. Payments, refunds and the trial lesson's form use it. */
export type PaymentId = Id & { idOf?: 'payment' }

export enum PaymentMethod {
  Wechat = 0,
  Wallet = 1,
  /** Takes the whole balance, and the rest by WeChat. */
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
  /** MD5 digest of the pay password. Needed if the balance pays a part. */
  payPassword?: string
  /** For a combined payment: the yuan taken from the balance. */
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
  /** Phone number of the student. */
  phone: string
  inviterPhone?: string
  /** Missing for a student without an account. */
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

/** What the app must do to collect the money. The provider has several forms of this answer: `invokeYeePayPayment` reads all. */
export interface YeePayOrderResult {
  orderId: PaymentId
  /** "SUCCESS": nothing is left to pay. */
  message?: string
  wxPayParams?: WxPayParams
  payUrl?: string
}
