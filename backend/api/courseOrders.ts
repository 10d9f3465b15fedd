import type { CatalogueBook, ExperienceOrderRemark } from '@/api/goods'
import type { CourseOrderQuery } from '@/api/orders'
import { Group, paged } from '../group'
import { courseOrdersWith, listedOrder } from '../rules/courses/orderList'
import { findTextbooks } from '../rules/courses/textbooks'
import { keepTrialForm, TRIAL_SLOTS } from '../rules/courses/trialForm'

/** Courses that were bought, and the form that follows a trial lesson's purchase. */
export const courseOrders = new Group('/parent')

courseOrders.post<CourseOrderQuery>('/goods/getCourseGoodsOrder', ({ parent, body }) => {
  const page = paged(courseOrdersWith(parent, body.status), body)
  return { ...page, list: page.list.map((order) => listedOrder(parent, order)) }
})

courseOrders.get('/goods/getExperienceTimeSetList', () => TRIAL_SLOTS)

courseOrders.post<Partial<CatalogueBook>>('/queryBookInfo', ({ body }) => findTextbooks(body))

courseOrders.post<ExperienceOrderRemark>('/goods/addExperienceOrderRemark', ({ parent, body }) => keepTrialForm(parent, body))
