import type { WordGroup } from '../content'
import { addParentFields, nextId, type Parent } from '../state'
import { addDays, addStudy, daysAgo, earnCoins, markDone, today } from './ledger'
import { groupOf } from './progress'

/* Reviews of learned words, planned over three weeks. */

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

/** How many days after the first dictation of a level its words are reviewed. */
const REVIEW_OFFSETS = [1, 2, 4, 7, 15, 21]

export const reviewDays = (start: string) => REVIEW_OFFSETS.map((count) => addDays(start, count))

/** Moves missed reviews to the current day, and keeps only one of them for each level. */
export function rescheduleMissed(reviews: ReviewPlan[], currentDay: string) {
  const due = new Set<number>()
  return [...reviews]
    .sort((one, other) => one.day.localeCompare(other.day) || one.id - other.id)
    .flatMap((review) => {
      if (review.day > currentDay) return review
      if (due.has(review.groupId)) return []
      due.add(review.groupId)
      return { ...review, day: currentDay }
    })
}

export function planReviews(parent: Parent, { bookId, id }: WordGroup, day: string) {
  parent.reviews.push(...reviewDays(day).map((due) => ({ id: nextId(), bookId, groupId: id, day: due })))
}

const COINS_PER_REVIEW = 6
/** The `source` of finished reviews in `markDone`. The app doesn't know this number. */
export const REVIEW_SOURCE = 21

export function finishReview(parent: Parent, review: ReviewPlan, { seconds, words }: { seconds: number; words: number }, day = today()) {
  parent.reviews = parent.reviews.filter(({ id }) => id !== review.id)
  markDone(parent, { bookId: review.bookId, businessId: review.id, source: REVIEW_SOURCE }, day)
  addStudy(parent, { seconds, reviews: words }, day)
  earnCoins(parent, COINS_PER_REVIEW, '21天抗遗忘', day)
}

/** Finishes all past reviews on their days, but for one of yesterday. */
export function demoReviews(parent: Parent) {
  const yesterday = daysAgo(1)
  const past = parent.reviews.filter(({ day }) => day < today())
  const missed = past.findLast(({ day }) => day === yesterday)
  for (const review of past) {
    const words = groupOf(review.groupId).words.length
    if (review !== missed) finishReview(parent, review, { seconds: words * 12, words }, review.day)
  }
}
