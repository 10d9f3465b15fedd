import { getStored, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

/*
 * Guests must sign in to buy a course, and return to it afterwards: the login page gets its address as `redirect`. Its id is also stored,
 * in case the product page is opened without one.
 */

const PENDING_COURSE_GOODS_ID_KEY = 'PENDING_COURSE_GOODS_ID'

/** Returns 0 if the value is not a valid id. */
function goodsIdOf(value: unknown) {
  const id = Number(value)
  return Number.isFinite(id) && id > 0 ? id : 0
}

export const resolveGoodsIdFromOptions = ({ id, goodsId }: { id?: string; goodsId?: string }) => goodsIdOf(id ?? goodsId)

export function setPendingCourseGoodsId(goodsId: unknown) {
  if (goodsIdOf(goodsId)) storeForParent(PENDING_COURSE_GOODS_ID_KEY, String(goodsIdOf(goodsId)))
}

export const getPendingCourseGoodsId = () => goodsIdOf(getStored(PENDING_COURSE_GOODS_ID_KEY))

export const clearPendingCourseGoodsId = () => removeStored(PENDING_COURSE_GOODS_ID_KEY)

export const buildCourseGoodsDetailPath = (goodsId: number) => `/pkg-extra/course-goods/detail?id=${goodsId}`
export const buildCourseGoodsDetailLoginQuery = (goodsId: number) => `?redirect=${encodeURIComponent(buildCourseGoodsDetailPath(goodsId))}`
