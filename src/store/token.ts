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

/** Returns the time at which the login expires: it identifies the sign-in, as no two expire at the same millisecond. */
export const currentSignInId = () => getStored(EXPIRY_KEY) as number | undefined

const tokenInfoState = (): LoginToken => ({ token: '', expiresIn: 0 })

const logoutHandlers: (() => void)[] = []
/** Runs `forget` when the parent signs out: for modules that keep some of their data in memory. */
export const onLogout = (forget: () => void) => void logoutHandlers.push(forget)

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

  /** The time at which `hasLogin` was last checked: only `updateNowTime` changes it. */
  const nowTime = ref(Date.now())
  function updateNowTime(): { readonly validToken: string; readonly hasLogin: boolean } {
    nowTime.value = Date.now()
    return useTokenStore()
  }

  /** Despite its name, the token may have expired: the server decides whether it still accepts it. */
  const validToken = computed(() => (isSingleTokenRes(tokenInfo.value) ? tokenInfo.value.token.replace(/^Bearer /, '') : ''))
  const hasLogin = computed(() => {
    const expiry = Number(getStored(EXPIRY_KEY))
    return !!validToken.value && expiry > 0 && nowTime.value < expiry
  })

  function setTokenInfo(token: LoginToken | DoubleToken) {
    updateNowTime()
    const keepExpiry = (key: string, seconds: number) => store(key, nowTime.value + seconds * 1000)
    if (isSingleTokenRes(token)) keepExpiry(EXPIRY_KEY, token.expiresIn)
    if (isDoubleTokenRes(token)) {
      keepExpiry(EXPIRY_KEY, token.accessExpiresIn)
      keepExpiry(REFRESH_EXPIRY_KEY, token.refreshExpiresIn)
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
   * Removes the parent's data from the phone. The journal of `shared/errands` stays: it has what must still reach the server. The
   * server is not told of the sign-out.
   */
  async function logout() {
    updateNowTime()
    clearUserLocalCache()
    tokenInfo.value = tokenInfoState()
    for (const forget of logoutHandlers) forget()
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
  // Not in `signIn`: the profile may fail to load there, and load later.
  watch(() => useUserStore().userInfo.id, restoreParentData, { flush: 'sync' })
}
