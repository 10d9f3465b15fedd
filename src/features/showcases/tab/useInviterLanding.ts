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
 * Handles invitation links, which open this tab. Returns a function to call whenever the page shows. It sends an invited guest to the
 * login page once, and tells the server who has invited a signed-in parent. `welcome` shows the parent what they were invited to.
 */
export function useInviterLanding(welcome: () => void) {
  const page = usePage<{ inviterId?: string; scene?: string }>()
  const user = useUserStore()
  let wasSentToLogin = false
  const linkInviterId = captureInviterFromPageOptions(page.query)
  let welcomedInviterId = 0

  /**
   * Calls `welcome` once for each inviter. Parents who open their own invitation link are welcomed, too. The phone then keeps their own id
   * as the inviter's: it is ignored when this page is opened without a link.
   */
  function welcomeInvited() {
    const storedInviterId = getInviterIdFromStorage()
    const inviterId = linkInviterId || (storedInviterId === getLoggedInUserId(user.userInfo) ? 0 : storedInviterId)
    if (!inviterId || inviterId === welcomedInviterId || !isUserLoggedInForInviter(user.userInfo)) return
    welcomedInviterId = inviterId
    welcome()
  }

  return async function handleInviterEntry() {
    welcomeInvited()
    await user.refreshUserInfo()
    const inviterId = getInviterIdFromStorage()
    if (!inviterId || isUserLoggedInForInviter(user.userInfo)) {
      wasSentToLogin = false
      if (await tryBindTemporaryInviterRelation(getLoggedInUserId(user.userInfo))) await user.refreshUserInfo()
    } else if (!wasSentToLogin && page.onTop.value) {
      wasSentToLogin = true
      void page.open(buildInviterLoginRedirect(ELEGANCE_LANDING_PATH, inviterId))
    }
  }
}
