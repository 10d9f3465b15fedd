import { reactive } from 'vue'
import { phoneticSubmit, selectPhoneticAll, type PhoneticItem, type PhoneticScores } from '@/api/phonetic'
import { IN_BACKGROUND } from '@/http/http'
import { pageStack, usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useHandIn } from '@/shared/errands/useHandIn'
import { toParameter } from '@/shared/navigation/parameters'
import { groupWorkId, latestScores, unsentScores, withScores } from '../scores'
import type { Lesson } from './useLesson'

const scoresOf = (items: PhoneticItem[]) => items.map(({ id, score }) => ({ itemId: id, score: score ?? null }))

/** Saves the scores whenever the page is left. After the last symbol, hands in the lesson and opens its result. */
export function useSubmission(items: PhoneticItem[], lesson: Pick<Lesson, 'item' | 'resume'>) {
  const page = usePage()
  const enteredAt = performance.now()
  const scoresById = () => new Map(items.map(({ id, score }) => [id, score]))
  /** The scores that the server had when the page was opened or last refreshed. */
  const knownScores = scoresById()
  const isNewlyRead = ({ id, score }: PhoneticItem) => score !== knownScores.get(id)
  // If this is the only page, the app was restarted here. The scores in the page's address may then be older than the server's.
  if (pageStack().length === 1) void refresh().then(lesson.resume)
  // While the child used another app, scores may have been added on another phone.
  let wasHidden = false
  page.onHide(() => (wasHidden = true))
  page.onShow(() => wasHidden && refresh())
  const submission = useHandIn(phoneticSubmit, '音标提交', {
    resultOf: (id) => `/monophthong-learning/monophthong-complete?result=${toParameter(id)}`,
    resumes: true,
    reopens: true,
    progress: items[0] && { workId: groupWorkId(items[0].phoneme), getProgress: scoresSoFar, outlastsWork: true },
  })

  /** Takes over the scores that have changed on the server, except for symbols that are read during the request. */
  async function refresh() {
    // Read the unsent scores before the request: they may be sent and removed from the phone meanwhile, though the answer lacks them.
    const unsent = unsentScores()
    const scoresBefore = scoresById()
    const latestItems = withScores((await selectPhoneticAll(IN_BACKGROUND).catch(() => [])) ?? [], unsent)
    for (const item of reactive(items)) {
      const score = latestItems.find(({ id }) => id === item.id)?.score ?? null
      if (score === null || score === knownScores.get(item.id) || item.score !== scoresBefore.get(item.id)) continue
      item.score = score
      knownScores.set(item.id, score)
    }
  }

  /**
   * Returns the scores of the whole group, as the server may replace its own by them. If the child has read nothing on this page, returns
   * only what the server lacks: it may have newer scores from another phone.
   */
  function scoresSoFar(unsent: unknown, pending: unknown[]): PhoneticScores | undefined {
    const newlyRead = scoresOf(items.filter(isNewlyRead))
    if (!newlyRead.length) return unsent as PhoneticScores | undefined
    const { phoneme } = items[0]!
    const read = { phoneme, phoneticDetailDTOS: newlyRead }
    const group = withScores(items, latestScores([...pending, unsent, read] as (PhoneticScores | undefined)[]))
    return { phoneme, phoneticDetailDTOS: scoresOf(group).filter(({ score }) => score !== null) }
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
