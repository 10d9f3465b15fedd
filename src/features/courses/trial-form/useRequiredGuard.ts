import { usePage } from '@/phone/pages'
import { modal } from '@/phone/screen'
import { useSwipeBackGuard } from '@/shared/navigation/useSwipeBackGuard'

const showRequiredTip = () =>
  modal({ title: '提示', content: '请先完成基本信息填写，以便为您匹配合适的老师', confirmText: '我知道了', cancelText: false })

/** Refuses the back press and the swipe until `release`. `touches` are the listeners of the page's content. */
export function useRequiredGuard(required: boolean) {
  const page = usePage()
  const swipe = useSwipeBackGuard(showRequiredTip)
  let holds = required

  page.onShow(() => holds && swipe.activate())
  page.onBackPress(() => {
    if (holds) void showRequiredTip()
    return holds
  })

  return {
    touches: { touchstart: swipe.onTouchStart, touchend: swipe.onTouchEnd },
    release() {
      holds = false
      swipe.deactivate()
    },
  }
}
