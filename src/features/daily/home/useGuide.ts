import { nextTick, shallowRef } from 'vue'
import { updateUserViewStatus } from '@/api/parent'
import type { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { useUserStore } from '@/store/user'

/** Returns the corner radius of the control that a step explains, in design units. */
const radiusOf = (step: number) => (step === 3 ? 9 : 72)

interface GuideHandlers {
  /** Called in place of the guide if the parent has seen it before. */
  onSeenBefore: () => void
  /** Called when the parent has finished or skipped the guide. */
  onEnd: () => void
}

/** The guide for new parents. It explains three controls of the home page, which have the element ids `setp1` to `setp3`. */
export function useGuide({ onSeenBefore, onEnd }: GuideHandlers) {
  const page = usePage()
  const user = useUserStore()
  const guideShow = shallowRef(false)
  const setp = shallowRef(1)
  const guideInfo = shallowRef({ left: 0, top: 0, width: 0, height: 0, radius: radiusOf(1) })

  function hideGuide() {
    setp.value = 1
    guideShow.value = false
  }

  /** Asks the server whether the parent has seen the guide, and shows the first step if not. Without an answer, nothing happens. */
  async function startGuide(visit: Lifetime) {
    const profile = await user.fetchUserInfo().catch(() => undefined)
    if (profile && visit.alive) showStep()
  }

  function showStep() {
    const { id, viewStatus } = user.userInfo
    if (!id || id < 0 || Number(viewStatus) === 1) return onSeenBefore()
    page.scrollTo(0)
    const control = page.rect(`#setp${setp.value}`)
    if (!control?.width) return
    const { left, top, width, height } = control
    guideInfo.value = { left, top, width, height, radius: radiusOf(setp.value) }
    guideShow.value = true
  }

  /** Shows the next step, or ends the guide if `step` is empty. */
  async function onNext(step: number | '') {
    if (!step) return endGuide()
    guideShow.value = false
    setp.value = step
    await nextTick()
    showStep()
  }

  function endGuide() {
    guideShow.value = false
    onEnd()
    void updateUserViewStatus()
      .then(user.fetchUserInfo)
      .catch(() => {})
  }

  return { guideShow, setp, guideInfo, hideGuide, startGuide, onNext, onSkip: endGuide }
}
