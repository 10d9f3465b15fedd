import { getStored, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

/* A guest who has to sign in first comes back to the same course: by the login page's redirect, else by the stored id. */

const PENDING_COURSE_GOODS_ID_KEY = 'PENDING_COURSE_GOODS_ID'

/** 0 for whatever is no id. */
function goodsIdOf(value: unknown) {
  const id = Number(value)
  return Number.isFinite(id) && id > 0 ? id : 0
}

export const resolveGoodsIdFromOptions = ({ id, goodsId }: { id?: string; goodsId?: string }) => goodsIdOf(id ?? goodsId)

export function setPendingCourseGoodsId(goodsId: unknown) {
  if (goodsIdOf(goodsId)) storeForParent(PENDING_COURSE_GOODS_ID_KEY, String(goodsIdOf(goodsId)))
}

export const getPendingCourseGoodsId = () => goodsIdOf(getStored(PENDING_COURSE_GOODS_ID_KEY))

/** It only serves a link without an id. */
export const clearPendingCourseGoodsId = () => removeStored(PENDING_COURSE_GOODS_ID_KEY)

export const buildCourseGoodsDetailPath = (goodsId: number) => `/pkg-extra/course-goods/detail?id=${goodsId}`
export const buildCourseGoodsDetailLoginQuery = (goodsId: number) => `?redirect=${encodeURIComponent(buildCourseGoodsDetailPath(goodsId))}`
