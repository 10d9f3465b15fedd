import type { SentenceLevel } from '@/api/sentence'
import { PLACES } from '@/shared/level-map/places'

/** The book to try Lumetta with: all its levels are open. */
const TRIAL_BOOK = 600
const SEGMENT = PLACES.length

export const starsOf = ({ star }: SentenceLevel) => Math.min(Math.max(Math.floor(Number(star)) || 0, 0), 3)

const isCleared = (level?: SentenceLevel) => !!level && (level.isFinish === 1 || starsOf(level) > 0)

/** The `unitId` of the level that was opened last, else of the first one. The first level tells of it. */
export const currentLevelOf = ([first]: SentenceLevel[]) => (Number(first?.orderNow) > 0 ? first?.unitIdNow : first?.unitId)

export function isLevelUnlocked(levels: SentenceLevel[], position: number, bookId: unknown) {
  const level = levels[position]
  if (Number(bookId) === TRIAL_BOOK || position === 0 || level?.unitId === currentLevelOf(levels)) return true
  return isCleared(level) || isCleared(levels[position - 1])
}

/** The positions of the levels in each segment, as the map is drawn: the last segment on top. */
export function displayChunks(count: number) {
  const positions = Array.from({ length: count }, (_, position) => position)
  const levelChunks = Array.from({ length: Math.ceil(count / SEGMENT) }, (_, chunk) =>
    positions.slice(chunk * SEGMENT, (chunk + 1) * SEGMENT),
  )
  return levelChunks.reverse()
}
