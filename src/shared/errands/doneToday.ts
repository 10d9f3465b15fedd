import { findStudyToday, type StudyTodayQuery } from '@/api/wordGroupRecord'
import { pause } from '@/shared/time/pause'

/** `askWithFallback` asks twice. If the second answer takes longer than this, the first one counts. */
const ANSWER_TIMEOUT = 2000

/**
 * A function that asks the server something, such as whether the child has already earned the coins of an exercise today. If there is no
 * answer, it resolves with `fallback`.
 */
export interface Question<Answer> {
  (): Promise<Answer>
  fallback: Answer
}

/**
 * Asks the server at once, when the child begins the work. Returns the question to ask again when the work is finished. If there is no answer
 * within `ANSWER_TIMEOUT`, the first answer counts: so the child can finish the work without a connection.
 */
export function askWithFallback<Answer>(ask: () => Promise<Answer>, fallback: Answer): Question<Answer> {
  const firstAnswer = ask()
  firstAnswer.catch((error: unknown) => console.error('检查今日是否学习失败', error))
  const lateFirstAnswer = () => pause(ANSWER_TIMEOUT).then(() => firstAnswer)
  const askAgain = () => Promise.any([ask().catch(() => firstAnswer), lateFirstAnswer()]).catch(() => fallback)
  return Object.assign(askAgain, { fallback })
}

/** Asks whether an exercise has already earned its coins today. The fallback is "no", as the server never pays the coins twice. */
export const askDoneToday = (item: StudyTodayQuery) => askWithFallback(async () => !!(await findStudyToday(item))?.length, false)
