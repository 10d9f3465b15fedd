import type { AiSentence } from '@/api/aiReading'
import { getCachedUserId } from '@/api/student'
import { readStoredRecord, removeStored, store } from '@/phone/storage'

/** By sentence id. */
type Drafts = Record<number, Pick<AiSentence, 'content' | 'isFinish'>>

/** What was typed or submitted stays on the phone until the server has confirmed it, so a lost connection loses no sentence. */
export function draftsOf(articleId: string) {
  const key = `translationDrafts_${getCachedUserId()}_${articleId}`
  const all = () => readStoredRecord<Drafts>(key) ?? {}

  return {
    all,
    keep: ({ id, content, isFinish }: AiSentence) => store(key, { ...all(), [id]: { content, isFinish } }),
    /** The server has `saved`; what was changed again meanwhile stays a draft. */
    confirm(saved: Drafts) {
      const isOpen = ([id, draft]: [string, unknown]) => JSON.stringify(draft) !== JSON.stringify(saved[Number(id)])
      const open = Object.entries(all()).filter(isOpen)
      store(key, open.length ? Object.fromEntries(open) : undefined)
    },
    clear: () => removeStored(key),
  }
}
