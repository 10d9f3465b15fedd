import { PayOrderStatus, type YeePayOrderResult } from '@/api/payments'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { yuanOf } from './money'
import { centsDue, orderNumberOf, type Payment } from './payments'

/* The payment provider: it says how an order is to be paid, by WeChat or at its own cashier. */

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

/** Larger sums go to the cashier, as do parents without WeChat. */
const MOST_CENTS_BY_WECHAT = 3000_00

export const priceText = (cents: number) => `¥${yuanOf(cents).toFixed(2)}`

/** `askedAt` is the address of the order request; notice and cashier lie beside it. */
export function howToPay(parent: Parent, payment: Payment, askedAt: string): YeePayOrderResult {
  const { ticket, title, status } = payment
  const orderId = orderNumberOf(payment)
  const beside = (path: string) => new URL(`${path}/${ticket}`, askedAt).href
  if (status === PayOrderStatus.Paid) return { orderId, message: 'SUCCESS' }
  if (!parent.isWechatBound || centsDue(payment) > MOST_CENTS_BY_WECHAT) return { orderId, payUrl: beside('cashier') }
  const prepay = new URLSearchParams({ body: `${title} ${priceText(centsDue(payment))}`, notify_url: beside('paid') })
  const timeStamp = String(Math.floor(Date.now() / 1000))
  return { orderId, wxPayParams: { timeStamp, nonceStr: String(orderId), package: String(prepay), signType: 'RSA', paySign: 'unsigned' } }
}
