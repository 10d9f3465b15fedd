import type { ErrandRequest } from '@/api/errand'
import { getCourseGoodsOrder } from '@/api/orders'
import { PayOrderStatus, PayOrderType, type PaymentId, type YeePayOrderResult } from '@/api/payments'
import { getAddPointLog } from '@/api/points'
import type { Paged, PageQuery } from '@/api/records'
import { fieldsOf } from '@/http/fields'
import { IN_BACKGROUND } from '@/http/http'
import { refusalOf } from '@/http/messages'

/** Thrown for an order that is not paid as far as the server knows, and that can still be paid. */
export const UNPAID = new Error('unpaid')

const PAGE_SIZE = 100
/** If the answer takes longer than this, "unpaid" may be out of date: the parent may have paid since. */
const MAX_ANSWER_TIME = 8000
/** After this time an order is no longer looked up. */
const ORDER_LIFETIME = 24 * 60 * 60 * 1000

interface ListedOrder {
  orderId?: PaymentId
  status: PayOrderStatus
}
type LoadOrders = (page: PageQuery) => Promise<Partial<Paged<ListedOrder>> | null>

const loadPayments: LoadOrders = (page) => getAddPointLog(page, IN_BACKGROUND)
const loadCourseOrders: LoadOrders = (page) => getCourseGoodsOrder(page, IN_BACKGROUND)

/** Returns the status of an order, or undefined if the list lacks it. Throws if the list did not load, or may be out of date. */
async function findStatus(load: LoadOrders, orderId: PaymentId, pageSize = PAGE_SIZE): Promise<PayOrderStatus | undefined> {
  const askedAt = Date.now()
  const page = await load({ pageNum: 1, pageSize })
  const order = page?.list?.find((one) => String(one.orderId) === String(orderId))
  if (!order) return Number(page?.total) > pageSize ? findStatus(load, orderId, Number(page?.total)) : undefined
  const status = Number(order.status)
  if (status === PayOrderStatus.Unpaid && Date.now() - askedAt >= MAX_ANSWER_TIME) throw new Error('the answer is out of date')
  return status
}

/**
 * Looks up whether an order was paid in WeChat or in the browser: the parent may pay long after they have left the page. `request` has
 * placed the order, `age` milliseconds ago. A server may refuse the list of payments to some parents, so courses are also looked up among
 * the course orders.
 *
 * Resolves if the order is paid. Throws a refusal (`isRefusal`) if it can't be paid any more, `UNPAID` if it is unpaid or not listed yet,
 * and another error if no list has the order, and one did not load. Lists may lag behind: an order that was just paid may seem unpaid.
 */
export async function findPayment({ data }: ErrandRequest, orderId: PaymentId, age = 0): Promise<YeePayOrderResult> {
  const lists = fieldsOf(data).type === PayOrderType.Course ? [loadPayments, loadCourseOrders] : [loadPayments]
  const answers = await Promise.allSettled(lists.map((load) => findStatus(load, orderId)))
  const statuses = answers.flatMap((answer) => (answer.status === 'fulfilled' && answer.value !== undefined ? answer.value : []))
  if (statuses.includes(PayOrderStatus.Paid)) return { orderId, message: 'SUCCESS' }
  if (age >= ORDER_LIFETIME || statuses.some((status) => status > PayOrderStatus.Paid)) throw refusalOf({ message: '订单已关闭' })
  if (!statuses.length && answers.some(({ status }) => status === 'rejected')) throw new Error('the payments did not load')
  throw UNPAID
}
