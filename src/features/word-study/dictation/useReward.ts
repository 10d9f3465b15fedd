import { shallowRef } from 'vue'
import type { WordGroupSession } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { readCurrentBook } from '@/shared/study/currentBook'
import { clips, useSounds } from '@/shared/study/sounds'
import { lookForMedal } from '../medal/waitingMedals'
import type { Dictation } from './dictation'
import { submitDictation, type Reward } from './submission'

/** The stars don't wait longer for a medal, which then comes over whatever shows by then. */
const LONGEST_WAIT = 3000

/** Stores a finished dictation and tells what it earned. */
export function useReward(session: WordGroupSession | undefined) {
  const page = usePage()
  const sounds = useSounds()
  const submission = shallowRef<'running' | 'failed'>()
  const reward = shallowRef<Reward>()
  /** The work is stored: from now on medals may show. */
  const isStored = shallowRef(false)

  /** Whatever happens after the submission, it is stored and never sent again. */
  async function showReward(earned: Reward) {
    // With nobody here, the server keeps its news of a medal for the next dictation.
    if (!page.alive) return
    void sounds.play(clips.done)
    isStored.value = true
    const lookup = lookForMedal().catch((error: unknown) => console.warn('no answer about medals', error))
    await Promise.race([lookup, page.pause(LONGEST_WAIT)])
    reward.value = earned
  }

  /** Gives whether the work is stored. */
  async function finish(dictation: Dictation, seconds: number) {
    if (!session) return false
    submission.value = 'running'
    try {
      const earned = await submitDictation(session, readCurrentBook().bookId ?? session.bookId, dictation, seconds)
      submission.value = undefined
      void showReward(earned)
      return true
    } catch (error) {
      console.error('wordUpSubmit 提交失败', error)
      submission.value = 'failed'
      return false
    }
  }

  return { submission, reward, isStored, finish }
}
