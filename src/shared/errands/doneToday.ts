import { findStudyToday, type StudyTodayQuery } from '@/api/wordGroupRecord'
import { pause } from '@/shared/time/pause'

/** How long finished work waits for the answer to a `Question`. */
const MAX_ANSWER_WAIT = 2000

/** Asks the server for something that finished work depends on. Never rejects: without an answer it resolves with `fallback`. */
export interface Question<Answer> {
  (): Promise<Answer>
  fallback: Answer
}

/**
 * Asks the server when the work begins, and returns a function that asks again when it ends. If the second answer fails or is
 * late, the first one counts: so work can be completed without a connection.
 */
export function askWithFallback<Answer>(ask: () => Promise<Answer>, fallback: Answer): Question<Answer> {
  const firstAnswer = ask()
  firstAnswer.catch((error: unknown) => console.error('检查今日是否学习失败', error))
  const lateFirstAnswer = () => pause(MAX_ANSWER_WAIT).then(() => firstAnswer)
  const askAgain = () => Promise.any([ask().catch(() => firstAnswer), lateFirstAnswer()]).catch(() => fallback)
  return Object.assign(askAgain, { fallback })
}

/** Asks whether an exercise has already earned its coins today. The fallback is "no": the server doesn't pay twice. */
export const askDoneToday = (item: StudyTodayQuery) => askWithFallback(async () => !!(await findStudyToday(item))?.length, false)
