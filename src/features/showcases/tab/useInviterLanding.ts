import { usePage } from '@/phone/pages'
import {
  buildInviterLoginRedirect,
  captureInviterFromPageOptions,
  ELEGANCE_LANDING_PATH,
  getInviterIdFromStorage,
  getLoggedInUserId,
  isUserLoggedInForInviter,
  tryBindTemporaryInviterRelation,
} from '@/shared/account/inviter'
import { useUserStore } from '@/store/user'

/**
 * Invitation links lead to this tab. Gives the step for each show: a guest is sent to sign in,
 * once for as long as the invitation waits, and a parent is bound to whoever invited them.
 * `welcome` shows a signed-in parent what the invitation has promised.
 */
export function useInviterLanding(welcome: () => void) {
  const page = usePage<{ inviterId?: string; scene?: string }>()
  const user = useUserStore()
  let sentToLogin = false
  const opener = captureInviterFromPageOptions(page.query)
  let welcomed = 0

  /** Once for each invitation. The parent's own waits in storage for good, and counts only when its link has opened the page. */
  function welcomeInvited() {
    const waiting = getInviterIdFromStorage()
    const inviterId = opener || (waiting === getLoggedInUserId(user.userInfo) ? 0 : waiting)
    if (!inviterId || inviterId === welcomed || !isUserLoggedInForInviter(user.userInfo)) return
    welcomed = inviterId
    welcome()
  }

  return async function handleInviterEntry() {
    welcomeInvited()
    await user.refreshUserInfo()
    const inviterId = getInviterIdFromStorage()
    if (!inviterId || isUserLoggedInForInviter(user.userInfo)) {
      sentToLogin = false
      if (await tryBindTemporaryInviterRelation(getLoggedInUserId(user.userInfo))) await user.refreshUserInfo()
    } else if (!sentToLogin && page.onTop.value) {
      sentToLogin = true
      void page.open(buildInviterLoginRedirect(ELEGANCE_LANDING_PATH, inviterId))
    }
  }
}
