import { httpGet, httpPost, type HttpOptions } from '@/http/http'
import type { ExperienceOrderRemark } from './goods'
import { PayOrderType, type OrderId, type PaymentId, type PaymentMethod, type PayOrderStatus } from './payments'
import type { Id, Paged, PageQuery } from './records'

/* Courses that were bought. */

/** The trial lesson's form, as the server returns it in the order. */
export interface OrderRemark extends Partial<ExperienceOrderRemark> {
  /** Shown if the order has no number. */
  experienceOrderNum?: string
}

export interface CourseGoodsOrder {
  id: OrderId
  /** The order number shown to the parent. */
  orderId?: PaymentId
  oid?: Id
  title: string
  /** To be read by `parseCourseGoodsImages`. */
  images: string
  /** 0 a trial lesson, 1 formal lessons. */
  courseGoodsType?: number
  /** 0 one-to-one, 1 one-to-many. */
  courseType?: number
  /** 0 primary, 1 junior high, 2 senior high. */
  educationStage?: number
  subjectName?: string
  /** Class hours that were bought, and those already used. */
  num?: number
  useNum?: number | null
  /** Yuan paid by WeChat, and yuan paid from the wallet. */
  money?: number
  points?: number
  payment: PaymentMethod
  status: PayOrderStatus
  createTime: string
  /** Names and phone number of the student. */
  studentName?: string
  nickname?: string
  username?: string
  phone?: string
  experienceOrderRemark?: OrderRemark | null
}

export interface CourseOrderQuery extends PageQuery {
  type?: PayOrderType
  status?: PayOrderStatus
}

export function getCourseGoodsOrder(
  { type = PayOrderType.Course, pageNum, pageSize, status }: CourseOrderQuery,
  options?: Partial<HttpOptions>,
) {
  const body = { type, pageNum, pageSize, status }
  return httpPost<Paged<CourseGoodsOrder>>('/parent/goods/getCourseGoodsOrder', body, undefined, undefined, options)
}

const SEARCH = { pages: 20, pageSize: 50 }

/** Searches the list of course orders, as the server has no endpoint for a single one. */
export async function findCourseGoodsOrder(isSought: (order: CourseGoodsOrder) => boolean) {
  for (let pageNum = 1; pageNum <= SEARCH.pages; pageNum++) {
    const page = (await getCourseGoodsOrder({ pageNum, pageSize: SEARCH.pageSize })) as Partial<Paged<CourseGoodsOrder>> | null
    const order = page?.list?.find(isSought)
    if (order) return order
    if (pageNum >= (page?.totalPage ?? 1)) break
  }
  return null
}

export const getCourseGoodsOrderById = async (id?: OrderId) =>
  id ? findCourseGoodsOrder((order) => Number(order.id) === Number(id)) : null

/* Goods that were exchanged for coins. */

export interface CoinOrder {
  id: number
  orderSn: string
  goodsName: string
  /** A full address. */
  cover: string
  /** The price of all pieces. The list shows the sum of `money` and `points`, the order's own page only `money`. */
  money: number
  points: number
  /** Number of pieces. The list shows `number`, but divides the price by `num`. */
  num: number
  number: number
  /** The review of the order: 0 pending, 1 approved, 2 rejected. */
  status: number
  /** 1 shipped, 2 completed, anything else not yet shipped. */
  orderStatus: number
  /** Empty until shipped. */
  trackingNumber: string
  createTime: string
  payTime: string
  /** 1 if the wallet has paid a part, anything else for coins only. */
  payType: number
  /** Name and address of the consignee. */
  name: string
  phone: string
  detailedAddress: string
  /** Shown as the reason of a rejection. */
  reviewComments: string
}

export interface CoinOrderQuery extends PageQuery {
  statusList?: number[]
}

export const selectGoodsOrders = ({ statusList, pageSize, pageNum }: PageQuery & { statusList?: number | number[] }) =>
  httpPost<Paged<CoinOrder>>('/parent/goods/selectGoodsOrders', {
    statusList: statusList === undefined ? undefined : [statusList].flat(),
    pageSize,
    pageNum,
  })

export const selectGoodsOrderById = (id: Id) => httpGet<CoinOrder | null>('/parent/goods/selectGoodsOrderById', { id })
