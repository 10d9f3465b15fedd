import type { WordLevel } from '@/api/wordGroupRecord'

/** Books to try the app with: every level of theirs is open. */
const OPEN_BOOKS = [600, 4231, 4232]

/** Whether a level can be studied. `previous` is the one before it in the book, none for the first. */
export const canPassLevel = (level: WordLevel, previous: WordLevel | undefined, isCurrent: boolean) =>
  OPEN_BOOKS.includes(Number(level.bookId)) || !previous || isCurrent || level.star > 0 || previous.star > 0
