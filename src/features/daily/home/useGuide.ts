import { nextTick, shallowRef } from 'vue'
import { updateUserViewStatus } from '@/api/parent'
import type { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { useUserStore } from '@/store/user'

/** Corners of the control that a step shows, in design units. */
const cornersOf = (step: number) => (step === 3 ? 9 : 72)

interface Outcomes {
  /** The parent has seen the guide before. */
  notDue: () => void
  /** The parent has just finished or skipped it. */
  ended: () => void
}

/** Leads a new parent from control to control; what a step shows is marked by the element ids setp1 to setp3. */
export function useGuide({ notDue, ended }: Outcomes) {
  const page = usePage()
  const user = useUserStore()
  const guideShow = shallowRef(false)
  const setp = shallowRef(1)
  const guideInfo = shallowRef({ left: 0, top: 0, width: 0, height: 0, radius: cornersOf(1) })

  function hideGuide() {
    setp.value = 1
    guideShow.value = false
  }

  /** The first step asks the server whether the guide is due; without an answer nothing happens. */
  async function startGuide(visit: Lifetime) {
    const profile = await user.fetchUserInfo().catch(() => undefined)
    if (profile && visit.alive) showStep()
  }

  function showStep() {
    const { id, viewStatus } = user.userInfo
    if (!id || id < 0 || Number(viewStatus) === 1) return notDue()
    page.scrollTo(0)
    const place = page.rect(`#setp${setp.value}`)
    if (!place?.width) return
    const { left, top, width, height } = place
    guideInfo.value = { left, top, width, height, radius: cornersOf(setp.value) }
    guideShow.value = true
  }

  /** The mask is made anew for every step. */
  async function onNext(step: number | '') {
    if (!step) return endGuide()
    guideShow.value = false
    setp.value = step
    await nextTick()
    showStep()
  }

  function endGuide() {
    guideShow.value = false
    ended()
    void updateUserViewStatus()
      .then(user.fetchUserInfo)
      .catch(() => {})
  }

  return { guideShow, setp, guideInfo, hideGuide, startGuide, onNext, onSkip: endGuide }
}
