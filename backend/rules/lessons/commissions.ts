import type { CommissionRecord, CommissionRecordQuery } from '@/api/commissions'
import { Refusal } from '../../refusal'
import { state, type Parent } from '../../state'
import { yuanOf } from '../wallet/money'
import { byTime, lessonsPaidBy, paidCoursesOf, type Lesson } from './timetable'

/* A partner earns a share of each finished lesson of a course that was bought on their word. It is settled outside the wallet. */

/** Per cent by role: partners, and shareholders of one to three stars. */
const SHARES: Record<number, number> = { 3: 10, 4: 12, 5: 15, 6: 20 }

const creditTimeOf = ({ day, end }: Lesson) => `${day} ${end}`

/** Latest first. */
function creditsOf({ id, profile }: Parent) {
  const share = SHARES[profile.roleId ?? 1]
  if (!share) return []
  const isReferred = ({ item }: Lesson['order']) => item.inviterId === id
  return state.parents
    .filter((family) => paidCoursesOf(family).some(isReferred))
    .flatMap(lessonsPaidBy)
    .filter(({ order, isFinished }) => isFinished && isReferred(order))
    .sort((one, other) => byTime(other, one))
    .map((lesson) => ({ lesson, cents: Math.round((lesson.order.cents * share) / lesson.order.item.num / 100) }))
}

type Credit = ReturnType<typeof creditsOf>[number]

const totalOf = (credits: Credit[]) => yuanOf(credits.reduce((sum, { cents }) => sum + cents, 0))

const recordOf = ({ lesson, cents }: Credit): CommissionRecord => ({
  id: lesson.id,
  studentName: lesson.order.item.studentName,
  money: yuanOf(cents),
  remark: `${lesson.order.item.subjectName}，消耗课时：1`,
  type: lesson.order.item.goodsType === 0 ? 2 : 1,
  createTime: creditTimeOf(lesson),
})

export function commissionsOf(parent: Parent, { parentId, beginTime, endTime, studentName = '' }: CommissionRecordQuery) {
  if (Number(parentId) !== parent.id) throw new Refusal('只能查看自己的课时收入')
  if ([beginTime, endTime, studentName].some((text) => typeof text !== 'string')) throw new Refusal('查询条件不正确')
  const credits = creditsOf(parent)
  const inRange = credits.filter(({ lesson }) => beginTime <= creditTimeOf(lesson) && creditTimeOf(lesson) <= endTime)
  return {
    commissionTotal: totalOf(credits),
    queryCommissionTotal: totalOf(inRange),
    records: inRange.map(recordOf).filter((record) => record.studentName.includes(studentName)),
  }
}
