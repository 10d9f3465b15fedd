/*
 * Carries a review of a word group from choice to result. The list of books supplies a `bookId`,
 * the days of that book supply `ReviewGroup` rows, and the `id` of such a row is the `reviewId`
 * that opens a `WordGroupSession`. The result goes back as a `StudySubmit`, the type that
 * dictations and games use too.
 */
import { httpGet } from '@/http/http'
import { errand } from './errand'
import type { CurrentBook } from './bookUnit'
import type { Id, Paged, PageQuery } from './records'
import type { StudySubmit, WordGroupSession } from './wordGroupRecord'

export type ReviewBook = Pick<
  CurrentBook,
  'bookId' | 'editionId' | 'editionName' | 'gradeId' | 'gradeName' | 'groupId' | 'icon' | 'subjectName'
>

export interface ReviewGroup {
  /** Id of the review. */
  id: number
  groupId: number
  unitId: number
  bookId: number
  unitName: string
  /** The level's number within its unit. */
  rindex: number
  editionName: string
}

export interface ReviewDay {
  /** Local day, "YYYY-MM-DD". */
  planReviewTime: string
  reviewVOList: ReviewGroup[]
}

export const selectUserReviewBook = (params: PageQuery) => httpGet<Paged<ReviewBook>>('/userWordGroupReview/selectUserReviewBook', params)

export const selectUserWordGroupReviewByBookId = (data: { bookId: Id }) =>
  httpGet<ReviewDay[]>('/userWordGroupReview/selectUserWordGroupReviewByBookId', data)

export const wordGroupReviewUp = (data: { phoneticCategory: '1'; reviewId: Id }) =>
  httpGet<WordGroupSession>('/userWordGroupReview/wordGroupReviewUp', data)

/**
 * `reviewId` ties the result to its review, since `groupId` is null here.
 */
export const wordGroupReviewSubmit = errand<StudySubmit>('/userWordGroupReview/wordGroupReviewSubmit', { kind: 'work' })
