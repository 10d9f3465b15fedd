import { watch } from 'vue'
import type { PaymentId } from '@/api/payments'
import { usePage } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import { getExperienceOrderFormDraftKey } from '@/shared/account/pendingExperienceOrder'
import { storeForParent } from '@/store/parentData'
import { parseDraft, type Draft } from './draft'

const SAVE_AFTER = 400

/** What an earlier visit has left of the order's form. */
export const earlierDraft = (orderId: PaymentId) => (orderId && parseDraft(getStored(getExperienceOrderFormDraftKey(orderId)))) || {}

/** Keeps an order's form on the phone: soon after each change, and when the page is left. */
export function useDraft(orderId: PaymentId, present: () => Draft) {
  const page = usePage()
  let ended = !orderId
  let timer: ReturnType<typeof page.after>

  function save() {
    clearTimeout(timer)
    if (!ended) storeForParent(getExperienceOrderFormDraftKey(orderId), JSON.stringify(present()))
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
    /** The form has been sent: nothing is kept any more. */
    end: () => void (ended = true),
  }
}
