/*
 * Passes requests about course orders to the course rules. The trial slots and the textbook search
 * are the same for everyone, while orders and forms are tied to the signed-in parent.
 */
import type { CatalogueBook, ExperienceOrderRemark } from '@/api/goods'
import type { CourseOrderQuery } from '@/api/orders'
import { EndpointGroup, paged } from '../endpointGroup'
import { courseOrdersWith, toListedOrder } from '../rules/courses/orderList'
import { findTextbooks } from '../rules/courses/textbooks'
import { saveTrialForm, TRIAL_SLOTS } from '../rules/courses/trialForm'

/** The parent's course orders, and the form that they fill in after buying a trial lesson. */
export const courseOrders = new EndpointGroup('/parent')

courseOrders.post<CourseOrderQuery>('/goods/getCourseGoodsOrder', ({ parent, body }) => {
  // Orders are filtered and cut into pages first, so only those on the requested page are
  // converted for the app.
  const page = paged(courseOrdersWith(parent, body.status), body)
  return { ...page, list: page.list.map((order) => toListedOrder(parent, order)) }
})

// These slots come from the module that also saves the form.
courseOrders.get('/goods/getExperienceTimeSetList', () => TRIAL_SLOTS)

courseOrders.post<Partial<CatalogueBook>>('/queryBookInfo', ({ body }) => findTextbooks(body))

courseOrders.post<ExperienceOrderRemark>('/goods/addExperienceOrderRemark', ({ parent, body }) => saveTrialForm(parent, body))
