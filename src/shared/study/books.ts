import type { CurrentBook } from '@/api/bookUnit'
import type { PronunciationMode } from '@/api/wordGroupRecord'

/** The trial textbook, which every child can study. */
export const TRIAL_BOOK_ID = 600
/** Subjects with greater ids have American recordings. */
const LAST_BRITISH_SUBJECT_ID = 102

/** Returns the book for a child whose parent has not chosen one yet. */
export function defaultBookOf(books: unknown): Partial<CurrentBook> {
  const list: CurrentBook[] = Array.isArray(books) ? books : []
  return list.find(({ bookId }) => bookId === TRIAL_BOOK_ID) ?? list[0] ?? {}
}

/** Returns the accent that a book teaches. */
export const accentOf = ({ bookId, subjectId = Infinity }: Partial<Pick<CurrentBook, 'bookId' | 'subjectId'>>): PronunciationMode =>
  bookId === TRIAL_BOOK_ID || subjectId <= LAST_BRITISH_SUBJECT_ID ? 1 : 2
