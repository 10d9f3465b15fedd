import { PaymentMethod, PayOrderStatus, PayOrderType } from '@/api/payments'
import type { RechargeLogItem } from '@/api/points'
import { amountOf } from '@/shared/payment/money'

/* What the list of top-ups shows of an order, and whether it can still be refunded. */

const REFUND_PERIOD_MS = 7 * 24 * 60 * 60 * 1000

const TYPES = new Map([
  [PayOrderType.TopUp, '微信充值余额'],
  [PayOrderType.Course, '购买课程'],
])

const PAYMENTS = new Map([
  [PaymentMethod.Wechat, '微信支付'],
  [PaymentMethod.Wallet, '余额支付'],
])

const STATUSES = new Map([
  [PayOrderStatus.Unpaid, '待支付'],
  [PayOrderStatus.Paid, '成功'],
  [PayOrderStatus.Failed, '失败'],
  [PayOrderStatus.Expired, '过期'],
  [PayOrderStatus.Refunding, '退款中'],
  [PayOrderStatus.Refunded, '已退款'],
])

export function mapItem({ id, type, payment, status, money, createTime, orderId, remark }: RechargeLogItem) {
  const paymentText = PAYMENTS.get(payment)
  const isIncome = status === PayOrderStatus.Paid && type === PayOrderType.TopUp
  return {
    id,
    title: (TYPES.get(type) ?? '余额变动') + (paymentText ? `（${paymentText}）` : ''),
    time: createTime,
    isIncome,
    amountText: `${isIncome ? '+' : ''}${amountOf(money)}`,
    status,
    statusText: STATUSES.get(status) ?? '未知状态',
    money: amountOf(money),
    remark,
    orderId: String(orderId ?? '').trim(),
  }
}

export type RechargeRow = ReturnType<typeof mapItem>

/**
 * Returns the time in milliseconds, or NaN if it can't be parsed. Turns "2024-05-01 10:00:00" into "2024/05/01 10:00:00": only that is
 * local time in every browser.
 */
function parseRecordTime(time?: string | null) {
  const text = String(time ?? '').trim()
  return Date.parse(text.includes('T') ? text : text.replaceAll('-', '/'))
}

/** Returns whether the order can be refunded. If its age is unknown it is 'open', and the server decides. */
export function refundStateOf({ status, orderId, time }: RechargeRow, now: number) {
  if (status !== PayOrderStatus.Paid || !orderId) return 'none'
  return now - parseRecordTime(time) > REFUND_PERIOD_MS ? 'expired' : 'open'
}
