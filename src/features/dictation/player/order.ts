import { shuffle } from '@/shared/study/shuffle'
import { RANDOM_ORDER } from './settings'

/** The first `kept` entries stay as they are played; the others follow in the order received, or mixed. */
export function reordered<Entry>(playing: Entry[], received: Entry[], kept: number, playOrder: number) {
  const played = playing.slice(0, kept)
  const rest = received.filter((entry) => !played.includes(entry))
  return [...played, ...(playOrder === RANDOM_ORDER ? shuffle(rest) : rest)]
}
