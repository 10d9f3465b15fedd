import type { Context } from 'hono'
import { PayOrderStatus, type YeePayOrderRequest } from '@/api/payments'
import type { RechargeLogItem } from '@/api/points'
import type { RefundRequest } from '@/api/yeePay'
import { Group, paged } from '../group'
import { cashierPage } from '../media/cashier'
import { catchUp } from '../rules/wallet/catchUp'
import { yuanOf } from '../rules/wallet/money'
import { askForRefund, centsDue, orderNumberOf, orderWithTicket, paymentsOf, placeOrder, takePaidNotice } from '../rules/wallet/payments'
import { bindWechat, howToPay, priceText } from '../rules/wallet/provider'
import '../rules/wallet/topUps'

/** Orders and their payment. */
export const yeePay = new Group('/parent')

yeePay.post('/bindOpenId', ({ parent, query }) => bindWechat(parent, query.openCode))

yeePay.once<YeePayOrderRequest>('/yeePay/createYeePayOrder', ({ parent, body, context }) =>
  howToPay(parent, placeOrder(catchUp(parent), body), context.req.url),
)

yeePay.once<RefundRequest>('/yeePay/refund', ({ parent, body }) => askForRefund(catchUp(parent), body))

yeePay.get('/points/addPointLog', ({ parent, query }) => {
  const orders = paymentsOf(parent).map((order): RechargeLogItem => {
    const { id, type, method, status, cents, remark, createTime } = order
    return { id, orderId: orderNumberOf(order), type, payment: method, status, money: yuanOf(cents), remark, createTime }
  })
  return paged(orders, query)
})

/* WeChat and the cashier are not signed in: the order's ticket is their proof. */

yeePay.guest.post('/yeePay/paid/:id', ({ id, context }) => context.text(takePaidNotice(id) ? 'SUCCESS' : 'FAIL'))

function outcomeOf(status: PayOrderStatus) {
  if (status === PayOrderStatus.Unpaid) return undefined
  return status === PayOrderStatus.Paid ? '支付成功，请返回 Lumetta' : '订单已关闭，请返回 Lumetta 重新下单'
}

function showCashier(ticket: string, context: Context) {
  const payment = orderWithTicket(ticket)?.payment
  if (!payment) return context.text('订单不存在，请返回 Lumetta 重新下单')
  const { title, status } = payment
  return context.html(
    cashierPage({ orderId: orderNumberOf(payment), title, price: priceText(centsDue(payment)), outcome: outcomeOf(status) }),
  )
}

yeePay.guest.get('/yeePay/cashier/:id', ({ id, context }) => showCashier(id, context))

yeePay.guest.post('/yeePay/cashier/:id', ({ id, context }) => {
  takePaidNotice(id)
  return showCashier(id, context)
})
