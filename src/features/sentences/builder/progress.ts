import type { SentenceProgress, TextSentenceList } from '@/api/sentence'

/** The level as it begins. */
export const withoutProgress = (level: TextSentenceList): TextSentenceList => ({
  ...level,
  useTime: 0,
  list: level.list.map((sentence) => ({ ...sentence, isFinish: 0 })),
})

/** The level as the server has it, with what never reached the server laid over it. */
export function withProgress(level: TextSentenceList, left?: SentenceProgress): TextSentenceList {
  // Nothing is left of a cleared level, though it is saved once more, nor of one that was never there.
  if (!left || left.list.every(({ isFinish }) => isFinish)) return level
  const built = left.list.filter(({ isFinish }) => isFinish).map(({ sentenceId }) => sentenceId)
  return {
    ...level,
    useTime: Math.max(level.useTime ?? 0, left.useTime),
    list: level.list.map((sentence) => (built.includes(sentence.sentenceId) ? { ...sentence, isFinish: 1 } : sentence)),
  }
}
