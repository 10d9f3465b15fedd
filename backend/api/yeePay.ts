import type { Context } from 'hono'
import { PayOrderStatus, type YeePayOrderRequest } from '@/api/payments'
import type { RechargeLogItem } from '@/api/points'
import type { RefundRequest } from '@/api/yeePay'
import { EndpointGroup, paged } from '../endpointGroup'
import { cashierPage } from '../media/cashier'
import { updateWallet } from '../rules/wallet/updateWallet'
import { yuanOf } from '../rules/wallet/money'
import { askForRefund, centsDue, confirmPayment, orderNumberOf, orderWithTicket, paymentsOf, placeOrder } from '../rules/wallet/payments'
import { bindWechat, paymentStepOf, priceText } from '../rules/wallet/provider'
import '../rules/wallet/topUps'

/** Orders and their payment. */
export const yeePay = new EndpointGroup('/parent')

yeePay.post('/bindOpenId', ({ parent, query }) => bindWechat(parent, query.openCode))

yeePay.postOnce<YeePayOrderRequest>('/yeePay/createYeePayOrder', ({ parent, body, context }) =>
  paymentStepOf(parent, placeOrder(updateWallet(parent), body), context.req.url),
)

yeePay.postOnce<RefundRequest>('/yeePay/refund', ({ parent, body }) => askForRefund(updateWallet(parent), body))

yeePay.get('/points/addPointLog', ({ parent, query }) => {
  const orders = paymentsOf(parent).map((order): RechargeLogItem => {
    const { id, type, method, status, cents, remark, createTime } = order
    return { id, orderId: orderNumberOf(order), type, payment: method, status, money: yuanOf(cents), remark, createTime }
  })
  return paged(orders, query)
})

/* Endpoints for WeChat and the cashier page, which are not signed in. The id in the path is the order's ticket, a secret. */

yeePay.guest.post('/yeePay/paid/:id', ({ id, context }) => context.text(confirmPayment(id) ? 'SUCCESS' : 'FAIL'))

/** Returns the message of the cashier page once an order is paid or closed, or undefined while it can still be paid. */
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
  confirmPayment(id)
  return showCashier(id, context)
})
