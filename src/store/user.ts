import { defineStore } from 'pinia'
import { ref } from 'vue'
import { getOssImageUrl } from '@/http/hosts'
import { fieldsOf } from '@/http/fields'
import { createExpiredLoginHandler } from '@/http/login'
import { isBlockedByExpiredLogin } from '@/http/messages'
import { hasUserInfo, session } from '@/http/session'
import { toast } from '@/phone/screen'
import { removeStored } from '@/phone/storage'
import { getUserInfo, type UserProfile } from './account'
import { persist } from './persist'

const DEFAULT_AVATAR = getOssImageUrl('images/default-avatar.png')
const userInfoState = (): UserProfile => ({ userId: -1, name: '', nickname: '', imagePath: DEFAULT_AVATAR })

const isProfile = ({ id, userId, name, nickname, imagePath, phone }: Record<string, unknown>) =>
  Number.isFinite(Number(userId ?? id)) && [name, nickname, imagePath, phone].every((text) => typeof (text ?? '') === 'string')

/** The profile of the signed-in parent. */
export const useUserStore = defineStore('user', () => {
  const userInfo = ref(userInfoState())
  persist('user', 'userInfo', userInfo, isProfile)

  function clearUserInfo() {
    removeStored('user')
    userInfo.value = userInfoState()
  }

  function setUserInfo(profile: UserProfile) {
    userInfo.value = { ...profile, imagePath: profile.imagePath || DEFAULT_AVATAR }
  }

  /* Requests for the profile are numbered, as a later request may be answered first. */
  let lastRequest = 0
  let lastAnswered = 0
  /** The last request before the avatar was changed. The answers to this one and earlier ones may still have the old picture. */
  let lastBeforeAvatar = 0

  function setUserAvatar(imagePath: string) {
    userInfo.value.imagePath = imagePath
    lastBeforeAvatar = lastRequest
  }

  /** Loads the profile of the signed-in parent. Rejects if the request fails. */
  async function fetchUserInfo() {
    const token = session.token()
    const request = ++lastRequest
    const profile = await getUserInfo()
    // Ignore the answer if the parent has signed out meanwhile, or if a later request was answered first.
    if (session.token() === token && request > lastAnswered) {
      lastAnswered = request
      setUserInfo(request > lastBeforeAvatar ? profile : { ...profile, imagePath: userInfo.value.imagePath })
    }
    return userInfo.value
  }

  /** Loads the profile again. Never rejects: if the request fails, the old profile stays. */
  async function refreshUserInfo() {
    await fetchUserInfo().catch(() => {})
  }

  /**
   * Loads the profile if it is missing because it failed to load after the sign-in. Call this before a request that needs the
   * parent's id.
   *
   * Rejects if the profile does not load. If the login has expired, the parent is signed out. Otherwise, `unansweredText` is shown as a
   * toast, if given.
   */
  async function ensureUserInfo(unansweredText?: string) {
    if (!session.token() || hasUserInfo()) return
    // The url is left empty: for the profile's url, the handler ignores an expired login, as pages load the profile for guests, too.
    const handleExpiredLogin = createExpiredLoginHandler('')
    try {
      await fetchUserInfo()
    } catch (failure) {
      const { data } = fieldsOf(failure)
      if (isBlockedByExpiredLogin(failure)) handleExpiredLogin(fieldsOf(data).code, data)
      else if (unansweredText) toast(unansweredText)
      throw failure
    }
  }

  return { userInfo, clearUserInfo, fetchUserInfo, refreshUserInfo, ensureUserInfo, setUserInfo, setUserAvatar }
})
