import type { CurrentBook } from '@/api/bookUnit'
import type { PronunciationMode } from '@/api/wordGroupRecord'

/** The book that everyone may study. */
export const TRIAL_BOOK = 600
const LAST_BRITISH_SUBJECT = 102

/** What a parent starts with who has chosen no book. */
export function firstBook(books: unknown): Partial<CurrentBook> {
  const list: CurrentBook[] = Array.isArray(books) ? books : []
  return list.find(({ bookId }) => bookId === TRIAL_BOOK) ?? list[0] ?? {}
}

/** The accent in which the book's words are spoken. */
export const accentOf = ({ bookId, subjectId = Infinity }: Partial<Pick<CurrentBook, 'bookId' | 'subjectId'>>): PronunciationMode =>
  bookId === TRIAL_BOOK || subjectId <= LAST_BRITISH_SUBJECT ? 1 : 2
