import type { CourseCategory, CourseGoodsQuery } from '@/api/goods'
import { courseCategories } from '../content/courses'
import { Group, paged } from '../group'
import { findCourses } from '../rules/courses/catalogue'
import { unfilledOrdersOf } from '../rules/courses/orders'

/** Courses to buy. */
export const goods = new Group('/parent/goods')

goods.guest.get('/getCourseCategory', (): CourseCategory[] => courseCategories)

goods.guest.post<CourseGoodsQuery>('/getCourseGoods', ({ body }) => paged(findCourses(body), body))

goods.get('/getUnfilledExperienceCourseOrders', ({ parent }) => unfilledOrdersOf(parent).map(({ id }) => id))
