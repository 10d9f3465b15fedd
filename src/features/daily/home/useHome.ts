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
import { PENDING_INFO_DELAY, runDailyRoutine, SIGN_IN_DELAY } from './dailyRoutine'
import { useGuide } from './useGuide'
import { useStudyFigures } from './useStudyFigures'

const HOME = '/pages/index/index'
const LONGEST_WAIT_FOR_TILES = 3000

export type Home = ReturnType<typeof useHome>

/** The next picture of the screen is drawn: now there is time for what it did not need. */
const nextFrame = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

/**
 * What both home pages know and do. With `regionFirst` a parent without a city names it on every
 * show, and an inviter is bound only after that.
 */
export function useHome({ regionFirst = false } = {}) {
  const page = usePage<{ inviterId?: string; scene?: string }>()
  const user = useUserStore()
  const token = useTokenStore()

  const { signStatus, loadSignStatus, forgetSignStatus } = useSignStatus()
  const { booklist, book, today, learningStats, loadFigures, forgetFigures } = useStudyFigures()
  /** The page itself is seen before anything is asked of the server. */
  const drawn = shallowRef(false)
  const updateApp = shallowRef<Updater | null>(null)
  const originalAnimationEnabled = ref(false)
  /** The server has said which tiles it switches on, or takes too long. */
  const featuresSettled = shallowRef(false)
  const showSigninDialog = shallowRef(false)
  const showRegionDialog = shallowRef(false)
  const showPendingInfoDialog = shallowRef(false)
  let pendingExperienceOrderId = ''

  /** From one show to the next. */
  let visit = new Lifetime()
  page.onUnload(() => visit.end())

  const parentId = computed(() => getLoggedInUserId(user.userInfo))
  /** Until the server has said so, nobody reads that a parent has no textbook. */
  const bookState = computed(() => (booklist.value.bookId || !parentId.value ? 'loaded' : book.state))
  const isHomeUserLoggedIn = () => !!token.updateNowTime().validToken && isUserLoggedInForInviter(user.userInfo)

  /* Daily sign-in. */

  const offerSignIn = () => void (showSigninDialog.value = !signStatus.value.signedToday)

  function onSignInSuccess() {
    signStatus.value.signedToday = true
    toast('签到成功', { icon: 'success', duration: 2000 })
    showSigninDialog.value = false
    void loadSignStatus()
  }

  const { guideShow, setp, guideInfo, hideGuide, startGuide, onNext, onSkip } = useGuide({
    notDue: () => void visit.after(SIGN_IN_DELAY, offerSignIn),
    ended() {
      offerSignIn()
      if (!regionFirst && !user.userInfo.cityName) showRegionDialog.value = true
    },
  })

  /* A paid trial lesson whose form is missing. */

  async function checkPendingExperienceInfo() {
    if (showRegionDialog.value) return
    const asked = visit
    const orderId = await resolvePendingExperienceOrderId()
    if (!orderId || !asked.alive) return
    pendingExperienceOrderId = orderId
    showPendingInfoDialog.value = true
  }

  function handlePendingInfoConfirm() {
    setPendingExperienceOrderSubmit(pendingExperienceOrderId)
    showPendingInfoDialog.value = false
    void page.open(`/pkg-extra/course-goods/order-submit?orderId=${encodeURIComponent(pendingExperienceOrderId)}&required=1`)
  }

  /* Where the parent lives, and who invited them. */

  let regionThenBind = false
  /** A guest who came by an invitation is asked to sign in, once. */
  let invitedGuest = !!captureInviterFromPageOptions(page.query) && !isHomeUserLoggedIn()

  async function bindInviterRelationIfNeeded() {
    await tryBindTemporaryInviterRelation(parentId.value)
  }

  async function settleOrigin() {
    if (regionFirst && !user.userInfo.cityName) {
      const inviterId = getInviterIdFromStorage()
      regionThenBind = !!inviterId && inviterId !== parentId.value
      showRegionDialog.value = true
      return
    }
    regionThenBind = false
    const bound = visit
    await bindInviterRelationIfNeeded()
    const { cityName, viewStatus } = user.userInfo
    if (bound.alive && !cityName && viewStatus) showRegionDialog.value = true
  }

  function handleRegionCompleted() {
    showRegionDialog.value = false
    visit.after(PENDING_INFO_DELAY, () => void checkPendingExperienceInfo())
    if (regionThenBind) void bindInviterRelationIfNeeded()
    regionThenBind = false
  }

  /* Each show. */

  /** Nothing of a parent stays for the next one, nor for a guest. */
  function forgetParent() {
    forgetFigures()
    forgetSignStatus()
    hideGuide()
    showSigninDialog.value = showRegionDialog.value = showPendingInfoDialog.value = false
  }
  watch(
    parentId,
    () => {
      visit.end()
      forgetParent()
    },
    { flush: 'sync' },
  )

  function receiveGuest() {
    forgetParent()
    if (invitedGuest) void page.open(`/pages/login/index?redirect=${encodeURIComponent(HOME)}`)
    invitedGuest = false
  }

  page.onShow(async () => {
    visit.end()
    const current = (visit = new Lifetime())
    await nextFrame()
    drawn.value = true
    if (!current.alive) return
    void runDailyRoutine(
      {
        checkAppUpdate() {
          const checked = checkAppUpdate(updateApp, originalAnimationEnabled)
          void Promise.race([checked, page.pause(LONGEST_WAIT_FOR_TILES)]).then(() => (featuresSettled.value = true))
        },
        hideGuide,
        isSignedIn: isHomeUserLoggedIn,
        receiveGuest,
        settleTextbook: book.reload,
        startGuide: () => void startGuide(current),
        hidePendingInfo: () => void (showPendingInfoDialog.value = false),
        checkPendingInfo: () => void checkPendingExperienceInfo(),
        finishLoginTasks: () => void handleTasksAfterLogin(),
        settleOrigin,
        loadFigures: () => loadFigures(current),
        loadSignStatus: () => void loadSignStatus(),
      },
      current,
    )
  })
  // What a child has just done, or did yesterday without a network, may count only now.
  onResolved(() => isHomeUserLoggedIn() && loadFigures(visit))
  page.onShare(() => ({ title: '快来和我一起在Lumetta学习英语吧', path: HOME }))

  return reactive({
    drawn,
    booklist,
    bookState,
    findBook: book.reload,
    today,
    learningStats,
    originalAnimationEnabled,
    featuresSettled,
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
    keepUpdater: (updater: unknown) => void (updateApp.value = updater as Updater | null),
  })
}
