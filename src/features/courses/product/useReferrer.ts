import { computed, reactive, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'
import {
  captureInviterFromPageOptions,
  getInviterIdFromStorage,
  getLoggedInUserId,
  isInviteEndTimeExpired,
  tryBindTemporaryInviterRelation,
} from '@/shared/account/inviter'
import { isUserLoggedInForPendingCheck as isUserLoggedIn } from '@/shared/account/pendingExperienceOrder'
import { useUserStore } from '@/store/user'

const NON_MEMBER_ROLE = 1

export type Referrer = ReturnType<typeof useReferrer>

/**
 * The person who recommended the course: the owner of the link or QR code that led here, an inviter whom the server already knows, or a
 * person whose phone number the parent types.
 */
export function useReferrer() {
  const page = usePage<{ inviterId?: string; scene?: string }>()
  const user = useUserStore()
  const inviterId = shallowRef(captureInviterFromPageOptions(page.query) || getInviterIdFromStorage())
  /** False for the parent's own link, which they may open before they share it. */
  const enteredViaInviterLink = computed(() => !!inviterId.value && inviterId.value !== getLoggedInUserId(user.userInfo))
  const typedPhone = shallowRef('')

  /** Whether the pay panel shows the referrer. Orders of members have none. */
  const isShown = computed(() => Number(user.userInfo.roleId) === NON_MEMBER_ROLE)
  const boundPhone = computed(() => user.userInfo.invitePhone?.trim() ?? '')
  const boundName = computed(() => user.userInfo.inviteName?.trim() ?? '')
  /** Whether the referrer is already known, so that the parent can't type another one. */
  const isReadonly = computed(
    () => enteredViaInviterLink.value || (!!(boundPhone.value || boundName.value) && !isInviteEndTimeExpired(user.userInfo.endTime)),
  )

  async function bindInviter() {
    await tryBindTemporaryInviterRelation(getLoggedInUserId(user.userInfo))
    await user.refreshUserInfo()
  }

  /** Records the inviter on the server. For a guest, the inviter stays stored until the page is shown after the login. */
  async function handleInviterEntry() {
    if (!getInviterIdFromStorage()) return
    inviterId.value = getInviterIdFromStorage()
    if (!isUserLoggedIn()) return
    await user.refreshUserInfo()
    await bindInviter()
  }

  async function prepareInviterForPay() {
    inviterId.value = getInviterIdFromStorage() || inviterId.value
    if (isShown.value && enteredViaInviterLink.value) await bindInviter()
  }

  page.onShow(handleInviterEntry)

  return reactive({
    isShown,
    isReadonly,
    boundPhone,
    boundName,
    typedPhone,
    /** The typed phone number, or empty if the panel has no field for it. */
    phoneToCheck: computed(() => (isShown.value && !isReadonly.value ? typedPhone.value : '')),
    /** The phone number that the order contains. */
    orderPhone: computed(() => (!isShown.value ? '' : isReadonly.value ? boundPhone.value : typedPhone.value)),
    prepareInviterForPay,
  })
}
