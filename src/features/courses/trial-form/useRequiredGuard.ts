import { reactive } from 'vue'
import { getUnfilledExperienceCourseOrders } from '@/api/parent'
import { PayOrderStatus, type PaymentId } from '@/api/payments'
import { usePage } from '@/phone/pages'
import { modal, toast } from '@/phone/screen'
import {
  clearPendingExperienceOrderSubmit,
  clearUnfilledExperienceOrderCache,
  findExperienceOrder,
} from '@/shared/account/pendingExperienceOrder'
import { useSwipeBackGuard } from '@/shared/navigation/useSwipeBackGuard'

const showRequiredTip = () =>
  modal({ title: '提示', content: '请先完成基本信息填写，以便为您匹配合适的老师', confirmText: '我知道了', cancelText: false })

/** The statuses of orders that accept a form. Unpaid is one of them: the server learns of a payment a little later than the phone. */
const STATUSES_WITH_FORM = [PayOrderStatus.Unpaid, PayOrderStatus.Paid]

/**
 * Whether the server still needs a form for the order. It doesn't if it has one, for example because only its reply was lost, nor after a
 * refund, nor if the order belongs to another parent.
 */
async function needsForm(orderId: PaymentId) {
  const order = await findExperienceOrder(orderId)
  if (order?.experienceOrderRemark?.gradeId) return false
  if (order && STATUSES_WITH_FORM.includes(order.status)) return true
  return (await getUnfilledExperienceCourseOrders()).includes(String(orderId))
}

/**
 * Keeps the parent on the page until they have sent the form: going back shows a message instead. If `canSend` then resolves with false,
 * the parent can go back all the same, as they would be stuck. `touchListeners` must be added to the page's content, so that a swipe back
 * is noticed.
 */
export function useRequiredGuard(orderId: PaymentId, isRequired: boolean, canSend: () => Promise<boolean>) {
  const page = usePage()
  const swipe = useSwipeBackGuard(refuseToLeave)

  /** Shows the message. Also checks again whether the form is needed: the last check may have failed or be outdated. */
  async function refuseToLeave() {
    void guard.check()
    await showRequiredTip()
    if (!(await canSend())) guard.release()
  }

  const guard = reactive({
    isActive: isRequired,
    touchListeners: { touchstart: swipe.onTouchStart, touchend: swipe.onTouchEnd },
    release() {
      guard.isActive = false
      swipe.deactivate()
    },
    /** Asks the server whether it still needs the form. If it doesn't, lets the parent leave. */
    async check() {
      if (!guard.isActive || (await needsForm(orderId).catch(() => true)) || !page.alive) return
      guard.release()
      // The home tab must not ask for the form again.
      clearPendingExperienceOrderSubmit()
      clearUnfilledExperienceOrderCache()
      toast('该订单无需填写信息')
    },
  })

  page.onShow(() => {
    if (!guard.isActive) return
    swipe.activate()
    void guard.check()
  })
  page.onBackPress(() => {
    if (guard.isActive) void refuseToLeave()
    return guard.isActive
  })
  return guard
}
