import { defineStore } from 'pinia'
import { ref } from 'vue'
import { getOssImageUrl } from '@/http/hosts'
import { fieldsOf } from '@/http/fields'
import { prepareForRefusal } from '@/http/login'
import { isTurnedAway } from '@/http/messages'
import { hasUserInfo, session } from '@/http/session'
import { toast } from '@/phone/screen'
import { removeStored } from '@/phone/storage'
import { getUserInfo, type UserProfile } from './account'
import { persist } from './persist'

const DEFAULT_AVATAR = getOssImageUrl('images/default-avatar.png')
const userInfoState = (): UserProfile => ({ userId: -1, name: '', nickname: '', imagePath: DEFAULT_AVATAR })

const isProfile = ({ id, userId, name, nickname, imagePath, phone }: Record<string, unknown>) =>
  Number.isFinite(Number(userId ?? id)) && [name, nickname, imagePath, phone].every((text) => typeof (text ?? '') === 'string')

/** The signed-in parent. */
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

  let asked = 0
  let answered = 0
  /** A profile that was asked for before still bears the old picture. */
  let askedBeforeAvatar = 0

  function setUserAvatar(imagePath: string) {
    userInfo.value.imagePath = imagePath
    askedBeforeAvatar = asked
  }

  async function fetchUserInfo() {
    const asker = session.token()
    const mine = ++asked
    const profile = await getUserInfo()
    // Whoever has signed out meanwhile must not come back, and an older profile not replace a newer one.
    if (session.token() === asker && mine > answered) {
      answered = mine
      setUserInfo(mine > askedBeforeAvatar ? profile : { ...profile, imagePath: userInfo.value.imagePath })
    }
    return userInfo.value
  }

  /** For a page that goes on with the profile it has when the server can't say. */
  async function refreshUserInfo() {
    await fetchUserInfo().catch(() => {})
  }

  /** Before anything is done in the parent's name: a sign-in may have lost their profile. `unanswered` is told when it does not come. */
  async function ensureUserInfo(unanswered?: string) {
    if (!session.token() || hasUserInfo()) return
    const refuse = prepareForRefusal('')
    try {
      await fetchUserInfo()
    } catch (failure) {
      const { data } = fieldsOf(failure)
      if (isTurnedAway(failure)) refuse(fieldsOf(data).code, data)
      else if (unanswered) toast(unanswered)
      throw failure
    }
  }

  return { userInfo, clearUserInfo, fetchUserInfo, refreshUserInfo, ensureUserInfo, setUserInfo, setUserAvatar }
})
