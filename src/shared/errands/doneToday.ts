import { findStudyToday, type StudyTodayQuery } from '@/api/wordGroupRecord'
import { pause } from '@/shared/time/pause'

/** How long finished work waits for an answer, in milliseconds. */
const PATIENCE = 2000

/** What the server knows, and what holds when nobody can say. */
export interface Question<Answer> {
  (): Promise<Answer>
  otherwise: Answer
}

/**
 * What the server knows when the work ends. The same is asked as it begins, so that work that ends without a
 * connection can be completed all the same. Should nobody know by then, it is `otherwise`.
 */
export function askInTime<Answer>(ask: () => Promise<Answer>, otherwise: Answer): Question<Answer> {
  const atStart = ask()
  atStart.catch((error: unknown) => console.error('检查今日是否学习失败', error))
  const later = () => pause(PATIENCE).then(() => atStart)
  return Object.assign(() => Promise.any([ask().catch(() => atStart), later()]).catch(() => otherwise), { otherwise })
}

/** Whether an exercise has already brought its coins today. If nobody knows, they are claimed: the server knows what it has paid. */
export const askDoneToday = (item: StudyTodayQuery) => askInTime(async () => !!(await findStudyToday(item))?.length, false)
