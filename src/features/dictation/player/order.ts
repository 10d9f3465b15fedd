import { shuffle } from '@/shared/study/shuffle'
import { RANDOM_ORDER } from './settings'

/**
 * Returns the entries in the chosen order. The first `playedCount` entries were already played and keep their places. The others follow
 * in their original order, or shuffled.
 */
export function toPlayOrder<Entry>(entries: Entry[], originalEntries: Entry[], playedCount: number, playOrder: number) {
  const played = entries.slice(0, playedCount)
  const rest = originalEntries.filter((entry) => !played.includes(entry))
  return [...played, ...(playOrder === RANDOM_ORDER ? shuffle(rest) : rest)]
}
