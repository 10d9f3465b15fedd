import type { ExperienceOrderRemark, ExperienceTimeSlot } from '@/api/goods'
import { PayOrderStatus } from '@/api/payments'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { hasCome } from '../clock'
import { orderNumberOf } from '../wallet/payments'
import { courseOrders } from './orders'

/** The hours at which trial lessons are given, on any day. */
export const TRIAL_SLOTS: ExperienceTimeSlot[] = [9, 10, 14, 16, 18, 19, 20].map((hour, index) => ({
  id: index + 1,
  startTime: `${String(hour).padStart(2, '0')}:00`,
  endTime: `${hour + 1}:00`,
}))

const isPlain = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && value.length <= 200)

/** A form that comes again, as after a lost reply, takes the place of the first. */
export function keepTrialForm(parent: Parent, form: ExperienceOrderRemark) {
  const order = courseOrders.ordersOf(parent).find((one) => orderNumberOf(one) === form.experienceOrderId)
  if (order?.item.goodsType !== 0) throw new Refusal('体验课订单不存在')
  if (order.status !== PayOrderStatus.Paid) throw new Refusal('该订单未支付或已退款')
  if (!form.gradeId || !form.edition || !Object.values(form).every(isPlain)) throw new Refusal('请完整填写基本信息')
  const isOffered = TRIAL_SLOTS.some(({ startTime, endTime }) => form.startTime === `${startTime}:00` && form.endTime === `${endTime}:00`)
  if (!isOffered || !/^\d{4}-\d\d-\d\d 00:00:00$/.test(form.classDate)) throw new Refusal('请选择期望上课时间')
  if (hasCome(form.classDate.replace('00:00:00', form.startTime))) throw new Refusal('该上课时间已过，请重新选择')
  order.item.form = form
}
