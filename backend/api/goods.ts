/*
 * Serves the course categories and the courses on sale to guests, and tells a signed-in parent
 * which trial orders still lack their form. Searching and the choice of orders are left to the
 * course rules.
 */
import type { CourseCategory, CourseGoodsQuery } from '@/api/goods'
import { courseCategories } from '../content/courses'
import { EndpointGroup, paged } from '../endpointGroup'
import { findCourses } from '../rules/courses/catalogue'
import { unfilledOrdersOf } from '../rules/courses/orders'
import { orderNumberOf } from '../rules/wallet/payments'
import { visitorOf } from '../sessions'

/** The courses on sale. */
export const goods = new EndpointGroup('/parent/goods')

goods.guest.get('/getCourseCategory', (): CourseCategory[] => courseCategories)

// Guests may call this, so no `parent` is passed in. The visitor is looked up from the
// authorization header instead, and `findCourses` gets the result along with the search.
goods.guest.post<CourseGoodsQuery>('/getCourseGoods', ({ body, context }) =>
  paged(findCourses(body, visitorOf(context.req.header('authorization'))), body),
)

goods.get('/getUnfilledExperienceCourseOrders', ({ parent }) => unfilledOrdersOf(parent).map(orderNumberOf))
