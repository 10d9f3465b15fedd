import { findStudyToday, type StudyTodayQuery } from '@/api/wordGroupRecord'
import { pause } from '@/shared/time/pause'

/** `askWithFallback` asks twice. If the second answer takes longer than this, the first one counts. */
const MAX_ANSWER_WAIT = 2000

/** Asks the server something that finished work depends on. Never rejects: without an answer, it resolves with `fallback`. */
export interface Question<Answer> {
  (): Promise<Answer>
  fallback: Answer
}

/**
 * Asks the server at once, when the child begins the work. Returns a function that asks again when the work is finished. If the second
 * answer is missing or late, the first one counts: so the child can finish the work without a connection.
 */
export function askWithFallback<Answer>(ask: () => Promise<Answer>, fallback: Answer): Question<Answer> {
  const firstAnswer = ask()
  firstAnswer.catch((error: unknown) => console.error('检查今日是否学习失败', error))
  const lateFirstAnswer = () => pause(MAX_ANSWER_WAIT).then(() => firstAnswer)
  const askAgain = () => Promise.any([ask().catch(() => firstAnswer), lateFirstAnswer()]).catch(() => fallback)
  return Object.assign(askAgain, { fallback })
}

/** Asks whether an exercise has already earned its coins today. The fallback is "no", as the server never pays the coins twice. */
export const askDoneToday = (item: StudyTodayQuery) => askWithFallback(async () => !!(await findStudyToday(item))?.length, false)
