import { phoneticSubmit, phoneticSubmitStudyOut, type PhoneticItem } from '@/api/phonetic'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { toParameter } from '@/shared/navigation/parameters'

const scoresOf = (items: PhoneticItem[]) => items.map(({ id, score }) => ({ itemId: id, score: score ?? null }))

/** Sends the scores so far whenever the page closes. The answer submits the whole lesson and leads to its result. */
export function useSubmission(items: PhoneticItem[], current: () => PhoneticItem | undefined) {
  const page = usePage()
  const enteredAt = Date.now()
  /** Stored already, though the result may still have to be opened. */
  let recordId: number | undefined

  page.onUnload(function phoneticSubmitStudyOutFun() {
    const item = current()
    if (!item) return
    const phoneticDetailDTOS = scoresOf(items).filter(({ score }) => score !== null)
    phoneticSubmitStudyOut({ phoneticDetailDTOS, phoneme: item.phoneme }).catch((error: unknown) => console.error('scores not kept', error))
  })

  return useSubmitOnce(async () => {
    const item = current()
    if (!item) return
    toast('即将进入下一个环节')
    try {
      const useTime = Math.floor((Date.now() - enteredAt) / 1000)
      recordId ??= await phoneticSubmit({ phoneticDetailDTOS: scoresOf(items), phoneme: item.phoneme, useTime })
      await page.replace(`/monophthong-learning/monophthong-complete?result=${toParameter(recordId)}`)
    } catch (error) {
      console.error('not submitted', error)
      if (page.alive) toast('提交失败')
    }
  })
}
