import { addDays } from './ledger'
import type { ReviewPlan } from '../state'

/** Days after the first dictation on which a group comes back. */
const REVIEW_AFTER = [1, 2, 4, 7, 15, 21]

export const reviewDays = (start: string) => REVIEW_AFTER.map((count) => addDays(start, count))

/** A review that was missed is due today; several of one group are made up for at once. */
export function catchUp(reviews: ReviewPlan[], today: string) {
  const due = new Set<number>()
  return [...reviews]
    .sort((one, other) => one.day.localeCompare(other.day) || one.id - other.id)
    .flatMap((review) => {
      if (review.day > today) return review
      if (due.has(review.groupId)) return []
      due.add(review.groupId)
      return { ...review, day: today }
    })
}
