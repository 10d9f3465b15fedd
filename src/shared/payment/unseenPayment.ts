import { PayOrderStatus } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import type { Id } from '@/api/records'
import type { HttpOptions } from '@/http/http'
import { getStored, removeStored, store } from '@/phone/storage'
import { tellSuccess } from '@/shared/errands/outbox'

/*
 * WeChat and the cashier may take the money after the page, or the app, has been left. So the order
 * is kept on the phone from the moment it can be paid until the server calls it paid or closed.
 */

/** Signing out forgets it. */
const STORED = 'ORDER_BEING_PAID'

export const keepBeingPaid = (orderId: Id) => store(STORED, orderId)
export const forgetBeingPaid = () => removeStored(STORED)
export const isBeingPaid = (orderId: Id) => getStored(STORED) === orderId

export async function isPaid(orderId: Id, options?: Partial<HttpOptions>) {
  const { list } = await getAddPointLog({ pageNum: 1, pageSize: 10 }, options)
  const status = list.find((order) => String(order.orderId) === String(orderId))?.status
  if (status !== PayOrderStatus.Unpaid) forgetBeingPaid()
  return status === PayOrderStatus.Paid
}

/** Tells the parent if the latest order was paid after nobody looked any more. Gives whether it was. */
export async function tellUnseenPayment(options?: Partial<HttpOptions>) {
  const orderId = getStored(STORED) as Id | undefined
  if (orderId === undefined || !(await isPaid(orderId, options))) return false
  tellSuccess('上一笔支付已成功')
  return true
}

/** The same beside whatever the parent is doing: without a network it can wait. */
export const lookForUnseenPayment = () =>
  tellUnseenPayment({ hideErrorToast: true, hideBizErrorToast: true, unanswered: '' }).catch(() => false)
