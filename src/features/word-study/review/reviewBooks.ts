import dayjs from 'dayjs'
import type { CurrentBook } from '@/api/bookUnit'
import type { ReviewBook, ReviewDay } from '@/api/userWordGroupReview'

/** A book by its edition and grade, else by its id. */
export function reviewBookDisplayLabel({ editionName, gradeName, bookId }: Partial<ReviewBook> = {}) {
  return `${editionName?.trim() ?? ''}${gradeName?.trim() ?? ''}` || (bookId ? `书本 ID ${bookId}` : '')
}

/** The book that the child studies, if it has reviews; else the first that has. */
export const bookToShow = (books: readonly ReviewBook[], current: Partial<CurrentBook>) =>
  books.find(({ bookId }) => bookId === current.bookId) ?? books[0]

/** The picked book becomes the current one; what a review book doesn't tell stays. */
export const asCurrentBook = (current: Partial<CurrentBook>, book: ReviewBook) => ({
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

/** Reviews are done on their own local day, neither earlier nor later. */
export const isDue = ({ planReviewTime }: Pick<ReviewDay, 'planReviewTime'>, now = new Date()) => dayjs(planReviewTime).isSame(now, 'day')
