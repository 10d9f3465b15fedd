import { useUserStore } from '@/store/user'

export { isUserLoggedInForPendingCheck as isUserLoggedIn } from '@/shared/account/pendingExperienceOrder'

/** When the server does not answer, the page goes on with the profile it has. */
export async function refreshProfile() {
  await useUserStore()
    .fetchUserInfo()
    .catch(() => {})
}
