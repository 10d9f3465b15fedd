import type { SentenceLevel } from '@/api/sentence'
import { PLACES } from '@/shared/level-map/places'
import { TRIAL_BOOK_ID } from '@/shared/study/books'

const LEVELS_PER_SEGMENT = PLACES.length

export const starsOf = ({ star }: SentenceLevel) => Math.min(Math.max(Math.floor(Number(star)) || 0, 0), 3)

const isCleared = (level?: SentenceLevel) => !!level && (level.isFinish === 1 || starsOf(level) > 0)

/**
 * Returns the `unitId` of the level that the child opened last. The server sends it as `unitIdNow` in the record of the first level. If
 * the child has not opened a level yet, returns the `unitId` of the first one.
 */
export const currentLevelOf = ([first]: SentenceLevel[]) => (Number(first?.orderNow) > 0 ? first?.unitIdNow : first?.unitId)

export function isLevelUnlocked(levels: SentenceLevel[], index: number, bookId: unknown) {
  const level = levels[index]
  // All levels of the trial book are unlocked.
  if (Number(bookId) === TRIAL_BOOK_ID || index === 0 || level?.unitId === currentLevelOf(levels)) return true
  return isCleared(level) || isCleared(levels[index - 1])
}

/** Returns the indexes of the levels in each segment of the map, beginning with the topmost, which has the last levels. */
export function displayChunks(count: number) {
  const indexes = Array.from({ length: count }, (_, index) => index)
  const levelChunks = Array.from({ length: Math.ceil(count / LEVELS_PER_SEGMENT) }, (_, chunk) =>
    indexes.slice(chunk * LEVELS_PER_SEGMENT, (chunk + 1) * LEVELS_PER_SEGMENT),
  )
  return levelChunks.reverse()
}
