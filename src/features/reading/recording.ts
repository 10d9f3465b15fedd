import type { AiSentence } from '@/api/aiReading'

const secondsOf = (ms: number) => Math.round(ms / 10) / 100

/**
 * Returns where a sentence begins and ends in the article's recording, in seconds. `startLate` and `endEarly` cut off some of it, so that
 * the neighbouring sentences are not heard. If `until` is undefined, the recording plays to its end.
 */
export const sentenceRangeOf = ({ englishStartTime, englishEndTime }: AiSentence, { startLate = 0, endEarly = 0 }) => ({
  from: secondsOf(Math.max(englishStartTime || 0, 0)) + startLate,
  until: englishEndTime ? secondsOf(englishEndTime) - endEarly : undefined,
})
