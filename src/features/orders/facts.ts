import type { CoinOrder, CourseGoodsOrder, OrderRemark } from '@/api/orders'
import { PaymentMethod, PayOrderStatus } from '@/api/payments'
import { formatEducationStage } from '@/shared/courses/goods'
import { resolveOrderStudentName, resolveOrderStudentPhone } from '@/shared/courses/orderStudent'
import { clockPieces, EXAM_TYPE_LIST, formatDayLabel, GRADE_LIST, nameIn, parseDatePart, TAG_LIST } from '@/shared/courses/trialLesson'

/* The lines on the page of an order, each with a label and a value. */

export interface Fact {
  label: string
  value?: string
  /** Cuts off a long value with an ellipsis instead of wrapping it. */
  oneLine?: boolean
}

const NONE = '-'
const isGiven = <Value>(value: Value | null | undefined): value is Value => value !== undefined && value !== null

/* Orders of goods, which are paid with coins. */

export function mapStatus({ status, orderStatus }: Partial<CoinOrder>) {
  if (status === 0) return '待审核'
  if (status === 2) return '已拒绝'
  if (orderStatus === 2) return '已完成'
  return orderStatus === 1 ? '已发货' : '已支付'
}

const TAG_COLOURS: Record<string, string> = { 待审核: 'orange', 已拒绝: 'red', 已完成: 'grey' }
export const statusTagColor = (name: string) => TAG_COLOURS[name] ?? 'blue'

export const exchangeFacts = ({ orderSn, createTime, payTime, payType }: Partial<CoinOrder>): Fact[] => [
  { label: '订单编号', value: orderSn },
  { label: '创建时间', value: createTime },
  { label: '支付时间', value: payTime },
  { label: '支付方式', value: payType === 1 ? '学币+余额' : '学币支付' },
]

export const consigneeFacts = ({ name, phone, detailedAddress }: Partial<CoinOrder>): Fact[] => [
  { label: '收货人', value: name },
  { label: '联系方式', value: phone },
  { label: '收货地址', value: detailedAddress },
]

/* Orders of courses. */

const STATUS_LABELS = ['待支付', '已支付', '失败', '过期', '退款中', '已退款', '退款失败']

function paymentLabel({ payment, points, money }: CourseGoodsOrder) {
  if (payment === PaymentMethod.Wechat) return '微信支付'
  if (payment === PaymentMethod.Wallet) return '余额支付'
  return payment === PaymentMethod.Combined ? `组合支付 (余额: ${points ?? 0}; 微信支付: ${money ?? 0})` : NONE
}

export const purchaseFacts = (order: CourseGoodsOrder): Fact[] => [
  { label: '订单编号', value: String(order.orderId || order.experienceOrderRemark?.experienceOrderNum || NONE), oneLine: true },
  { label: '创建时间', value: order.createTime || NONE },
  // The server sends no time of payment, so this is the time of the order.
  { label: '支付时间', value: (order.status === PayOrderStatus.Paid && order.createTime) || NONE },
  { label: '支付方式', value: paymentLabel(order) },
  { label: '状态', value: STATUS_LABELS[order.status] ?? '未知' },
]

export const studentFacts = (order: CourseGoodsOrder): Fact[] =>
  [
    { label: '学段', value: formatEducationStage(order.educationStage) },
    { label: '课时数', value: isGiven(order.num) ? `${order.num}课时` : '' },
    { label: '学生姓名', value: resolveOrderStudentName(order.studentName, order.nickname) },
    { label: '联系方式', value: resolveOrderStudentPhone(order.phone) },
    { label: '学生账号', value: order.username },
  ].filter(({ value }) => value)

/* The form that the parent has filled in for a trial lesson. */

export const schoolFacts = ({ gradeId, edition }: OrderRemark): Fact[] => [
  { label: '学生年级', value: nameIn(GRADE_LIST, gradeId) || NONE },
  { label: '书本版本', value: edition || NONE },
]

/** Returns the exams that the parent has filled in. A score of 0 is a result, but a type or a total of 0 means "not given". */
export const examRows = (form: OrderRemark) =>
  (['One', 'Two', 'Three'] as const)
    .map((row) => ({ type: form[`examType${row}`], total: form[`examTotalScore${row}`], score: form[`examScore${row}`] }))
    .filter(({ type, total, score }) => type || total || isGiven(score))
    .map(({ type, total, score }) => ({
      type: nameIn(EXAM_TYPE_LIST, type) || NONE,
      total: total ? `${total}分` : NONE,
      score: String(score ?? NONE),
    }))

function formatHm(text?: string | null) {
  const time = (text ?? '').trim()
  return time.includes(':') ? clockPieces(time).slice(0, 2).join(':') : time.slice(0, 5)
}

/** Returns "05-03 (周五) 09:05-10:30", only the day if a time is missing, or an empty text if there is no day. */
export function formatClassTime({ classDate, startTime, endTime }: OrderRemark) {
  const day = formatDayLabel(parseDatePart(classDate))
  const [start, end] = [formatHm(startTime), formatHm(endTime)]
  return day && start && end ? `${day} ${start}-${end}` : day
}

export function formatTeacherRequirement({ tags, remark }: OrderRemark) {
  const qualities = (tags ?? '').split(',').map((tag) => nameIn(TAG_LIST, Number(tag)) || tag.trim())
  return [...qualities, remark?.trim()].filter(Boolean).join('，')
}
