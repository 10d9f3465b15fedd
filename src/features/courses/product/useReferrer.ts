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

const NOT_A_MEMBER = 1

export type Referrer = ReturnType<typeof useReferrer>

/** Who recommended the course: the one whose link or code led here, the one bound earlier, or one whose phone the parent types. */
export function useReferrer() {
  const page = usePage<{ inviterId?: string; scene?: string }>()
  const user = useUserStore()
  const inviterId = shallowRef(captureInviterFromPageOptions(page.query) || getInviterIdFromStorage())
  /** A parent's own link, which they may look at before they share it, names nobody. */
  const enteredViaInviterLink = computed(() => !!inviterId.value && inviterId.value !== getLoggedInUserId(user.userInfo))
  const typedPhone = shallowRef('')

  /** Only a parent who is no member yet is asked for one. */
  const isAsked = computed(() => Number(user.userInfo.roleId) === NOT_A_MEMBER)
  const boundPhone = computed(() => user.userInfo.invitePhone?.trim() ?? '')
  const boundName = computed(() => user.userInfo.inviteName?.trim() ?? '')
  const isFixed = computed(
    () => enteredViaInviterLink.value || (!!(boundPhone.value || boundName.value) && !isInviteEndTimeExpired(user.userInfo.endTime)),
  )

  async function bind() {
    await tryBindTemporaryInviterRelation(getLoggedInUserId(user.userInfo))
    await user.refreshUserInfo()
  }

  /** A guest's referrer waits in storage for a later show. */
  async function handleInviterEntry() {
    if (!getInviterIdFromStorage()) return
    inviterId.value = getInviterIdFromStorage()
    if (!isUserLoggedIn()) return
    await user.refreshUserInfo()
    await bind()
  }

  async function prepareInviterForPay() {
    inviterId.value = getInviterIdFromStorage() || inviterId.value
    if (isAsked.value && enteredViaInviterLink.value) await bind()
  }

  page.onShow(handleInviterEntry)

  return reactive({
    isAsked,
    isFixed,
    boundPhone,
    boundName,
    typedPhone,
    /** What the parent has typed, where that counts. */
    ownEntry: computed(() => (isAsked.value && !isFixed.value ? typedPhone.value : '')),
    /** What the order names. */
    orderPhone: computed(() => (!isAsked.value ? '' : isFixed.value ? boundPhone.value : typedPhone.value)),
    prepareInviterForPay,
  })
}
