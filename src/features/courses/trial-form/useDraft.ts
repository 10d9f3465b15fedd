import { watch } from 'vue'
import type { PaymentId } from '@/api/payments'
import { usePage } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import { getExperienceOrderFormDraftKey } from '@/shared/account/pendingExperienceOrder'
import { storeForParent } from '@/store/parentData'
import { parseDraft, type Draft } from './draft'

const SAVE_DELAY = 400

/** Returns the stored draft of the order's form, or an empty object. */
export const readDraft = (orderId: PaymentId) => (orderId && parseDraft(getStored(getExperienceOrderFormDraftKey(orderId)))) || {}

/** Stores the form of an order on the phone, shortly after each change and when the user leaves the page. */
export function useDraft(orderId: PaymentId, getDraft: () => Draft) {
  const page = usePage()
  let isEnded = !orderId
  let timer: ReturnType<typeof page.after>

  function save() {
    clearTimeout(timer)
    if (!isEnded) storeForParent(getExperienceOrderFormDraftKey(orderId), JSON.stringify(getDraft()))
  }

  watch(
    () => JSON.stringify(getDraft()),
    () => {
      clearTimeout(timer)
      timer = page.after(SAVE_DELAY, save)
    },
  )
  page.onHide(save)
  page.onUnload(save)

  return {
    save,
    /** Called when the form was sent: nothing is stored from then on. */
    end: () => void (isEnded = true),
  }
}
