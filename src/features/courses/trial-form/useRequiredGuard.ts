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

/** The server learns of a payment a little later than the phone. */
const TAKES_FORM = [PayOrderStatus.Unpaid, PayOrderStatus.Paid]

/** Whether the order still takes a form: one that was refunded doesn't, nor does another parent's. */
async function takesForm(orderId: PaymentId) {
  if ((await getUnfilledExperienceCourseOrders()).includes(String(orderId))) return true
  const order = await findExperienceOrder(orderId)
  return !!order && TAKES_FORM.includes(order.status)
}

/** Refuses the back press and the swipe until `release`. `touches` are the listeners of the page's content. */
export function useRequiredGuard(orderId: PaymentId, required: boolean) {
  const page = usePage()
  const swipe = useSwipeBackGuard(refuse)

  /** What the last check could not find out, or what has changed since, must not hold the parent for good. */
  function refuse() {
    void guard.check()
    return showRequiredTip()
  }

  const guard = reactive({
    holds: required,
    touches: { touchstart: swipe.onTouchStart, touchend: swipe.onTouchEnd },
    release() {
      guard.holds = false
      swipe.deactivate()
    },
    /** Nobody is held at a form that can't be sent. */
    async check() {
      if (!guard.holds || (await takesForm(orderId).catch(() => true)) || !page.alive) return
      guard.release()
      // Nor does the home tab ask for it again.
      clearPendingExperienceOrderSubmit()
      clearUnfilledExperienceOrderCache()
      toast('该订单无需填写信息')
    },
  })

  page.onShow(() => {
    if (!guard.holds) return
    swipe.activate()
    void guard.check()
  })
  page.onBackPress(() => {
    if (guard.holds) void refuse()
    return guard.holds
  })
  return guard
}
