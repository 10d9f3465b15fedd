import type { CommissionRecord, CommissionRecordQuery } from '@/api/commissions'
import { Refusal } from '../../refusal'
import { state, type Parent } from '../../state'
import { yuanOf } from '../wallet/money'
import { byTime, lessonsPaidBy, paidCoursesOf, type Lesson } from './timetable'

/*
 * A partner or shareholder earns a commission on each finished lesson of the courses that were ordered with them as the inviter.
 * Commissions are only listed: they are paid out outside the app and don't change the wallet.
 */

/** Commission in percent, by role: 3 is a partner, 4 to 6 a shareholder with one to three stars. */
const COMMISSION_RATES: Record<number, number> = { 3: 10, 4: 12, 5: 15, 6: 20 }

const endTimeOf = ({ day, end }: Lesson) => `${day} ${end}`

/** Latest first. */
function allCommissionsOf({ id, profile }: Parent) {
  const rate = COMMISSION_RATES[profile.roleId ?? 1]
  if (!rate) return []
  const isReferred = ({ item }: Lesson['order']) => item.inviterId === id
  return state.parents
    .filter((family) => paidCoursesOf(family).some(isReferred))
    .flatMap(lessonsPaidBy)
    .filter(({ order, isFinished }) => isFinished && isReferred(order))
    .sort((one, other) => byTime(other, one))
    .map((lesson) => ({ lesson, cents: Math.round((lesson.order.cents * rate) / lesson.order.item.num / 100) }))
}

type Commission = ReturnType<typeof allCommissionsOf>[number]

const totalOf = (commissions: Commission[]) => yuanOf(commissions.reduce((sum, { cents }) => sum + cents, 0))

const recordOf = ({ lesson, cents }: Commission): CommissionRecord => ({
  id: lesson.id,
  studentName: lesson.order.item.studentName,
  money: yuanOf(cents),
  remark: `${lesson.order.item.subjectName}，消耗课时：1`,
  type: lesson.order.item.goodsType === 0 ? 2 : 1,
  createTime: endTimeOf(lesson),
})

export function commissionsOf(parent: Parent, { parentId, beginTime, endTime, studentName = '' }: CommissionRecordQuery) {
  if (Number(parentId) !== parent.id) throw new Refusal('只能查看自己的课时收入')
  if ([beginTime, endTime, studentName].some((text) => typeof text !== 'string')) throw new Refusal('查询条件不正确')
  const commissions = allCommissionsOf(parent)
  const inRange = commissions.filter(({ lesson }) => beginTime <= endTimeOf(lesson) && endTimeOf(lesson) <= endTime)
  return {
    commissionTotal: totalOf(commissions),
    queryCommissionTotal: totalOf(inRange),
    records: inRange.map(recordOf).filter((record) => record.studentName.includes(studentName)),
  }
}
