import type { WordLevel } from '@/api/wordGroupRecord'

/** Trial books: all their levels are unlocked. */
const TRIAL_BOOKS = [600, 4231, 4232]

/** Returns whether a level is unlocked. `previous` is the level before it in the book. */
export const canPassLevel = (level: WordLevel, previous: WordLevel | undefined, isCurrent: boolean) =>
  TRIAL_BOOKS.includes(Number(level.bookId)) || !previous || isCurrent || level.star > 0 || previous.star > 0
