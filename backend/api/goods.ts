import type { CourseCategory, CourseGoodsQuery } from '@/api/goods'
import { courseCategories } from '../content/courses'
import { Group, paged } from '../group'
import { findCourses } from '../rules/courses/catalogue'
import { unfilledOrdersOf } from '../rules/courses/orders'
import { orderNumberOf } from '../rules/wallet/payments'
import { visitorOf } from '../sessions'

/** Courses to buy. */
export const goods = new Group('/parent/goods')

goods.guest.get('/getCourseCategory', (): CourseCategory[] => courseCategories)

goods.guest.post<CourseGoodsQuery>('/getCourseGoods', ({ body, context }) =>
  paged(findCourses(body, visitorOf(context.req.header('authorization'))), body),
)

goods.get('/getUnfilledExperienceCourseOrders', ({ parent }) => unfilledOrdersOf(parent).map(orderNumberOf))
