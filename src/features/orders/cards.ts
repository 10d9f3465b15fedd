import type { CoinOrder, CourseGoodsOrder } from '@/api/orders'
import { PayOrderStatus, type OrderId, type PaymentId } from '@/api/payments'
import { getOssImageUrl } from '@/http/hosts'
import { matchUnfilledExperienceOrderId } from '@/shared/account/pendingExperienceOrder'
import { formatCourseType, getCourseGoodsCover } from '@/shared/courses/goods'

/* The list of orders: its tabs, and the content of its cards. An order is for a course or, paid with coins, for goods. */

export type Category = 'product' | 'coin'

interface Tab<Key extends string = string> {
  key: Key
  label: string
}

export const primaryTabs: Tab<Category>[] = [
  { key: 'product', label: '商品订单' },
  { key: 'coin', label: '学币订单' },
]

/** Returns NaN if the order isn't paid or has no number of used hours. Then it is neither "待收货" nor "已完成". */
const hoursLeft = ({ status, num, useNum }: CourseGoodsOrder) => (status === PayOrderStatus.Paid ? Number(num) - Number(useNum) : NaN)
const isCourseOrderPendingReceipt = (order: CourseGoodsOrder) => hoursLeft(order) > 0
const isCourseOrderFinished = (order: CourseGoodsOrder) => hoursLeft(order) <= 0

interface ProductTab extends Tab {
  status?: PayOrderStatus
  /** Filters the server's answer: the server can only select paid orders, not those with hours left. */
  filter?: (order: CourseGoodsOrder) => boolean
}

export const productTabs: ProductTab[] = [
  { key: 'all', label: '全部订单' },
  { key: 'pending_review', label: '待审核', status: PayOrderStatus.Unpaid },
  { key: 'pending_receipt', label: '待收货', status: PayOrderStatus.Paid, filter: isCourseOrderPendingReceipt },
  { key: 'finished', label: '已完成', status: PayOrderStatus.Paid, filter: isCourseOrderFinished },
]

export const coinTabs: (Tab & { statusList: number[] })[] = [
  { key: 'all', label: '全部订单', statusList: [0, 1, 2] },
  { key: 'pending_review', label: '待审核', statusList: [0] },
  { key: 'finished', label: '已完成', statusList: [1] },
  { key: 'rejected', label: '已拒绝', statusList: [2] },
]

export const filterCourseGoodsByTab = (orders: CourseGoodsOrder[], { filter }: ProductTab) => (filter ? orders.filter(filter) : orders)

export interface OrderListItem {
  id: OrderId
  category: Category
  orderNo: string
  goodsName: string
  thumb: string
  payAmount: number
  /** Shown in place of the paid amount. */
  unpaidText?: string
  /** The price of one piece or one class hour. */
  price: number
  unit: '￥' | '学币'
  quantity?: number
  status: number
  statusText?: string
  logisticsNo: string
  /** If the parent still has to fill in the form for a trial lesson, the id to send with it. Otherwise empty. */
  fillInfoOrderId: PaymentId
  needFillInfo: boolean
  studentName?: string
  username?: string
  phone?: string
  courseTypeText?: string
  subjectName?: string
}

export const DEFAULT_COURSE_THUMB = getOssImageUrl('/images/shop/goods-1.png')

/** Returns the total, and the price of one piece or class hour. Doesn't round: ￥100 for 3 hours is shown as ￥33.333333333333336 each. */
function amountsOf({ money, points, num }: Pick<CourseGoodsOrder, 'money' | 'points' | 'num'>) {
  const payAmount = Number(money ?? 0) + Number(points ?? 0)
  return { payAmount, price: num ? payAmount / num : 0 }
}

/** Returns the text for an order that was not paid. Contains the amount only if it can still be paid. */
function unpaidTextOf(status: PayOrderStatus, payAmount: number) {
  if (status === PayOrderStatus.Unpaid) return `未支付 ￥${payAmount}`
  if (status === PayOrderStatus.Failed) return '失败，无需支付'
  return status === PayOrderStatus.Expired ? '过期，无需支付' : undefined
}

export function mapCourseGoodsOrder(order: CourseGoodsOrder, unfilledIds?: Set<string>): OrderListItem {
  const amounts = amountsOf(order)
  const fillInfoOrderId = matchUnfilledExperienceOrderId(order, unfilledIds) ?? ''
  return {
    id: order.id,
    category: 'product',
    orderNo: String(order.orderId || order.experienceOrderRemark?.experienceOrderNum || ''),
    goodsName: order.title || '',
    thumb: getCourseGoodsCover(order.images, DEFAULT_COURSE_THUMB),
    ...amounts,
    unpaidText: unpaidTextOf(order.status, amounts.payAmount),
    unit: '￥',
    quantity: order.num,
    status: order.status,
    logisticsNo: '',
    fillInfoOrderId,
    needFillInfo: !!fillInfoOrderId,
    studentName: order.studentName || order.nickname,
    username: order.username,
    phone: order.phone,
    courseTypeText: formatCourseType(order.courseType),
    subjectName: order.subjectName?.trim() ?? '',
  }
}

/** Returns only the result of the review. The order's own page also shows the state of the delivery. */
const mapAuditStatusToTab = (status: number) => ['待审核', '已完成'][status] ?? '已拒绝'

export const mapCoinOrder = (order: CoinOrder): OrderListItem => ({
  id: order.id,
  category: 'coin',
  orderNo: order.orderSn,
  goodsName: String(order.goodsName ?? ''),
  thumb: order.cover || DEFAULT_COURSE_THUMB,
  ...amountsOf(order),
  unit: '学币',
  quantity: order.number,
  status: order.status,
  statusText: mapAuditStatusToTab(order.status),
  logisticsNo: order.trackingNumber || '',
  fillInfoOrderId: '',
  needFillInfo: false,
})
