import { getCourseGoodsSpecList, toCourseGoodsNumber, type CourseGoodsSpec, type ListedCourseGoods } from '@/api/goods'
import { getOssDataUrl, getOssImageUrl } from '@/http/hosts'

/* The pictures, prices and labels of a course. */

/** Shown for a course without pictures. */
export const DEFAULT_COURSE_PICTURE = getOssImageUrl('/images/shop/banner.png')

const COURSE_GOODS_IMAGES_SPLITTER = '_____'

const pathsIn = (list = '') =>
  list
    .split(',')
    .map((path) => path.trim())
    .filter(Boolean)

/** Splits "a,b_____c": the pictures a and b are shown at the top of the course's page, c below its description. */
export function parseCourseGoodsImages(images?: string | null) {
  const [main, detail] = (images ?? '').split(COURSE_GOODS_IMAGES_SPLITTER)
  return { mainImages: pathsIn(main), detailImages: pathsIn(detail) }
}

export const getCourseGoodsCover = (images?: string | null, fallback = '') =>
  getOssDataUrl(parseCourseGoodsImages(images).mainImages[0]) || fallback

/** Whether a course is a trial lesson. */
export const isExperienceCourse = ({ type }: Pick<ListedCourseGoods, 'type'>) => type === 0

export function getCourseGoodsMinVipPrice(item?: Partial<ListedCourseGoods> | null) {
  const prices = getCourseGoodsSpecList(item).flatMap(({ vipPrice = -1 }) => (vipPrice >= 0 ? [vipPrice] : []))
  return prices.length ? Math.min(...prices) : 0
}

export const isCourseGoodsMember = (roleId: unknown) => Number(roleId) > 1

/** Returns the price of a class hour in yuan. Members pay the `vipPrice`. */
export const resolveCourseGoodsPayPrice = (spec: Pick<CourseGoodsSpec, 'price' | 'vipPrice'> | null | undefined, roleId: unknown) =>
  toCourseGoodsNumber(isCourseGoodsMember(roleId) ? (spec?.vipPrice ?? spec?.price) : spec?.price)

export function resolveCourseGoodsPriceBadge(isExperience: boolean, roleId: unknown) {
  if (isExperience) return '体验价'
  return isCourseGoodsMember(roleId) ? '会员价' : '原价'
}

export const resolveSpecMinPurchaseNum = (spec?: Pick<CourseGoodsSpec, 'smallNum'> | null) =>
  Math.max(Math.floor(toCourseGoodsNumber(spec?.smallNum)), 1)

const labelOf = (labels: string[]) => (code: unknown) => (typeof code === 'number' && labels[code]) || ''

export const formatEducationStage = labelOf(['小学', '初中', '高中'])
export const formatCourseType = labelOf(['一对一', '一对多'])
