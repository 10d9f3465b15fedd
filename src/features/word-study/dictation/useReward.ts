import dayjs from 'dayjs'
import { shallowRef } from 'vue'
import { wordGroupReviewSubmit } from '@/api/userWordGroupReview'
import { wordUpSubmit, type StudySubmit, type WordGroupSession } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { askDoneToday } from '@/shared/errands/doneToday'
import { useWorkOwner } from '@/shared/errands/progress'
import { useHandIn } from '@/shared/errands/useHandIn'
import { readCurrentBook } from '@/shared/study/currentBook'
import { clips, useSounds } from '@/shared/study/sounds'
import { TaskCode } from '@/shared/tasks/tasks'
import { expectMedal, fetchNewMedal } from '../medal/unclaimedMedals'
import { coinsFor, starsFor, type Dictation } from './dictation'

interface Reward {
  stars: number
  coins: number
}

/** The coins that are sent with each finished review. The dialog shows coins only for levels. */
const REVIEW_COINS = 6
/** A new medal is shown before the stars. If the server has not answered after this time whether there is one, the stars are shown at once. */
const MAX_MEDAL_WAIT = 3000

/** Hands in a finished level or review, and returns the stars and coins for it. A level earns coins only once a day. */
export function useReward(session: WordGroupSession | undefined) {
  const page = usePage()
  const sounds = useSounds()
  const ownerId = useWorkOwner()
  const { reviewId, groupId = '', unitId = '' } = session ?? {}
  // Preferably the book of the level: the child may have chosen another one since.
  const bookId = session?.bookId ?? readCurrentBook().bookId ?? ''
  const isDoneToday = groupId && !reviewId ? askDoneToday({ bookId, businessId: groupId, source: 1, type: 2 }) : undefined

  const reward = shallowRef<Reward>()
  /** The server has accepted the work. From now on, a new medal can be shown. */
  const isAccepted = shallowRef(false)
  const submission = reviewId
    ? useHandIn(wordGroupReviewSubmit, '单词复习提交', { onAccepted: showReward, reopens: true })
    : useHandIn(wordUpSubmit, '单词听写提交', { onAccepted: showReward, reopens: true })

  /** Asks for a new medal, which the child sees first, and then shows the stars and coins. */
  async function showReward({ star, trueNUm }: StudySubmit) {
    await page.interruption
    void sounds.play(clips.done)
    isAccepted.value = true
    const lookup = fetchNewMedal().catch((error: unknown) => console.warn('no answer about medals', error))
    await Promise.race([lookup, page.pause(MAX_MEDAL_WAIT)])
    await page.interruption
    reward.value = { stars: star ?? 0, coins: reviewId ? 0 : trueNUm }
  }

  function finish(dictation: Dictation, useTime: number) {
    expectMedal(ownerId())
    const work = {
      bookId,
      unitId,
      star: starsFor(dictation.errors),
      useTime,
      finishTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
      source: null,
    }
    if (reviewId)
      return submission.finish(() => ({ ...work, groupId: null, reviewId, trueNUm: REVIEW_COINS }), { task: TaskCode.REVIEW_ONCE })
    const level = { ...work, groupId, reviewId: null }
    if (!isDoneToday) return submission.finish(() => ({ ...level, trueNUm: 0 }))
    return submission.finish((isPaid) => ({ ...level, trueNUm: isPaid ? 0 : coinsFor(dictation) }), { ask: isDoneToday })
  }

  return { submission, reward, isAccepted, finish }
}
