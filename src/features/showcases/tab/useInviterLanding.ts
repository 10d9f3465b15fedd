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
 */
export function useInviterLanding() {
  const page = usePage<{ inviterId?: string; scene?: string }>()
  const user = useUserStore()
  let sentToLogin = false
  captureInviterFromPageOptions(page.query)

  return async function handleInviterEntry() {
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
