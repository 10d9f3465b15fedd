/*
 * Finds the ids that three order pages are opened with. Each visit asks the server for the first
 * 50 orders and takes the first one whose remark or tracking number is filled in.
 */
import type { CoinOrder, CourseGoodsOrder } from '../../src/api/orders'
import type { Paged } from '../../src/api/records'
import type { Visitor, Visits } from '../visit'

const ALL = { pageNum: 1, pageSize: 50 }

async function filledTrial({ ask }: Visitor) {
  const { list } = await ask<Paged<CourseGoodsOrder>>('/parent/goods/getCourseGoodsOrder', ALL)
  // Without such an order, reading its id throws, so the visit fails here.
  return list.find(({ experienceOrderRemark }) => experienceOrderRemark)!
}

export const visits: Visits = {
  'pkg-extra/order/course-detail': async (visitor) => ({ id: (await filledTrial(visitor)).id }),
  'pkg-extra/course-goods/order-submit': async (visitor) => ({ orderId: (await filledTrial(visitor)).orderId! }),
  'pkg-extra/order/detail': async ({ ask }) => {
    const { list } = await ask<Paged<CoinOrder>>('/parent/goods/selectGoodsOrders', ALL)
    return { id: list.find(({ trackingNumber }) => trackingNumber)!.id }
  },
}
