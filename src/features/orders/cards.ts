import type { CoinOrder, CourseGoodsOrder } from '@/api/orders'
import { PayOrderStatus, type OrderId, type PaymentId } from '@/api/payments'
import { getOssImageUrl } from '@/http/hosts'
import { matchUnfilledExperienceOrderId } from '@/shared/account/pendingExperienceOrder'
import { formatCourseType, getCourseGoodsCover } from '@/shared/courses/goods'

/* The list of orders: its tabs, and what a card shows of either kind. */

export type Category = 'product' | 'coin'

interface Tab<Key extends string = string> {
  key: Key
  label: string
}

export const primaryTabs: Tab<Category>[] = [
  { key: 'product', label: '商品订单' },
  { key: 'coin', label: '学币订单' },
]

/** An order that doesn't say how many hours were used is in neither state. */
const hoursLeft = ({ status, num, useNum }: CourseGoodsOrder) => (status === PayOrderStatus.Paid ? Number(num) - Number(useNum) : NaN)
const isCourseOrderPendingReceipt = (order: CourseGoodsOrder) => hoursLeft(order) > 0
const isCourseOrderFinished = (order: CourseGoodsOrder) => hoursLeft(order) <= 0

interface ProductTab extends Tab {
  status?: PayOrderStatus
  /** The server doesn't tell these orders from the other paid ones. */
  keeps?: (order: CourseGoodsOrder) => boolean
}

export const productTabs: ProductTab[] = [
  { key: 'all', label: '全部订单' },
  { key: 'pending_review', label: '待审核', status: PayOrderStatus.Unpaid },
  { key: 'pending_receipt', label: '待收货', status: PayOrderStatus.Paid, keeps: isCourseOrderPendingReceipt },
  { key: 'finished', label: '已完成', status: PayOrderStatus.Paid, keeps: isCourseOrderFinished },
]

export const coinTabs: (Tab & { statusList: number[] })[] = [
  { key: 'all', label: '全部订单', statusList: [0, 1, 2] },
  { key: 'pending_review', label: '待审核', statusList: [0] },
  { key: 'finished', label: '已完成', statusList: [1] },
  { key: 'rejected', label: '已拒绝', statusList: [2] },
]

export const filterCourseGoodsByTab = (orders: CourseGoodsOrder[], { keeps }: ProductTab) => (keeps ? orders.filter(keeps) : orders)

export interface OrderListItem {
  id: OrderId
  category: Category
  orderNo: string
  goodsName: string
  thumb: string
  payAmount: number
  /** Stands in the place of what was paid. */
  unpaidText?: string
  /** Of one piece or class hour. */
  price: number
  unit: '￥' | '学币'
  quantity?: number
  status: number
  statusText?: string
  logisticsNo: string
  /** The id under which a trial lesson waits for its form. */
  fillInfoOrderId: PaymentId
  needFillInfo: boolean
  studentName?: string
  username?: string
  phone?: string
  courseTypeText?: string
  subjectName?: string
}

export const DEFAULT_COURSE_THUMB = getOssImageUrl('/images/shop/goods-1.png')

/** As computed: the order pages don't round. */
function amountsOf({ money, points, num }: Pick<CourseGoodsOrder, 'money' | 'points' | 'num'>) {
  const payAmount = Number(money ?? 0) + Number(points ?? 0)
  return { payAmount, price: num ? payAmount / num : 0 }
}

/** A closed order names no amount: it asks for nothing any more. */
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

/** By the review alone; the order's own page also tells of the parcel. */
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
