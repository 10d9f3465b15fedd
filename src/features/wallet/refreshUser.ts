import { useUserStore } from '@/store/user'

/** Balance, card and pay password as the server has them now. If it can't say, the record in the store serves. */
export async function refreshUser() {
  await useUserStore()
    .fetchUserInfo()
    .catch(() => {})
}
