import type { AiSentence } from '@/api/aiReading'

const secondsOf = (ms: number) => Math.round(ms / 10) / 100

/**
 * A sentence's stretch of the article's recording in seconds, begun `late` and left `early`.
 * One without an end plays on to the end of the recording.
 */
export const stretchOf = ({ englishStartTime, englishEndTime }: AiSentence, { late = 0, early = 0 }) => ({
  from: secondsOf(Math.max(englishStartTime || 0, 0)) + late,
  until: englishEndTime ? secondsOf(englishEndTime) - early : undefined,
})
