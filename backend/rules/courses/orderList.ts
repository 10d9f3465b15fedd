/*
 * Selects a parent's course orders and turns each into the row that the app lists, by joining the
 * payment's own fields with the `item` stored at the sale.
 */
import type { CourseGoodsOrder } from '@/api/orders'
import type { PayOrderStatus } from '@/api/payments'
import type { Parent } from '../../state'
import { usedHoursOf } from '../lessons/timetable'
import { yuanOf } from '../wallet/money'
import { centsDue, orderNumberOf, type Payment } from '../wallet/payments'
import { courseOrders, usernameOf, type CourseItem } from './orders'

/** Newest first. Without a `status`, orders of every status. */
export const courseOrdersWith = (parent: Parent, status?: PayOrderStatus | null) =>
  courseOrders.ordersOf(parent).filter((order) => order.status === (status ?? order.status))

/**
 * `useNum` isn't read from the order: `usedHoursOf` works it out on each call. Title, pictures and
 * hours are the stored ones, so a later change in the catalogue doesn't alter old rows. A child
 * with id 12 gets the `username` "lm12".
 */
export function toListedOrder(parent: Parent, order: Payment<CourseItem>): CourseGoodsOrder {
  const { id, title, method, status, createTime, item } = order
  const { images, goodsType, courseType, educationStage, subjectName, num, studentName, phone, form } = item
  return {
    ...{ id, orderId: orderNumberOf(order), title, status, createTime },
    ...{ images, courseGoodsType: goodsType, courseType, educationStage, subjectName, num, useNum: usedHoursOf(parent, order) },
    ...{ payment: method, money: yuanOf(centsDue(order)), points: yuanOf(order.walletCents) },
    ...{ studentName, username: usernameOf(item), phone, experienceOrderRemark: form ?? null },
  }
}
