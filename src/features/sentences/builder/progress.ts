import { syncSubmitStudyOut, type SentenceProgress, type TextSentenceList } from '@/api/sentence'
import type { Id } from '@/api/records'
import { getStored, removeStored, store } from '@/phone/storage'

/* What was built stays on the phone until the server has it, so a lost connection loses no sentence. */

const keyOf = (userId: unknown, unitId: Id) => `sentenceProgress_${String(userId)}_${unitId}`

export const forgetProgress = (userId: unknown, unitId: Id) => removeStored(keyOf(userId, unitId))

export async function saveProgress(userId: unknown, progress: SentenceProgress) {
  const key = keyOf(userId, progress.syncTextUnitId)
  if (progress.list.length) store(key, progress)
  try {
    await syncSubmitStudyOut(progress)
  } catch (error) {
    return console.error('保存句子进度失败:', error)
  }
  // A later save may still be on its way.
  if (JSON.stringify(getStored(key)) === JSON.stringify(progress)) removeStored(key)
}

/** The level as the server has it, with what never reached the server laid over it. */
export function withUnsentProgress(userId: unknown, unitId: Id, level: TextSentenceList): TextSentenceList {
  const unsent = getStored(keyOf(userId, unitId)) as Partial<SentenceProgress> | undefined
  if (!Array.isArray(unsent?.list)) return level
  const built = unsent.list.filter(({ isFinish }) => isFinish).map(({ sentenceId }) => sentenceId)
  return {
    ...level,
    useTime: Math.max(level.useTime ?? 0, unsent.useTime ?? 0),
    list: level.list.map((sentence) => (built.includes(sentence.sentenceId) ? { ...sentence, isFinish: 1 } : sentence)),
  }
}
