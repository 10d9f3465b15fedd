/*
 * Lists the planned reviews of a parent by book and by day, opens one as a lesson and accepts its
 * result. The reading handlers go through `reviewsOf`, which first moves missed reviews and stores
 * the new plan on the parent. Submitting reads the stored plan as it stands, and looks in the
 * ledger for a review that is no longer in it.
 */
import type { ReviewBook, ReviewDay, ReviewGroup } from '@/api/userWordGroupReview'
import type { StudySubmit } from '@/api/wordGroupRecord'
import { bookById, groupById, type WordGroup } from '../content'
import { EndpointGroup, paged } from '../endpointGroup'
import { Refusal } from '../refusal'
import { addStudy, findDone, today } from '../rules/ledger'
import { bookRecord, groupOf, groupProgress } from '../rules/progress'
import { finishReview, rescheduleMissed, REVIEW_SOURCE } from '../rules/reviews'
import type { Parent } from '../state'
import { sessionOf, unitOf } from '../rules/lesson'

export const userWordGroupReview = new EndpointGroup('/userWordGroupReview')

/**
 * Replaces `parent.reviews`, so even a GET request changes state. Use the returned list, not an
 * array that was read before the call.
 */
function reviewsOf(parent: Parent) {
  parent.reviews = rescheduleMissed(parent.reviews, today())
  return parent.reviews
}

userWordGroupReview.get('/selectUserReviewBook', ({ parent, query }) => {
  const books = new Set(reviewsOf(parent).map(({ bookId }) => bookId))
  // The empty array makes `flatMap` drop a book id that the content does not know.
  const records = [...books].flatMap((id) => bookById(id) ?? []).map((book): ReviewBook => bookRecord(parent, book))
  return paged(records, query)
})

const reviewGroup = (id: number, group: WordGroup): ReviewGroup => ({
  id,
  groupId: group.id,
  unitId: group.unitId,
  bookId: group.bookId,
  unitName: unitOf(group).name,
  rindex: group.rindex,
  editionName: bookById(group.bookId)!.editionName,
})

userWordGroupReview.get('/selectUserWordGroupReviewByBookId', ({ parent, query }): ReviewDay[] => {
  const reviews = reviewsOf(parent).filter(({ bookId }) => bookId === Number(query.bookId))
  // A `Set` keeps insertion order, so the days appear in the order in which the plan first
  // mentions them.
  return [...new Set(reviews.map(({ day }) => day))].map((planReviewTime) => ({
    planReviewTime,
    reviewVOList: reviews
      .filter(({ day }) => day === planReviewTime)
      .flatMap(({ id, groupId }) => {
        // A review of an unknown group is left out, but its day stays in the reply, if need be
        // with an empty list.
        const group = groupById(groupId)
        return group ? reviewGroup(id, group) : []
      }),
  }))
})

userWordGroupReview.get('/wordGroupReviewUp', ({ parent, query }) => {
  const review = reviewsOf(parent).find(({ id }) => id === Number(query.reviewId))
  if (!review) throw new Refusal('没有找到这次复习')
  const group = groupOf(review.groupId)
  return sessionOf(group, groupProgress(parent, group).isFinish, review.id)
})

/** A review counts once. If it is handed in again, by another phone, only the study time is added. */
userWordGroupReview.postOnce<StudySubmit>('/wordGroupReviewSubmit', ({ parent, body }) => {
  const reviewId = Number(body.reviewId)
  const review = parent.reviews.find(({ id }) => id === reviewId)
  if (!review) {
    if (findDone(parent, { businessId: reviewId, source: REVIEW_SOURCE }).length) return addStudy(parent, { seconds: body.useTime })
    throw new Refusal('没有找到这次复习')
  }
  // A review that is due today passes; one planned for a later day is refused before anything is
  // recorded.
  if (review.day > today()) throw new Refusal('还未到复习时间，下次再来吧~')
  finishReview(parent, review, { seconds: body.useTime, words: groupOf(review.groupId).words.length })
})
