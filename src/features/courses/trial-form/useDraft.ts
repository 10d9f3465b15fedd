import { watch } from 'vue'
import { usePage } from '@/phone/pages'
import { getStored, store } from '@/phone/storage'
import { getExperienceOrderFormDraftKey } from '@/shared/account/pendingExperienceOrder'
import { parseDraft, type Draft } from './draft'

const SAVE_AFTER = 400

/** Keeps an order's form on the phone: soon after each change, and when the page is left. */
export function useDraft(orderId: number, present: () => Draft) {
  const page = usePage()
  const key = getExperienceOrderFormDraftKey(orderId)
  /** Until it has been taken up, the form is empty and must not be written over it. */
  let earlier = orderId ? parseDraft(getStored(key)) : undefined
  let ended = !orderId
  let timer: ReturnType<typeof page.after>

  function save() {
    clearTimeout(timer)
    if (!ended && !earlier) store(key, JSON.stringify(present()))
  }

  watch(
    () => JSON.stringify(present()),
    () => {
      clearTimeout(timer)
      timer = page.after(SAVE_AFTER, save)
    },
  )
  page.onHide(save)
  page.onUnload(save)

  return {
    save,
    /** The draft of an earlier visit, once. */
    takeEarlier() {
      const draft = earlier
      earlier = undefined
      return draft
    },
    /** The form has been sent: nothing is kept any more. */
    end: () => void (ended = true),
  }
}
