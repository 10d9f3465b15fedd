/*
 * Sends the result of a finished dictation to the server and returns the reward to show. A
 * `reviewId` in the session decides the path: a review is stored and its task reported, while a
 * level is first looked up among today's results to settle its coins.
 */
import dayjs from 'dayjs'
import type { Id } from '@/api/records'
import { wordGroupReviewSubmit } from '@/api/userWordGroupReview'
import { findStudyToday, wordUpSubmit, type StudySubmit, type WordGroupSession } from '@/api/wordGroupRecord'
import { TaskCode, tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { coinsFor, starsFor, type Dictation } from './dictation'

export interface Reward {
  stars: number
  coins: number
}

/** What a review reports; its dialog shows no coins. */
const REVIEW_COINS = 6

/** Stores a finished level or review. A level brings coins once a day. */
export async function submitDictation(session: WordGroupSession, bookId: Id, dictation: Dictation, useTime: number): Promise<Reward> {
  const { groupId, unitId, reviewId } = session
  const stars = starsFor(dictation.errors)
  const finishTime = dayjs().format('YYYY-MM-DD HH:mm:ss')
  const submit = (own: Pick<StudySubmit, 'groupId' | 'reviewId' | 'trueNUm'>): StudySubmit => ({
    ...own,
    bookId,
    unitId,
    star: stars,
    useTime,
    finishTime,
    source: null,
  })

  if (reviewId) {
    await wordGroupReviewSubmit(submit({ groupId: null, reviewId, trueNUm: REVIEW_COINS }))
    // Not awaited, so the reward doesn't wait for the task. A failed submit throws before this
    // line is reached.
    void tryCompleteTaskByCode(TaskCode.REVIEW_ONCE)
    return { stars, coins: 0 }
  }
  // Asked before the submit, so that this run can't be taken for an earlier one.
  const doneToday = await findStudyToday({ bookId, businessId: groupId, source: 1, type: 2 })
  const coins = doneToday?.length ? 0 : coinsFor(dictation)
  await wordUpSubmit(submit({ groupId, reviewId: null, trueNUm: coins }))
  return { stars, coins }
}
