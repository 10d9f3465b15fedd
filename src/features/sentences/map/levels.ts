import type { SentenceLevel } from '@/api/sentence'
import { PLACES } from '@/shared/level-map/places'
import { TRIAL_BOOK_ID } from '@/shared/study/books'

const LEVELS_PER_SEGMENT = PLACES.length

export const starsOf = ({ star }: SentenceLevel) => Math.min(Math.max(Math.floor(Number(star)) || 0, 0), 3)

const isCleared = (level?: SentenceLevel) => !!level && (level.isFinish === 1 || starsOf(level) > 0)

/**
 * Returns the index of the level that the child opened last, or -1 if it is not in the list. The server sends its `unitId` as `unitIdNow`
 * in the record of the first level. If the child has not opened a level yet, the first one is the current level.
 */
export function currentIndexOf(levels: SentenceLevel[]) {
  const { orderNow, unitIdNow } = levels[0] ?? {}
  // The server may send one of the ids as a number and the other as text.
  return Number(orderNow) > 0 && unitIdNow ? levels.findIndex(({ unitId }) => String(unitId) === String(unitIdNow)) : 0
}

export function isLevelUnlocked(levels: SentenceLevel[], index: number, bookId: unknown) {
  // All levels of the trial book are unlocked.
  if (Number(bookId) === TRIAL_BOOK_ID || index === 0 || index === currentIndexOf(levels)) return true
  return isCleared(levels[index]) || isCleared(levels[index - 1])
}

/** Returns the indexes of the levels in each segment of the map, beginning with the topmost, which has the last levels. */
export function displayChunks(count: number) {
  const indexes = Array.from({ length: count }, (_, index) => index)
  const levelChunks = Array.from({ length: Math.ceil(count / LEVELS_PER_SEGMENT) }, (_, chunk) =>
    indexes.slice(chunk * LEVELS_PER_SEGMENT, (chunk + 1) * LEVELS_PER_SEGMENT),
  )
  return levelChunks.reverse()
}
