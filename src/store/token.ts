import { defineStore } from 'pinia'
import { computed, ref, watch } from 'vue'
import { hasUserInfo, session } from '@/http/session'
import { toast } from '@/phone/screen'
import { getStored, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'
import * as account from './account'
import { isDoubleTokenRes, isSingleTokenRes, type DoubleToken, type LoginToken } from './account'
import { persist } from './persist'
import { useUserStore } from './user'

const EXPIRY_KEY = 'accessTokenExpireTime'
const REFRESH_EXPIRY_KEY = 'refreshTokenExpireTime'

const SESSION_KEYS = ['token', 'user', EXPIRY_KEY, REFRESH_EXPIRY_KEY]
/** What belongs to the signed-in parent. The device's own choices, such as the accent, stay. */
const PARENT_KEYS = [
  'booklist',
  'UNTOLD_BOOK',
  'wordrecall',
  'findStudyToDay',
  'currentlevel',
  'isnext',
  'TEAM_MEMBER_LIST',
  'COURSE_GOODS_DETAIL',
  'SHOP_GOODS_DETAIL',
  'COURSE_SELECTED_STUDENT',
  'MY_COURSE_SELECTED_STUDENT',
  'TEMP_INVITER_ID',
  'INVITER_BIND_ATTEMPTED_KEYS',
  'PENDING_EXPERIENCE_ORDER_SUBMIT',
  'UNFILLED_EXPERIENCE_ORDER_IDS',
  'EXPERIENCE_ORDER_SUBMITTED_IDS',
  'COURSE_PAY_ORDER_ID',
  'PENDING_COURSE_GOODS_ID',
  'PAY_PWD_CODE_COUNTDOWN_END',
  'realname_selected_bank',
  'realname_auth_form_draft_v2',
]
/** How the keys begin under which forms are kept half-filled. */
const DRAFTS = 'EXPERIENCE_ORDER_FORM_DRAFT_'

/** No two sign-ins expire at the same moment. */
export const presentSignIn = () => getStored(EXPIRY_KEY) as number | undefined

const tokenInfoState = (): LoginToken => ({ token: '', expiresIn: 0 })

const atLogout: (() => void)[] = []
/** Whatever else keeps something of the signed-in parent forgets it here. */
export const onLogout = (forget: () => void) => void atLogout.push(forget)

const parentKeys = () => [...PARENT_KEYS, ...storedKeys().filter((stored) => stored.startsWith(DRAFTS))]

function clearUserLocalCache() {
  for (const key of [...SESSION_KEYS, ...parentKeys()]) removeStored(key)
}

/** Holds what a parent had whose login has expired: their pages need it again once they are back. `http/login.ts` tells the whole way. */
const EXPIRED = 'LEFT_BY_EXPIRED_LOGIN'

const leftBy = (parent: number) => {
  const left = readStoredRecord<{ parent: number; values: Record<string, unknown> }>(EXPIRED)
  return left?.parent === parent ? left.values : {}
}

function keepForReturn(parent?: number) {
  if (!parent) return
  // Another window may have found out at the same moment, and put everything aside.
  const values = leftBy(parent)
  for (const key of parentKeys()) values[key] = getStored(key) ?? values[key]
  store(EXPIRED, { parent, values })
}

function giveBack(parent?: number) {
  if (!parent) return
  const values = leftBy(parent)
  removeStored(EXPIRED)
  for (const [key, value] of Object.entries(values)) if (getStored(key) === undefined) store(key, value)
}

/** Why a sign-in failed, in the words of what went wrong. */
function reasonOf(error: unknown, fallback: string) {
  const { message, msg, data } = (error ?? {}) as { message?: string; msg?: string; data?: { message?: string } }
  return message || msg || data?.message || fallback
}

export const useTokenStore = defineStore('token', () => {
  const tokenInfo = ref<LoginToken | DoubleToken>(tokenInfoState())
  persist('token', 'tokenInfo', tokenInfo, (stored) => typeof stored.token === 'string' || isDoubleTokenRes(stored))

  /** Expiry is judged by this clock, which only `updateNowTime` moves. */
  const nowTime = ref(Date.now())
  function updateNowTime(): { readonly validToken: string; readonly hasLogin: boolean } {
    nowTime.value = Date.now()
    return useTokenStore()
  }

  /** Given out even when it has expired: the server decides. */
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

  async function signIn(request: () => Promise<LoginToken>, failure: string) {
    try {
      const token = await request()
      // Whoever was signed in until now, perhaps in another window, takes along all that is theirs.
      if (hasUserInfo()) session.logout()
      setTokenInfo(token)
      await useUserStore().fetchUserInfo()
      toast('登录成功', { icon: 'success' })
      return token
    } catch (error) {
      toast(reasonOf(error, failure))
      throw error
    } finally {
      updateNowTime()
    }
  }

  const login = (form: { phone: string; password: string }) => signIn(() => account.login(form), '登录失败')
  const smsLogin = (form: { phone: string; code: string }) => signIn(() => account.smslogin(form), '登录失败')
  const wxLogin = ({ phone }: { phone: string }) =>
    signIn(async () => account.wxLogin({ phone, openCode: (await account.getWxCode()).code }), '微信登录失败')

  /** Local only: no request is sent. */
  async function logout() {
    updateNowTime()
    clearUserLocalCache()
    tokenInfo.value = tokenInfoState()
    for (const forget of atLogout) forget()
    useUserStore().clearUserInfo()
  }

  async function tryGetValidToken() {
    updateNowTime()
    return validToken.value
  }

  const refreshToken = () => Promise.reject(new Error('单token模式不支持刷新token'))

  return { tokenInfo, validToken, hasLogin, setTokenInfo, updateNowTime, login, smsLogin, wxLogin, logout, tryGetValidToken, refreshToken }
})

/** Lets requests carry the token and end the session when the server says so. */
export function connectSession() {
  session.token = () => useTokenStore().updateNowTime().validToken
  session.userInfo = () => useUserStore().userInfo
  session.logout = () => {
    keepForReturn(useUserStore().userInfo.id)
    void useTokenStore().logout()
  }
  // A sign-in may have lost the profile, which then comes later.
  watch(() => useUserStore().userInfo.id, giveBack, { flush: 'sync' })
}
