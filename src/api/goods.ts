import { httpGet, httpPost } from '@/http/http'
import type { PaymentId } from './payments'
import type { Id, Paged, PageQuery } from './records'

/* Courses with a teacher. */

/** One way to buy a course. Prices are yuan for a class hour. */
export interface CourseGoodsSpec {
  /** The id that an order must contain. */
  id: number
  courseGoodsId: number
  subjectId: Id
  subjectName: string
  price: number
  /** If it is missing, members pay `price`. */
  vipPrice?: number
  inventory: number
  /** 0 one-to-one, 1 one-to-many. */
  courseType: number
  /** The smallest number of class hours that can be bought. */
  smallNum: number
  status: number
  productType: number
}

/** A variant as the server sends it. If it has `infoId` and `infoStatus`, `id` and `status` are those of the product. */
export type ListedSpec = Partial<Record<keyof CourseGoodsSpec | 'infoId' | 'infoStatus', unknown>>

export interface ListedCourseGoods {
  id: number
  title: string
  /** Main and detail pictures, to be read by `parseCourseGoodsImages`. */
  images: string
  /** 0 a trial lesson, anything else formal lessons. */
  type: number
  /** Number of buyers. */
  sales: number
  details: string
  courseGoodsInfoList?: ListedSpec[] | null
  /** Another name that the server uses for `courseGoodsInfoList`. */
  courseGoodsInfoVOList?: ListedSpec[] | null
}

export interface CourseGoods extends ListedCourseGoods {
  courseGoodsInfoList: CourseGoodsSpec[]
}

export interface CourseCategory {
  id: number
  name: string
  /** 1: shown. */
  status: number
  sort: number
}

export function toCourseGoodsNumber(value: unknown, fallback = 0) {
  const number = Number(value)
  return Number.isFinite(number) ? number : fallback
}

export function normalizeCourseGoodsInfo(listed?: ListedSpec | null): CourseGoodsSpec {
  const raw = listed ?? {}
  const smallNum = toCourseGoodsNumber(raw.smallNum, 1)
  // A member price that is missing must not make the course free.
  const vipPrice = toCourseGoodsNumber(raw.vipPrice ?? undefined, NaN)
  return {
    id: toCourseGoodsNumber(raw.infoId ?? raw.id),
    courseGoodsId: toCourseGoodsNumber(raw.courseGoodsId),
    subjectId: (raw.subjectId ?? 0) as Id,
    subjectName: String(raw.subjectName || ''),
    price: toCourseGoodsNumber(raw.price),
    ...(Number.isNaN(vipPrice) ? {} : { vipPrice }),
    inventory: toCourseGoodsNumber(raw.inventory),
    courseType: toCourseGoodsNumber(raw.courseType),
    smallNum: smallNum > 0 ? smallNum : 1,
    status: toCourseGoodsNumber(raw.infoStatus ?? raw.status),
    productType: toCourseGoodsNumber(raw.productType),
  }
}

const listOf = <Item>(answer?: Item[] | null) => (Array.isArray(answer) ? answer : [])

export function getCourseGoodsSpecList(item?: Partial<ListedCourseGoods> | null) {
  const specs = listOf(item?.courseGoodsInfoList)
  return (specs.length ? specs : listOf(item?.courseGoodsInfoVOList)).map(normalizeCourseGoodsInfo)
}

export const normalizeCourseGoodsItem = (item: ListedCourseGoods): CourseGoods => ({
  ...item,
  courseGoodsInfoList: getCourseGoodsSpecList(item),
})

export interface CourseGoodsQuery extends PageQuery {
  /** 0: on sale. */
  status?: number
  goodsId?: number | null
  courseCategoryId?: number | null
}

export async function getCourseGoods({ pageNum, pageSize, status, goodsId, courseCategoryId }: CourseGoodsQuery) {
  const page = await httpPost<Paged<ListedCourseGoods> | null>('/parent/goods/getCourseGoods', {
    pageNum,
    pageSize,
    status: status ?? 0,
    ...(Number(goodsId) > 0 && { goodsId }),
    ...(Number(courseCategoryId) > 0 && { courseCategoryId }),
  })
  return { ...page, list: listOf(page?.list).map(normalizeCourseGoodsItem) } as Paged<CourseGoods>
}

export const getCourseCategory = async () => listOf(await httpGet<CourseCategory[] | null>('/parent/goods/getCourseCategory'))

/* The form that follows the purchase of a trial lesson. */

export interface ExperienceTimeSlot {
  id: number
  /** "18:30" */
  startTime: string
  endTime: string
}

export interface CatalogueBook {
  bookId: number
  editionId: number
  subjectId: number
  subjectName: string
  editionName: string
  gradeName: string
}

type ExamField = `exam${'Type' | 'TotalScore' | 'Score'}${'One' | 'Two' | 'Three'}`

export interface ExperienceOrderRemark extends Partial<Record<ExamField, number>> {
  experienceOrderId: PaymentId
  gradeId: number
  subjectId?: number
  editionId?: number
  edition: string
  bookImage?: string
  remark: string
  /** Ids joined by ",". */
  tags?: string
  /** "2026-03-08 00:00:00" */
  classDate: string
  /** "18:30:00" */
  startTime: string
  endTime: string
  wishScore?: number
}

export async function getExperienceTimeList() {
  const answer = await httpGet<ExperienceTimeSlot[] | { list?: ExperienceTimeSlot[] } | null>('/parent/goods/getExperienceTimeSetList')
  return Array.isArray(answer) ? answer : listOf(answer?.list)
}

export const queryBookInfo = (data: Pick<CatalogueBook, 'editionName' | 'subjectName' | 'gradeName'>) =>
  httpPost<CatalogueBook[] | null>('/parent/queryBookInfo', data)

export const addExperienceOrderRemark = (data: ExperienceOrderRemark) => httpPost<unknown>('/parent/goods/addExperienceOrderRemark', data)
