import dayjs from 'dayjs'
import { shallowRef } from 'vue'
import { wordGroupReviewSubmit } from '@/api/userWordGroupReview'
import { wordUpSubmit, type StudySubmit, type WordGroupSession } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { askDoneToday } from '@/shared/errands/doneToday'
import { useHandIn } from '@/shared/errands/useHandIn'
import { readCurrentBook } from '@/shared/study/currentBook'
import { clips, useSounds } from '@/shared/study/sounds'
import { TaskCode } from '@/shared/tasks/tasks'
import { lookForMedal } from '../medal/waitingMedals'
import { coinsFor, starsFor, type Dictation } from './dictation'

interface Reward {
  stars: number
  coins: number
}

/** What a review reports; its dialog shows no coins. */
const REVIEW_COINS = 6
/** The stars don't wait longer for a medal, which then comes over whatever shows by then. */
const LONGEST_WAIT = 3000

/** Hands in a finished level or review, and tells what it has earned. A level brings coins once a day. */
export function useReward(session: WordGroupSession | undefined) {
  const page = usePage()
  const sounds = useSounds()
  const { reviewId, groupId = '', unitId = '' } = session ?? {}
  // The level's own: another one may have been chosen since it began.
  const bookId = session?.bookId ?? readCurrentBook().bookId ?? ''
  const isDoneToday = groupId && !reviewId ? askDoneToday({ bookId, businessId: groupId, source: 1, type: 2 }) : undefined

  const reward = shallowRef<Reward>()
  /** The work is stored: from now on medals may show. */
  const isStored = shallowRef(false)
  const submission = reviewId
    ? useHandIn(wordGroupReviewSubmit, '单词复习提交', { onStored: showReward })
    : useHandIn(wordUpSubmit, '单词听写提交', { onStored: showReward })

  /** With nobody here, the server keeps its news of a medal for the next dictation. */
  async function showReward({ star, trueNUm }: StudySubmit) {
    await page.interruption
    void sounds.play(clips.done)
    isStored.value = true
    const lookup = lookForMedal().catch((error: unknown) => console.warn('no answer about medals', error))
    await Promise.race([lookup, page.pause(LONGEST_WAIT)])
    await page.interruption
    reward.value = { stars: star ?? 0, coins: reviewId ? 0 : trueNUm }
  }

  function finish(dictation: Dictation, useTime: number) {
    const work = {
      bookId,
      unitId,
      star: starsFor(dictation.errors),
      useTime,
      finishTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
      source: null,
    }
    if (reviewId)
      return submission.finish(() => ({ ...work, groupId: null, reviewId, trueNUm: REVIEW_COINS }), { completes: TaskCode.REVIEW_ONCE })
    const level = { ...work, groupId, reviewId: null }
    if (!isDoneToday) return submission.finish(() => ({ ...level, trueNUm: 0 }))
    return submission.finish((isPaid) => ({ ...level, trueNUm: isPaid ? 0 : coinsFor(dictation) }), { asks: isDoneToday })
  }

  return { submission, reward, isStored, finish }
}
