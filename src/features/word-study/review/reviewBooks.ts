import dayjs from 'dayjs'
import type { CurrentBook } from '@/api/bookUnit'
import type { ReviewBook, ReviewDay } from '@/api/userWordGroupReview'

/** Returns the name of a book: its edition and grade, or else its id. */
export function reviewBookDisplayLabel({ editionName, gradeName, bookId }: Partial<ReviewBook> = {}) {
  return `${editionName?.trim() ?? ''}${gradeName?.trim() ?? ''}` || (bookId ? `书本 ID ${bookId}` : '')
}

/** Returns the child's current book if it has reviews, or else the first book with reviews. */
export const bookToShow = (books: readonly ReviewBook[], current: Partial<CurrentBook>) =>
  books.find(({ bookId }) => bookId === current.bookId) ?? books[0]

/** Returns the picked book as the new current book. Fields that a review book lacks keep their value. */
export const toCurrentBook = (current: Partial<CurrentBook>, book: ReviewBook) => ({
  ...current,
  bookId: book.bookId,
  editionId: book.editionId,
  editionName: book.editionName ?? '',
  gradeId: book.gradeId,
  gradeName: book.gradeName ?? '',
  groupId: book.groupId,
  icon: book.icon,
  subjectName: book.subjectName,
})

/** Returns whether a review can be done now: only on the planned day, in local time. */
export const isDue = ({ planReviewTime }: Pick<ReviewDay, 'planReviewTime'>, now = new Date()) => dayjs(planReviewTime).isSame(now, 'day')
