import { httpGet, httpPost } from '@/http/http'
import type { ExperienceOrderRemark } from './goods'
import { PayOrderType, type OrderId, type PaymentId, type PaymentMethod, type PayOrderStatus } from './payments'
import type { Id, Paged, PageQuery } from './records'

/* Courses that were bought. */

/** The trial lesson's form as it comes back inside its order. */
export interface OrderRemark extends Partial<ExperienceOrderRemark> {
  /** Stands in for a missing order number. */
  experienceOrderNum?: string
}

export interface CourseGoodsOrder {
  id: OrderId
  /** The order number that the parent is shown. */
  orderId?: PaymentId
  oid?: Id
  title: string
  /** See `parseCourseGoodsImages`. */
  images: string
  /** 0 a trial lesson, 1 formal lessons. */
  courseGoodsType?: number
  /** 0 one-to-one, 1 one-to-many. */
  courseType?: number
  /** 0 primary, 1 junior high, 2 senior high. */
  educationStage?: number
  subjectName?: string
  /** Class hours bought, and used. */
  num?: number
  useNum?: number | null
  /** The yuan that WeChat paid, and those from the wallet. */
  money?: number
  points?: number
  payment: PaymentMethod
  status: PayOrderStatus
  createTime: string
  /** The student's. */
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

export const getCourseGoodsOrder = ({ type, pageNum, pageSize, status }: CourseOrderQuery) =>
  httpPost<Paged<CourseGoodsOrder>>('/parent/goods/getCourseGoodsOrder', { type: type ?? PayOrderType.Course, pageNum, pageSize, status })

const SEARCH = { pages: 20, pageSize: 50 }

/** The server has no way to one course order, so the list is searched. */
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
  /** What was charged for all pieces: the list shows the sum of the two, the detail `money` alone. */
  money: number
  points: number
  /** The pieces: the list divides by `num` and shows `number`. */
  num: number
  number: number
  /** The review: 0 awaited, 1 approved, 2 rejected. */
  status: number
  /** The delivery: 1 shipped, 2 completed, else not yet shipped. */
  orderStatus: number
  /** Empty until shipped. */
  trackingNumber: string
  createTime: string
  payTime: string
  /** 1 coins and wallet, else coins alone. */
  payType: number
  /** The consignee's. */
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
