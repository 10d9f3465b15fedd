import { PayOrderStatus, type YeePayOrderResult } from '@/api/payments'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { yuanOf } from './money'
import { centsDue, orderNumberOf, type Payment } from './payments'

/* Stands in for the payment provider, which has an order paid through WeChat or on its own cashier page. */

interface WechatAccount {
  isWechatBound: boolean
}

declare module '../../state' {
  interface Parent extends WechatAccount {}
}

addParentFields<WechatAccount>(() => ({ isWechatBound: false }))

export function bindWechat(parent: Parent, openCode = '') {
  if (!/^wx\d+$/.test(openCode)) throw new Refusal('微信授权失败')
  parent.isWechatBound = true
}

/** Larger amounts are paid on the cashier page. */
const MAX_WECHAT_CENTS = 3000_00

export const priceText = (cents: number) => `¥${yuanOf(cents).toFixed(2)}`

/**
 * Returns what the app does next: nothing if the order is paid, otherwise open the cashier page or pay through WeChat. The URLs for
 * this are relative to `requestUrl`, the URL of the order request.
 */
export function paymentStepOf(parent: Parent, payment: Payment, requestUrl: string): YeePayOrderResult {
  const { ticket, title, status } = payment
  const orderId = orderNumberOf(payment)
  const urlOf = (path: string) => new URL(`${path}/${ticket}`, requestUrl).href
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  if (!parent.isWechatBound || centsDue(payment) > MAX_WECHAT_CENTS) return { orderId, payUrl: urlOf('cashier') }
  const prepay = new URLSearchParams({ body: `${title} ${priceText(centsDue(payment))}`, notify_url: urlOf('paid') })
  const timeStamp = String(Math.floor(Date.now() / 1000))
  return { orderId, wxPayParams: { timeStamp, nonceStr: String(orderId), package: String(prepay), signType: 'RSA', paySign: 'unsigned' } }
}
