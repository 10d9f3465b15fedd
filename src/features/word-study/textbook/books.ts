import type { CurrentBook, ShelfEdition, Subject, TrialUnit } from '@/api/bookUnit'
import { TRIAL_BOOK } from '@/shared/study/books'

/** The stage that is always offered, and whose editions end with the trial lesson. */
export const PRIMARY_SCHOOL = 401

/** Stages beyond the common one belong to the video features. */
export const offeredSubjects = (subjects: Subject[], withVideo: boolean) =>
  withVideo ? subjects : subjects.filter(({ subjectId }) => subjectId === PRIMARY_SCHOOL)

/** A book as it is listed. Units of the trial book are books of their own; their list key may be a text. */
export type ListedBook = Omit<CurrentBook, 'id'> & { id: number | string }

/** Puts the units of the trial book in its place, each with what it has and the book's own for the rest. */
export function withTrialUnits(books: ListedBook[], units: TrialUnit[]): ListedBook[] {
  return books.flatMap((book) => {
    if (book.bookId !== TRIAL_BOOK) return [book]
    return units.map((unit, index) => ({
      ...book,
      ...unit,
      bookId: TRIAL_BOOK,
      id: unit.unitId || unit.bookId || `exp_${index}`,
      editionName: unit.editionName || book.editionName,
      gradeName: unit.gradeName || book.gradeName,
      icon: unit.icon || book.icon,
      type: unit.type ?? book.type,
    }))
  })
}

/** The shelf without a book; an edition goes with its last one. */
export const withoutBook = (shelf: ShelfEdition[], { bookId }: Pick<ListedBook, 'bookId'>): ShelfEdition[] =>
  shelf
    .map((edition) => ({ ...edition, bookVOList: edition.bookVOList.filter((book) => book.bookId !== bookId) }))
    .filter(({ bookVOList }) => bookVOList.length)

/** Long titles are written smaller. */
export function getTextSizeClass({ editionName, gradeName }: Pick<ListedBook, 'editionName' | 'gradeName'>) {
  const length = `${editionName}${gradeName}`.length
  if (length <= 16) return 'large'
  return length <= 30 ? 'middle' : 'small'
}
