import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import {
  captureInviterFromPageOptions,
  getInviterIdFromStorage,
  getLoggedInUserId,
  isUserLoggedInForInviter,
  tryBindTemporaryInviterRelation,
} from '@/shared/account/inviter'
import { resolvePendingExperienceOrderId, setPendingExperienceOrderSubmit } from '@/shared/account/pendingExperienceOrder'
import { onResolved } from '@/shared/errands/onResolved'
import { handleTasksAfterLogin } from '@/shared/tasks/tasks'
import { useTokenStore } from '@/store/token'
import { useUserStore } from '@/store/user'
import { checkAppUpdate, type Updater } from '../overlays/checkAppUpdate'
import { useSignStatus } from '../useSignStatus'
import { PENDING_INFO_DELAY, runHomeSteps, SIGNIN_DIALOG_DELAY } from './homeSteps'
import { useGuide } from './useGuide'
import { useStudyFigures } from './useStudyFigures'

const HOME = '/pages/index/index'
const FEATURES_TIMEOUT = 3000

export type Home = ReturnType<typeof useHome>

/** Resolves when the browser has drawn the next frame. */
const whenFrameDrawn = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

/**
 * The state and the actions of both home pages. Both tell the server who has invited the parent, and ask the parent for their region if
 * it is unknown. With `regionFirst`, the page asks for the region first, and tells the server when the parent has answered.
 */
export function useHome({ regionFirst = false } = {}) {
  const page = usePage<{ inviterId?: string; scene?: string }>()
  const user = useUserStore()
  const token = useTokenStore()

  const { signStatus, loadSignStatus, clearSignStatus } = useSignStatus()
  const { booklist, book, today, learningStats, loadFigures, clearFigures } = useStudyFigures()
  /** Whether the page has been drawn once. Until then, it sends no requests, so that it appears sooner. */
  const isDrawn = shallowRef(false)
  const updateApp = shallowRef<Updater | null>(null)
  const originalAnimationEnabled = ref(false)
  /** Whether the server has said which video features to show, or has taken too long. */
  const hasFinalFeatures = shallowRef(false)
  const showSigninDialog = shallowRef(false)
  const showRegionDialog = shallowRef(false)
  const showPendingInfoDialog = shallowRef(false)
  let pendingExperienceOrderId = ''

  /** Ends when the page is shown again, when the parent changes or when the page closes. */
  let visit = new Lifetime()
  page.onUnload(() => visit.end())

  const parentId = computed(() => getLoggedInUserId(user.userInfo))
  /** State of the textbook's title. For a parent, "未选择教材" appears only when the server has said that there is no textbook. */
  const bookState = computed(() => (booklist.value.bookId || !parentId.value ? 'loaded' : book.state))
  const isHomeUserLoggedIn = () => !!token.updateNowTime().validToken && isUserLoggedInForInviter(user.userInfo)

  /* Daily sign-in. */

  const openSigninDialogIfDue = () => void (showSigninDialog.value = !signStatus.value.signedToday)

  function onSignInSuccess() {
    signStatus.value.signedToday = true
    toast('签到成功', { icon: 'success', duration: 2000 })
    showSigninDialog.value = false
    void loadSignStatus()
  }

  const { guideShow, setp, guideInfo, hideGuide, startGuide, onNext, onSkip } = useGuide({
    onSeenBefore: () => void visit.after(SIGNIN_DIALOG_DELAY, openSigninDialogIfDue),
    onEnd() {
      openSigninDialogIfDue()
      if (!regionFirst && !user.userInfo.cityName) showRegionDialog.value = true
    },
  })

  /* The reminder of a paid trial lesson whose form was not filled in. */

  async function checkPendingExperienceInfo() {
    if (showRegionDialog.value) return
    const current = visit
    const orderId = await resolvePendingExperienceOrderId()
    if (!orderId || !current.alive) return
    pendingExperienceOrderId = orderId
    showPendingInfoDialog.value = true
  }

  function handlePendingInfoConfirm() {
    setPendingExperienceOrderSubmit(pendingExperienceOrderId)
    showPendingInfoDialog.value = false
    void page.open(`/pkg-extra/course-goods/order-submit?orderId=${encodeURIComponent(pendingExperienceOrderId)}&required=1`)
  }

  /* The parent's region, and who has invited them. */

  /** Whether to tell the server about the inviter when the parent has chosen their region. */
  let bindsAfterRegion = false
  /** Whether a guest has opened the link of an invitation and must still be sent to the login page. */
  let isInvitedGuest = !!captureInviterFromPageOptions(page.query) && !isHomeUserLoggedIn()

  async function bindInviterRelationIfNeeded() {
    await tryBindTemporaryInviterRelation(parentId.value)
  }

  async function bindInviterAndAskRegion() {
    if (regionFirst && !user.userInfo.cityName) {
      const inviterId = getInviterIdFromStorage()
      bindsAfterRegion = !!inviterId && inviterId !== parentId.value
      showRegionDialog.value = true
      return
    }
    bindsAfterRegion = false
    const current = visit
    await bindInviterRelationIfNeeded()
    const { cityName, viewStatus } = user.userInfo
    if (current.alive && !cityName && viewStatus) showRegionDialog.value = true
  }

  function handleRegionCompleted() {
    showRegionDialog.value = false
    visit.after(PENDING_INFO_DELAY, () => void checkPendingExperienceInfo())
    if (bindsAfterRegion) void bindInviterRelationIfNeeded()
    bindsAfterRegion = false
  }

  /* What happens whenever the page is shown. */

  function clearParentData() {
    clearFigures()
    clearSignStatus()
    hideGuide()
    showSigninDialog.value = showRegionDialog.value = showPendingInfoDialog.value = false
  }
  watch(
    parentId,
    () => {
      visit.end()
      clearParentData()
    },
    { flush: 'sync' },
  )

  function handleGuest() {
    clearParentData()
    if (isInvitedGuest) void page.open(`/pages/login/index?redirect=${encodeURIComponent(HOME)}`)
    isInvitedGuest = false
  }

  page.onShow(async () => {
    visit.end()
    const current = (visit = new Lifetime())
    await whenFrameDrawn()
    isDrawn.value = true
    if (!current.alive) return
    void runHomeSteps(
      {
        checkAppUpdate() {
          const checked = checkAppUpdate(updateApp, originalAnimationEnabled)
          void Promise.race([checked, page.pause(FEATURES_TIMEOUT)]).then(() => (hasFinalFeatures.value = true))
        },
        hideGuide,
        isSignedIn: isHomeUserLoggedIn,
        handleGuest,
        loadTextbook: book.reload,
        startGuide: () => void startGuide(current),
        hidePendingInfo: () => void (showPendingInfoDialog.value = false),
        checkPendingInfo: () => void checkPendingExperienceInfo(),
        finishLoginTasks: () => void handleTasksAfterLogin(),
        bindInviterAndAskRegion,
        loadFigures: () => loadFigures(current),
        loadSignStatus: () => void loadSignStatus(),
      },
      current,
    )
  })
  // Today's figures change when finished work reaches the server, for example after an outage.
  onResolved(() => isHomeUserLoggedIn() && loadFigures(visit))
  page.onShare(() => ({ title: '快来和我一起在Lumetta学习英语吧', path: HOME }))

  return reactive({
    isDrawn,
    booklist,
    bookState,
    reloadBook: book.reload,
    today,
    learningStats,
    originalAnimationEnabled,
    hasFinalFeatures,
    signStatus,
    showSigninDialog,
    showRegionDialog,
    showPendingInfoDialog,
    guideShow,
    setp,
    guideInfo,
    onNext,
    onSkip,
    onSignInSuccess,
    closeSignIn: () => void (showSigninDialog.value = false),
    handleRegionCompleted,
    handlePendingInfoConfirm,
    closePendingInfo: () => void (showPendingInfoDialog.value = false),
    setUpdateApp: (updater: unknown) => void (updateApp.value = updater as Updater | null),
  })
}
