import { reactive } from 'vue'
import { phoneticSubmit, selectPhoneticAll, type PhoneticItem, type PhoneticScores } from '@/api/phonetic'
import { pageStack } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useHandIn } from '@/shared/errands/useHandIn'
import { toParameter } from '@/shared/navigation/parameters'
import { groupWorkId, keptScores, latestScores, withScores } from '../scores'
import type { Lesson } from './useLesson'

const scoresOf = (items: PhoneticItem[]) => items.map(({ id, score }) => ({ itemId: id, score: score ?? null }))

/** Keeps the scores so far whenever the page is left. The whole lesson is submitted after its last symbol, and leads to its result. */
export function useSubmission(items: PhoneticItem[], lesson: Pick<Lesson, 'item' | 'resume'>) {
  const enteredAt = performance.now()
  /** As the page got them. */
  const scores = new Map(items.map(({ id, score }) => [id, score]))
  const isRead = ({ id, score }: PhoneticItem) => score !== scores.get(id)
  // The address of a page that was restored may be older than what the server has.
  if (pageStack().length === 1) void refresh()
  const submission = useHandIn(phoneticSubmit, '音标提交', {
    resultOf: (id) => `/monophthong-learning/monophthong-complete?result=${toParameter(id)}`,
    resumes: true,
    progress: items[0] && { workId: groupWorkId(items[0].phoneme), getProgress: scoresSoFar },
  })

  async function refresh() {
    const kept = keptScores()
    const known = withScores((await selectPhoneticAll().catch(() => [])) ?? [], kept)
    for (const item of reactive(items).filter((one) => !isRead(one))) {
      item.score = known.find(({ id }) => id === item.id)?.score ?? item.score
      scores.set(item.id, item.score)
    }
    lesson.resume()
  }

  /** Only what was read on this phone and has not arrived: of the rest the server may have newer ones. */
  function scoresSoFar(left: unknown, finished: unknown[]): PhoneticScores | undefined {
    const { phoneme } = items[0]!
    const read = { phoneme, phoneticDetailDTOS: scoresOf(items.filter(isRead)) }
    if (!read.phoneticDetailDTOS.length) return left as PhoneticScores | undefined
    const scores = latestScores([...finished, left, read] as (PhoneticScores | undefined)[])
    return { phoneme, phoneticDetailDTOS: [...scores].map(([itemId, score]) => ({ itemId, score })) }
  }

  /** Beyond the last symbol. */
  function submitPhonetic() {
    const { item } = lesson
    if (!item || submission.isFinished) return
    toast('即将进入下一个环节')
    const useTime = Math.floor((performance.now() - enteredAt) / 1000)
    void submission.finish(() => ({ phoneticDetailDTOS: scoresOf(items), phoneme: item.phoneme, useTime }))
  }

  return { submission, submitPhonetic }
}
