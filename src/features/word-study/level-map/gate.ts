import type { WordLevel } from '@/api/wordGroupRecord'
import { TRIAL_BOOK_ID } from '@/shared/study/books'

/** Trial books: all their levels are unlocked. */
const TRIAL_BOOK_IDS = [TRIAL_BOOK_ID, 4231, 4232]

/** Returns whether a level is unlocked. `previous` is the level before it in the book. */
export const canPassLevel = (level: WordLevel, previous: WordLevel | undefined, isCurrent: boolean) =>
  TRIAL_BOOK_IDS.includes(Number(level.bookId)) || !previous || isCurrent || level.star > 0 || previous.star > 0
