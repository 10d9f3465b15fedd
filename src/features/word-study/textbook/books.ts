import type { CurrentBook, ShelfEdition, Subject, TrialUnit } from '@/api/bookUnit'
import { TRIAL_BOOK_ID } from '@/shared/study/books'

/** The `subjectId` of primary school. Its tab is always shown, and lists the trial lesson after the editions. */
export const PRIMARY_SCHOOL = 401

/** Returns the subjects that get a tab: without the video features, only primary school. */
export const filterSubjects = (subjects: Subject[], isVideoEnabled: boolean) =>
  isVideoEnabled ? subjects : subjects.filter(({ subjectId }) => subjectId === PRIMARY_SCHOOL)

/** A book in the list, or a unit of the trial book, which is listed like a book. The `id` of a unit may be a text such as "exp_0". */
export type ListedBook = Omit<CurrentBook, 'id'> & { id: number | string }

/** Replaces the trial book by its units. What a unit lacks, such as a cover, is taken from the book. */
export function withTrialUnits(books: ListedBook[], units: TrialUnit[]): ListedBook[] {
  return books.flatMap((book) => {
    if (book.bookId !== TRIAL_BOOK_ID) return [book]
    return units.map((unit, index) => ({
      ...book,
      ...unit,
      bookId: TRIAL_BOOK_ID,
      id: unit.unitId || unit.bookId || `exp_${index}`,
      editionName: unit.editionName || book.editionName,
      gradeName: unit.gradeName || book.gradeName,
      icon: unit.icon || book.icon,
      type: unit.type ?? book.type,
    }))
  })
}

/** Returns the shelf without this book, and without editions that have no books left. */
export const withoutBook = (shelf: ShelfEdition[], { bookId }: Pick<ListedBook, 'bookId'>): ShelfEdition[] =>
  shelf
    .map((edition) => ({ ...edition, bookVOList: edition.bookVOList.filter((book) => book.bookId !== bookId) }))
    .filter(({ bookVOList }) => bookVOList.length)

/** Returns the CSS class for the size of the book's title: the longer, the smaller. */
export function getTextSizeClass({ editionName, gradeName }: Pick<ListedBook, 'editionName' | 'gradeName'>) {
  const length = `${editionName}${gradeName}`.length
  if (length <= 16) return 'large'
  return length <= 30 ? 'middle' : 'small'
}
