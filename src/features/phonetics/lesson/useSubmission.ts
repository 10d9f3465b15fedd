import { reactive } from 'vue'
import { phoneticSubmit, selectPhoneticAll, type PhoneticItem, type PhoneticScores } from '@/api/phonetic'
import { pageStack } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useHandIn } from '@/shared/errands/useHandIn'
import { toParameter } from '@/shared/navigation/parameters'
import { groupWorkId, latestScores, unsentScores, withScores } from '../scores'
import type { Lesson } from './useLesson'

const scoresOf = (items: PhoneticItem[]) => items.map(({ id, score }) => ({ itemId: id, score: score ?? null }))

/** Saves the scores whenever the page is left. After the last symbol, hands in the lesson and opens its result. */
export function useSubmission(items: PhoneticItem[], lesson: Pick<Lesson, 'item' | 'resume'>) {
  const enteredAt = performance.now()
  /** By symbol id, the scores with which the page was opened. */
  const initialScores = new Map(items.map(({ id, score }) => [id, score]))
  const isNewlyRead = ({ id, score }: PhoneticItem) => score !== initialScores.get(id)
  // If this is the only page, the app was restarted here. The scores in the page's address may then be older than the server's.
  if (pageStack().length === 1) void refresh()
  const submission = useHandIn(phoneticSubmit, '音标提交', {
    resultOf: (id) => `/monophthong-learning/monophthong-complete?result=${toParameter(id)}`,
    resumes: true,
    progress: items[0] && { workId: groupWorkId(items[0].phoneme), getProgress: scoresSoFar },
  })

  /** Loads the scores from the server for the symbols that were not read on this page. */
  async function refresh() {
    // Read the unsent scores before the request: they may be sent and removed from the phone meanwhile, though the answer lacks them.
    const scores = unsentScores()
    const latestItems = withScores((await selectPhoneticAll().catch(() => [])) ?? [], scores)
    for (const item of reactive(items).filter((one) => !isNewlyRead(one))) {
      item.score = latestItems.find(({ id }) => id === item.id)?.score ?? item.score
      initialScores.set(item.id, item.score)
    }
    lesson.resume()
  }

  /** Returns only scores from this phone that have not reached the server. For the other symbols, the server may have newer ones. */
  function scoresSoFar(unsent: unknown, pending: unknown[]): PhoneticScores | undefined {
    const { phoneme } = items[0]!
    const read = { phoneme, phoneticDetailDTOS: scoresOf(items.filter(isNewlyRead)) }
    if (!read.phoneticDetailDTOS.length) return unsent as PhoneticScores | undefined
    const scores = latestScores([...pending, unsent, read] as (PhoneticScores | undefined)[])
    return { phoneme, phoneticDetailDTOS: [...scores].map(([itemId, score]) => ({ itemId, score })) }
  }

  /** Hands in the lesson after the last symbol. */
  function submitPhonetic() {
    const { item } = lesson
    if (!item || submission.isFinished) return
    toast('即将进入下一个环节')
    const useTime = Math.floor((performance.now() - enteredAt) / 1000)
    void submission.finish(() => ({ phoneticDetailDTOS: scoresOf(items), phoneme: item.phoneme, useTime }))
  }

  return { submission, submitPhonetic }
}
