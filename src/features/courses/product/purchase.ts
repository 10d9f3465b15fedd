/*
 * Holds the rules of a purchase as functions without state: they label the payment options, check
 * the choice, build the order request and, once it is paid, the address of the next page. `Choice`
 * carries the same student, variant and count from the request to that address.
 */
import type { CourseGoodsSpec } from '@/api/goods'
import { PaymentMethod, PayOrderType, type CourseOrderRequest, type PaymentId } from '@/api/payments'
import { getYeePayOrderSource } from '@/api/yeePay'
import type { MergedStudent } from '@/shared/account/students'
import { formatCourseType } from '@/shared/courses/goods'
import { isValidStudentDisplayPhone } from '@/shared/courses/orderStudent'
import { isValidPhone } from '@/shared/forms/phone'
import { calcComboPayAmount, canUseWalletPay } from './paymentMethods'

/** What the parent buys, and for which student. */
export interface Choice {
  student: MergedStudent
  spec: CourseGoodsSpec
  count: number
}

/**
 * The plus sign binds more tightly than `||`, so the default label appears only if both parts are
 * empty.
 */
export const formatSpecLabel = ({ subjectName, courseType }: Pick<CourseGoodsSpec, 'subjectName' | 'courseType'>) =>
  subjectName + formatCourseType(courseType) || '默认规格'

export interface PaymentOption {
  value: PaymentMethod
  label: string
  disabled: boolean
}

/**
 * The wallet is listed even when it can't pay, so that its balance stays visible. The combined
 * option is added only if there is a split: a balance of 30 for a total of 100 gives 30 and 70.
 */
export function paymentOptionsFor(balance: number, unitPrice: number, total: number) {
  const options: PaymentOption[] = [
    { value: PaymentMethod.Wallet, label: `钱包余额支付（余额：${balance}）`, disabled: !canUseWalletPay(balance, total) },
    { value: PaymentMethod.Wechat, label: '微信支付', disabled: false },
  ]
  const combo = calcComboPayAmount(balance, unitPrice, total)
  if (combo)
    options.push({
      value: PaymentMethod.Combined,
      label: `组合支付（钱包余额扣${combo.balancePay}，微信扣${combo.wechatPay}）`,
      disabled: false,
    })
  return options
}

/** Returns a message about the first thing that is missing or wrong, or undefined if the order can be sent. */
export function objectionTo({ student, spec }: Partial<Choice>, typedInviterPhone: string) {
  if (!student?.id) return '请选择上课学生'
  if (!isValidStudentDisplayPhone(student.phone)) return '请选择联系方式正确的上课学生'
  if (!spec) return '请选择课程规格'
  // The referrer is optional, so an empty number passes.
  if (typedInviterPhone && !isValidPhone(typedInviterPhone)) return '请输入正确的推荐人手机号'
}

type PaymentFields = Pick<CourseOrderRequest, 'payment' | 'payPassword' | 'points' | 'inviterPhone'>

/**
 * Optional fields are spread in, so a field that doesn't apply is absent rather than undefined.
 * WeChat gets neither password nor points, the wallet only the password, and a combined payment
 * both. A temporary student is sent by name, any other by id.
 */
export const orderRequestFor = (
  { student, spec, count }: Choice,
  { payment, payPassword, points, inviterPhone }: PaymentFields,
): CourseOrderRequest => ({
  type: PayOrderType.Course,
  payment,
  num: count,
  source: getYeePayOrderSource(),
  courseGoodsItemId: spec.id,
  phone: student.phone.trim(),
  ...(payment !== PaymentMethod.Wechat && { payPassword }),
  ...(payment === PaymentMethod.Combined && { points }),
  ...(inviterPhone && { inviterPhone }),
  ...(student.sourceType === 'temporary' ? { studentName: student.nickname } : { studentId: student.id }),
})

/** Returns the address of the form that must be filled in for a trial lesson, or of the confirmation for formal lessons. */
export function pageAfterPayment(orderId: PaymentId, { student, spec, count }: Choice, isTrial: boolean) {
  // Encoding each value keeps a name such as "A&B" from splitting the query, and a missing value
  // becomes an empty parameter.
  const query = Object.entries({
    orderId,
    ...(isTrial && { required: 1 }),
    num: count,
    subjectId: spec.subjectId,
    subjectName: spec.subjectName,
    studentName: student.nickname,
    studentAccount: student.username,
    phone: student.phone,
  }).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
  const path = isTrial ? '/pkg-extra/course-goods/order-submit' : '/pkg-extra/course-goods/pay-success'
  return `${path}?${query.join('&')}`
}
