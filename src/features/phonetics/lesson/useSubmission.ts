import { phoneticSubmit, phoneticSubmitStudyOut, type PhoneticItem } from '@/api/phonetic'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useHandIn } from '@/shared/errands/useHandIn'
import { toParameter } from '@/shared/navigation/parameters'

const scoresOf = (items: PhoneticItem[]) => items.map(({ id, score }) => ({ itemId: id, score: score ?? null }))

/** Sends the scores so far whenever the page closes. The whole lesson is submitted after its last symbol, and leads to its result. */
export function useSubmission(items: PhoneticItem[], current: () => PhoneticItem | undefined) {
  const page = usePage()
  const enteredAt = performance.now()
  const submission = useHandIn(phoneticSubmit, '音标提交', {
    resultOf: (id) => `/monophthong-learning/monophthong-complete?result=${toParameter(id)}`,
    resumes: true,
  })

  page.onUnload(function phoneticSubmitStudyOutFun() {
    const item = current()
    if (!item) return
    const phoneticDetailDTOS = scoresOf(items).filter(({ score }) => score !== null)
    phoneticSubmitStudyOut({ phoneticDetailDTOS, phoneme: item.phoneme }).catch((error: unknown) => console.error('scores not kept', error))
  })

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
