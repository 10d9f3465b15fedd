import type { WordGroup } from '../content'
import { addParentFields, nextId, type Parent } from '../state'
import { addDays, addStudy, daysAgo, earnCoins, markDone, today } from './ledger'
import { groupOf } from './progress'

/* Learned words come back over three weeks. */

interface ReviewPlan {
  id: number
  bookId: number
  groupId: number
  /** Local day, "YYYY-MM-DD". */
  day: string
}

interface Reviews {
  reviews: ReviewPlan[]
}

declare module '../state' {
  interface Parent extends Reviews {}
}

addParentFields<Reviews>(() => ({ reviews: [] }))

/** Days after the first dictation on which a group comes back. */
const REVIEW_AFTER = [1, 2, 4, 7, 15, 21]

export const reviewDays = (start: string) => REVIEW_AFTER.map((count) => addDays(start, count))

/** A review that was missed is due today; several of one group are made up for at once. */
export function catchUp(reviews: ReviewPlan[], now: string) {
  const due = new Set<number>()
  return [...reviews]
    .sort((one, other) => one.day.localeCompare(other.day) || one.id - other.id)
    .flatMap((review) => {
      if (review.day > now) return review
      if (due.has(review.groupId)) return []
      due.add(review.groupId)
      return { ...review, day: now }
    })
}

export function planReviews(parent: Parent, { bookId, id }: WordGroup, day: string) {
  parent.reviews.push(...reviewDays(day).map((due) => ({ id: nextId(), bookId, groupId: id, day: due })))
}

const COINS = 6
/** Marks a review as submitted; no page asks for this number. */
export const REVIEW = 21

export function finishReview(parent: Parent, review: ReviewPlan, { seconds, words }: { seconds: number; words: number }, day = today()) {
  parent.reviews = parent.reviews.filter(({ id }) => id !== review.id)
  markDone(parent, { bookId: review.bookId, businessId: review.id, source: REVIEW }, day)
  addStudy(parent, { seconds, reviews: words }, day)
  earnCoins(parent, COINS, '21天抗遗忘', day)
}

/** All reviews were done on their days, but for one that was missed yesterday. */
export function demoReviews(parent: Parent) {
  const yesterday = daysAgo(1)
  const past = parent.reviews.filter(({ day }) => day < today())
  const missed = past.findLast(({ day }) => day === yesterday)
  for (const review of past) {
    const words = groupOf(review.groupId).words.length
    if (review !== missed) finishReview(parent, review, { seconds: words * 12, words }, review.day)
  }
}
