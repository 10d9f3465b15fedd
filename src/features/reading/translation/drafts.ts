import type { AiSentence } from '@/api/aiReading'
import { getCachedUserId } from '@/api/student'

/** What was typed or submitted since the last save that the server confirmed, by sentence id. */
type Drafts = Map<number, Pick<AiSentence, 'content' | 'isFinish'>>

/** They outlive their page: a child that leaves without a connection finds them again. */
const kept = new Map<string, Drafts>()

export function draftsOf(articleId: string): Drafts {
  const key = `${getCachedUserId()}:${articleId}`
  if (!kept.has(key)) kept.set(key, new Map())
  return kept.get(key)!
}

/** The server has `saved`; what was changed again meanwhile stays a draft. */
export function confirmSaved(drafts: Drafts, saved: Drafts) {
  for (const [id, draft] of saved) if (drafts.get(id) === draft) drafts.delete(id)
}
