import { phoneticSubmit, type PhoneticItem } from '@/api/phonetic'
import { toast } from '@/phone/screen'
import { useHandIn } from '@/shared/errands/useHandIn'
import { toParameter } from '@/shared/navigation/parameters'
import { placeOfGroup } from '../scores'

const scoresOf = (items: PhoneticItem[]) => items.map(({ id, score }) => ({ itemId: id, score: score ?? null }))

/** Keeps the scores so far whenever the page is left. The whole lesson is submitted after its last symbol, and leads to its result. */
export function useSubmission(items: PhoneticItem[], current: () => PhoneticItem | undefined) {
  const enteredAt = performance.now()
  const submission = useHandIn(phoneticSubmit, '音标提交', {
    resultOf: (id) => `/monophthong-learning/monophthong-complete?result=${toParameter(id)}`,
    resumes: true,
    halfDone: items[0] && { place: placeOfGroup(items[0].phoneme), state: scoresSoFar },
  })

  function scoresSoFar() {
    const phoneticDetailDTOS = scoresOf(items).filter(({ score }) => score !== null)
    return { phoneticDetailDTOS, phoneme: items[0]!.phoneme }
  }

  /** Beyond the last symbol. */
  function submitPhonetic() {
    const item = current()
    if (!item || submission.isFinished) return
    toast('即将进入下一个环节')
    const useTime = Math.floor((performance.now() - enteredAt) / 1000)
    void submission.finish(() => ({ phoneticDetailDTOS: scoresOf(items), phoneme: item.phoneme, useTime }))
  }

  return { submission, submitPhonetic }
}
