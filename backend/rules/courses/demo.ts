/*
 * Fills a demo parent's course orders from the oldest day to today, all through
 * `addPastCourseOrder`. That applies the checks of a real offer, so each `variantId` must be on
 * sale and each `num` within its limits, or a `Refusal` stops the function halfway.
 */
import { PayOrderStatus } from '@/api/payments'
import type { Parent } from '../../state'
import { daysAgo, today } from '../ledger'
import { orderNumberOf } from '../wallet/payments'
import { addPastCourseOrder } from './orders'

/** Adds a paid trial lesson with its form, and an order with every status but "paid": `demoLessons` adds the paid courses. */
export function demoCourses(parent: Parent) {
  // With fewer than three children, nothing is added.
  const [elder, younger, friend] = parent.students
  if (!elder || !younger || !friend) return

  const trial = addPastCourseOrder(parent, daysAgo(84), { variantId: 12, student: elder })
  // Set directly, because `saveTrialForm` would refuse a class date that has passed: ordered 84
  // days ago, wished for 82 days ago. The form holds the order's number, so the order must exist
  // first.
  trial.item.form = {
    ...{ experienceOrderId: orderNumberOf(trial), gradeId: 130, subjectId: trial.item.subjectId, edition: '彩虹版' },
    ...{ examTypeOne: 4, examTotalScoreOne: 100, examScoreOne: 86, examTypeTwo: 3, examTotalScoreTwo: 100, examScoreTwo: 82 },
    ...{ wishScore: 10, tags: '1,6', remark: '计算还可以，应用题常常读不懂题意，希望老师多鼓励。' },
    ...{ classDate: `${daysAgo(82)} 00:00:00`, startTime: '19:00:00', endTime: '20:00:00' },
  }

  addPastCourseOrder(parent, daysAgo(52), { variantId: 51, student: younger, status: PayOrderStatus.RefundFailed })
  addPastCourseOrder(parent, daysAgo(33), { variantId: 32, num: 8, student: younger, status: PayOrderStatus.Refunded })
  addPastCourseOrder(parent, daysAgo(21), { variantId: 13, student: friend, status: PayOrderStatus.Expired })
  addPastCourseOrder(parent, daysAgo(9), { variantId: 21, num: 4, student: younger, status: PayOrderStatus.Failed })
  addPastCourseOrder(parent, daysAgo(1), { variantId: 41, num: 2, student: younger, status: PayOrderStatus.Refunding })
  addPastCourseOrder(parent, today(), { variantId: 22, num: 8, student: elder, status: PayOrderStatus.Unpaid })
}
