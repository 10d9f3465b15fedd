import { findStudyToday, type StudyTodayQuery } from '@/api/wordGroupRecord'

/** How long finished work waits for an answer, in milliseconds. */
const PATIENCE = 2000

/**
 * Whether an exercise has already brought its coins today, to be asked when it ends. The same is asked as it
 * begins, so that one that ends without a connection can be kept until there is one. Should nobody know by
 * then, the coins are claimed: the server knows what it has paid.
 */
export function askDoneToday(item: StudyTodayQuery) {
  const ask = async () => !!(await findStudyToday(item))?.length
  const atStart = ask()
  atStart.catch((error: unknown) => console.error('检查今日是否学习失败', error))
  const later = () => new Promise((resolve) => setTimeout(resolve, PATIENCE)).then(() => atStart)
  return () => Promise.any([ask().catch(() => atStart), later()]).catch(() => false)
}
