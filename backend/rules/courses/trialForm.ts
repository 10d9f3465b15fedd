import type { ExperienceOrderRemark, ExperienceTimeSlot } from '@/api/goods'
import { PayOrderStatus } from '@/api/payments'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { hasPassed } from '../clock'
import { orderNumberOf } from '../wallet/payments'
import { courseOrders } from './orders'

/** The hours that a parent can choose for a trial lesson, on any day. */
export const TRIAL_SLOTS: ExperienceTimeSlot[] = [9, 10, 14, 16, 18, 19, 20].map((hour, index) => ({
  id: index + 1,
  startTime: `${String(hour).padStart(2, '0')}:00`,
  endTime: `${hour + 1}:00`,
}))

const isShortValue = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && value.length <= 200)

/** Stores the form with its order. If the app sends it again, as after a lost reply, it replaces the first. */
export function saveTrialForm(parent: Parent, form: ExperienceOrderRemark) {
  const order = courseOrders.ordersOf(parent).find((one) => orderNumberOf(one) === form.experienceOrderId)
  if (order?.item.goodsType !== 0) throw new Refusal('体验课订单不存在')
  if (order.status !== PayOrderStatus.Paid) throw new Refusal('该订单未支付或已退款')
  if (!form.gradeId || !form.edition || !Object.values(form).every(isShortValue)) throw new Refusal('请完整填写基本信息')
  const isOffered = TRIAL_SLOTS.some(({ startTime, endTime }) => form.startTime === `${startTime}:00` && form.endTime === `${endTime}:00`)
  if (!isOffered || !/^\d{4}-\d\d-\d\d 00:00:00$/.test(form.classDate)) throw new Refusal('请选择期望上课时间')
  if (hasPassed(form.classDate.replace('00:00:00', form.startTime))) throw new Refusal('该上课时间已过，请重新选择')
  order.item.form = form
}
