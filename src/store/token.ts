import { defineStore } from 'pinia'
import { computed, ref, watch } from 'vue'
import { hasUserInfo, session } from '@/http/session'
import { toast } from '@/phone/screen'
import { getStored, removeStored, store } from '@/phone/storage'
import * as account from './account'
import { isDoubleTokenRes, isSingleTokenRes, type DoubleToken, type LoginToken } from './account'
import { removeParentData, restoreParentData, setParentDataAside } from './parentData'
import { persist } from './persist'
import { useUserStore } from './user'

const EXPIRY_KEY = 'accessTokenExpireTime'
const REFRESH_EXPIRY_KEY = 'refreshTokenExpireTime'

const SESSION_KEYS = ['token', 'user', EXPIRY_KEY, REFRESH_EXPIRY_KEY]

/** Returns an id of the current sign-in: the time at which it expires. No two sign-ins expire in the same millisecond. */
export const currentSignInId = () => getStored(EXPIRY_KEY) as number | undefined

const tokenInfoState = (): LoginToken => ({ token: '', expiresIn: 0 })

const logoutHandlers: (() => void)[] = []
/** Calls `handler` when the parent signs out. Modules that keep some of the parent's data in memory delete it then. */
export const onLogout = (handler: () => void) => void logoutHandlers.push(handler)

function clearUserLocalCache() {
  for (const key of SESSION_KEYS) removeStored(key)
  removeParentData()
}

/** Returns the reason of a failed sign-in as the server gave it, or `fallback`. */
function reasonOf(error: unknown, fallback: string) {
  const { message, msg, data } = (error ?? {}) as { message?: string; msg?: string; data?: { message?: string } }
  return message || msg || data?.message || fallback
}

export const useTokenStore = defineStore('token', () => {
  const tokenInfo = ref<LoginToken | DoubleToken>(tokenInfoState())
  persist('token', 'tokenInfo', tokenInfo, (stored) => typeof stored.token === 'string' || isDoubleTokenRes(stored))

  /** The current time for `hasLogin`. It only changes when `updateNowTime` is called. */
  const nowTime = ref(Date.now())
  function updateNowTime(): { readonly validToken: string; readonly hasLogin: boolean } {
    nowTime.value = Date.now()
    return useTokenStore()
  }

  /** Despite the name, this token may have expired. It is sent all the same, as the server decides whether it is still valid. */
  const validToken = computed(() => (isSingleTokenRes(tokenInfo.value) ? tokenInfo.value.token.replace(/^Bearer /, '') : ''))
  const hasLogin = computed(() => {
    const expiry = Number(getStored(EXPIRY_KEY))
    return !!validToken.value && expiry > 0 && nowTime.value < expiry
  })

  function setTokenInfo(token: LoginToken | DoubleToken) {
    updateNowTime()
    const storeExpiry = (key: string, seconds: number) => store(key, nowTime.value + seconds * 1000)
    if (isSingleTokenRes(token)) storeExpiry(EXPIRY_KEY, token.expiresIn)
    if (isDoubleTokenRes(token)) {
      storeExpiry(EXPIRY_KEY, token.accessExpiresIn)
      storeExpiry(REFRESH_EXPIRY_KEY, token.refreshExpiresIn)
    }
    tokenInfo.value = token
  }

  async function signIn(request: () => Promise<LoginToken>, failureText: string) {
    try {
      const token = await request()
      // Another parent may still be signed in, perhaps in another window. Their data must not mix with that of the new one.
      if (hasUserInfo()) session.logout()
      setTokenInfo(token)
      await useUserStore().fetchUserInfo()
      toast('登录成功', { icon: 'success' })
      return token
    } catch (error) {
      toast(reasonOf(error, failureText))
      throw error
    } finally {
      updateNowTime()
    }
  }

  const login = (form: { phone: string; password: string }) => signIn(() => account.login(form), '登录失败')
  const smsLogin = (form: { phone: string; code: string }) => signIn(() => account.smslogin(form), '登录失败')
  const wxLogin = ({ phone }: { phone: string }) =>
    signIn(async () => account.wxLogin({ phone, openCode: (await account.getWxCode()).code }), '微信登录失败')

  /**
   * Signs out: removes the parent's data from the phone, and sends nothing to the server. The journal of `shared/errands` stays, as it
   * has requests that must still reach the server.
   */
  async function logout() {
    updateNowTime()
    clearUserLocalCache()
    tokenInfo.value = tokenInfoState()
    for (const handler of logoutHandlers) handler()
    useUserStore().clearUserInfo()
  }

  async function tryGetValidToken() {
    updateNowTime()
    return validToken.value
  }

  const refreshToken = () => Promise.reject(new Error('单token模式不支持刷新token'))

  return { tokenInfo, validToken, hasLogin, setTokenInfo, updateNowTime, login, smsLogin, wxLogin, logout, tryGetValidToken, refreshToken }
})

/** Gives the functions in `http` access to the signed-in parent. */
export function connectSession() {
  session.token = () => useTokenStore().updateNowTime().validToken
  session.userInfo = () => useUserStore().userInfo
  session.logout = () => {
    setParentDataAside(useUserStore().userInfo.id)
    void useTokenStore().logout()
  }
  // Called whenever a profile loads, and not in `signIn`: there, the profile may fail to load.
  watch(() => useUserStore().userInfo.id, restoreParentData, { flush: 'sync' })
}
