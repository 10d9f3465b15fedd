import type { CourseGoods, CourseGoodsSpec } from '@/api/goods'
import { getOssDataUrl } from '@/http/hosts'
import { DEFAULT_COURSE_PICTURE, parseCourseGoodsImages } from '@/shared/courses/goods'

/* The pictures, the prices and the number of buyers that the product page shows. */

export function picturesOf({ images }: Pick<CourseGoods, 'images'>) {
  const { mainImages, detailImages } = parseCourseGoodsImages(images)
  return {
    imageList: mainImages.length ? mainImages.map(getOssDataUrl) : [DEFAULT_COURSE_PICTURE],
    detailImageList: detailImages.map(getOssDataUrl),
  }
}

/** Returns both prices of the variant that is cheapest for members. If several cost the same, the first one counts. */
export function headerPricesOf(specs: Pick<CourseGoodsSpec, 'price' | 'vipPrice'>[]) {
  const prices = specs.map(({ price, vipPrice = price }) => ({ price, vipPrice }))
  return prices.sort((one, other) => one.vipPrice - other.vipPrice)[0] ?? { price: 0, vipPrice: 0 }
}

export function formatSales(sales: unknown) {
  const count = Number(sales)
  if (count >= 10000) return `${Math.floor(count / 10000)}w+人付款`
  if (count >= 1000) return `${Math.floor(count / 1000)}千+人付款`
  return `${count > 0 ? count : 0}人付款`
}
