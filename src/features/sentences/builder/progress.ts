import type { SentenceProgress, TextSentenceList } from '@/api/sentence'

/** Returns the level without progress. */
export const withoutProgress = (level: TextSentenceList): TextSentenceList => ({
  ...level,
  useTime: 0,
  list: level.list.map((sentence) => ({ ...sentence, isFinish: 0 })),
})

/** Adds the progress that is stored on the phone, as it has not reached the server yet. */
export function withProgress(level: TextSentenceList, unsent?: SentenceProgress): TextSentenceList {
  // A level with all sentences finished was cleared, and begins again.
  if (!unsent || unsent.list.every(({ isFinish }) => isFinish)) return level
  const finishedIds = unsent.list.filter(({ isFinish }) => isFinish).map(({ sentenceId }) => sentenceId)
  return {
    ...level,
    useTime: Math.max(level.useTime ?? 0, unsent.useTime),
    list: level.list.map((sentence) => (finishedIds.includes(sentence.sentenceId) ? { ...sentence, isFinish: 1 } : sentence)),
  }
}
