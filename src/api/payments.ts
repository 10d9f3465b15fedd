/* The records of a payment, which the local back-end shares. */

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
  orderId: number
  /** "SUCCESS": nothing is left to pay. */
  message?: string
  wxPayParams?: WxPayParams
  payUrl?: string
}
