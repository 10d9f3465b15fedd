/*
 * Tests how the token store, the user store and the phone's storage stay consistent when a parent
 * signs in, signs out, lets the login expire or uses a second window. Each test begins with empty
 * storage and a new Pinia. The requests in `account` are replaced by spies, while the stores and
 * the storage are the real ones. A restart in the middle of a test discards what is in memory, so
 * that what follows can come only from storage.
 */
import { createPinia, getActivePinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { hasUserInfo, session } from '@/http/session'
import { screen } from '@/phone/screen'
import { getStored, store, storedKeys } from '@/phone/storage'
import * as account from './account'
import { storeForParent } from './parentData'
import { connectSession, onLogout, useTokenStore } from './token'
import { useUserStore } from './user'

/**
 * The stores keep the token with its prefix, but `validToken` and `session.token()` return it
 * without "Bearer ". It lasts 3600 seconds.
 */
const TOKEN = { token: 'Bearer abc', expiresIn: 3600 }
const PROFILE = { id: 7, userId: 7, name: '小明的妈妈', nickname: '', imagePath: 'a.png' }

/** Starts the app again with the data in storage. */
const restart = () => {
  setActivePinia(createPinia())
  connectSession()
}

beforeEach(() => {
  // Storage must be empty before the restart, or the new stores would load what the previous test
  // has left.
  localStorage.clear()
  vi.restoreAllMocks()
  restart()
})

describe('signing in', () => {
  test('stores the profile and the token, which are still there after a restart', async () => {
    vi.spyOn(account, 'smslogin').mockResolvedValue(TOKEN)
    vi.spyOn(account, 'getUserInfo').mockResolvedValue(PROFILE)
    await useTokenStore().smsLogin({ phone: '13812345678', code: '1234' })
    expect(screen.toast).toEqual({ text: '登录成功', icon: 'success' })
    expect(JSON.parse(getStored('token') as string)).toEqual({ tokenInfo: TOKEN })
    expect(JSON.parse(getStored('user') as string)).toEqual({ userInfo: PROFILE })

    restart()
    expect(useTokenStore()).toMatchObject({ validToken: 'abc', hasLogin: true })
    expect(useUserStore().userInfo).toEqual(PROFILE)
  })

  // `message` takes precedence over `msg`, and a text in `data` is found too. The technical
  // `errMsg` is not shown to the parent, who reads a general text instead.
  test.each([
    [{ message: '密码错误', msg: 'x' }, '密码错误'],
    [{ msg: '密码错误' }, '密码错误'],
    [{ statusCode: 500, data: { message: '坏了' } }, '坏了'],
    [{ errMsg: 'request:fail' }, '登录失败'],
  ])('that fails with %j says %s', async (error, text) => {
    vi.spyOn(account, 'login').mockRejectedValue(error)
    await expect(useTokenStore().login({ phone: '1', password: 'x' })).rejects.toBe(error)
    expect(screen.toast?.text).toBe(text)
    expect(useTokenStore().hasLogin).toBe(false)
  })

  // The sign-in still rejects, so the caller learns of the failure, but the token stays and the
  // profile can be loaded later.
  test('keeps the token when only the profile fails', async () => {
    vi.spyOn(account, 'login').mockResolvedValue(TOKEN)
    vi.spyOn(account, 'getUserInfo').mockRejectedValue({ errMsg: 'request:fail' })
    await expect(useTokenStore().login({ phone: '1', password: 'x' })).rejects.toBeTruthy()
    expect(useTokenStore().validToken).toBe('abc')
  })
})

// The first three values are not records. The last two are records with fields of the wrong type,
// such as a number as the token.
test.each([['text'], [7], [[]], [{ token: 7, name: 7 }], [{ id: 7, imagePath: {} }]])(
  'with %j in storage, nobody is signed in',
  (other) => {
    store('token', JSON.stringify({ tokenInfo: other }))
    store('user', JSON.stringify({ userInfo: other }))
    restart()
    expect(useTokenStore()).toMatchObject({ validToken: '', hasLogin: false })
    expect(useUserStore().userInfo.userId).toBe(-1)
  },
)

test('an expired token is still returned, but nobody counts as signed in', () => {
  // The fake clock must run before the token is set, as the expiry time is counted from then: at
  // 3599 seconds the login is valid, at 3600 it has ended.
  vi.useFakeTimers()
  const token = useTokenStore()
  token.setTokenInfo(TOKEN)
  vi.advanceTimersByTime(3599_000)
  expect(token.updateNowTime().hasLogin).toBe(true)
  vi.advanceTimersByTime(1000)
  expect(token.updateNowTime()).toMatchObject({ hasLogin: false, validToken: 'abc' })
  vi.useRealTimers()

  // Without a stored expiry time the token counts as expired, although its `expiresIn` was loaded
  // again.
  localStorage.removeItem('accessTokenExpireTime')
  restart()
  expect(useTokenStore()).toMatchObject({ hasLogin: false, validToken: 'abc' })
})

test('both expiry times of a double token are stored', () => {
  const token = useTokenStore()
  token.setTokenInfo({ accessToken: 'a', refreshToken: 'r', accessExpiresIn: 10, refreshExpiresIn: 20 })
  // The times are stored in milliseconds: 20 − 10 seconds gives 10,000. The exact difference
  // requires that both are counted from the same moment.
  expect(Number(getStored('refreshTokenExpireTime')) - Number(getStored('accessTokenExpireTime'))).toBe(10_000)
  expect(token).toMatchObject({ hasLogin: false, validToken: '' })
})

test("signing out removes the parent's data and keeps the phone's settings", async () => {
  useTokenStore().setTokenInfo(TOKEN)
  useUserStore().setUserInfo({ ...PROFILE, imagePath: '' })
  expect(useUserStore().userInfo.imagePath).toMatch(/images\/default-avatar\.png$/)
  expect(hasUserInfo()).toBe(true)
  // These keys have no "PARENT " mark and are not among the unmarked ones, so `removeParentData`
  // passes over them.
  const kept = ['pronunciationMode', 'has_shown_first_dialog', 'sysRegion']
  for (const key of kept) store(key, 1)
  storeForParent('lastResult', 1)
  // An earlier version has stored these without marking them as the parent's.
  for (const key of ['booklist', 'EXPERIENCE_ORDER_FORM_DRAFT_12']) store(key, 1)
  const forget = vi.fn()
  onLogout(forget)

  await useTokenStore().logout()
  // The mark "PARENT lastResult" must be gone as well, and no copy is set aside. "token" and
  // "user" remain as keys, but hold the signed-out state.
  expect(storedKeys().sort()).toEqual([...kept, 'token', 'user'].sort())
  expect(hasUserInfo()).toBe(false)
  expect(useTokenStore()).toMatchObject({ hasLogin: false, validToken: '' })
  expect(forget).toHaveBeenCalledOnce()
  restart()
  expect(useUserStore().userInfo.userId).toBe(-1)
})

test.each([
  [7, 'draft'],
  [8, undefined],
])('after the login of parent 7 has expired, parent %i finds the stored draft to be %s', async (id, draft) => {
  useUserStore().setUserInfo(PROFILE)
  storeForParent('EXPERIENCE_ORDER_FORM_DRAFT_12', 'draft')
  // Two Pinias that share one storage act as two windows. The first still has parent 7 in memory
  // when it signs out as the second one.
  const first = getActivePinia()
  restart()
  session.logout()
  // Another window signs out at the same moment.
  setActivePinia(first)
  // The originals are already deleted here, so `setParentDataAside` finds no keys. It must keep
  // the copy from the first sign-out and not store an empty one.
  session.logout()
  expect(storedKeys()).not.toContain('EXPERIENCE_ORDER_FORM_DRAFT_12')
  vi.spyOn(account, 'smslogin').mockResolvedValue(TOKEN)
  // Only `id` changes while `userId` stays 7, so the draft's owner must be recognised by `id`.
  vi.spyOn(account, 'getUserInfo').mockResolvedValue({ ...PROFILE, id })
  await useTokenStore().smsLogin({ phone: '13812345678', code: '1234' })
  expect(getStored('EXPERIENCE_ORDER_FORM_DRAFT_12')).toBe(draft)
})

test('a profile that was requested before the avatar changed does not bring back the old picture', async () => {
  let answer = (_: typeof PROFILE) => {}
  vi.spyOn(account, 'getUserInfo').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const refreshed = useUserStore().refreshUserInfo()
  useUserStore().setUserAvatar('new.png')
  // The answer arrives after the avatar was set. Its name is taken over, but its picture is older
  // than the parent's choice.
  answer({ ...PROFILE, imagePath: 'old.png' })
  await refreshed
  expect(useUserStore().userInfo).toMatchObject({ name: PROFILE.name, imagePath: 'new.png' })
})

test('a sign-in in another window is taken over', () => {
  useTokenStore().setTokenInfo(TOKEN)
  store('token', JSON.stringify({ tokenInfo: { token: 'newer', expiresIn: 3600 } }))
  // Browsers send this event only to the other windows, so the test has to dispatch it itself.
  window.dispatchEvent(new StorageEvent('storage', { key: 'token', newValue: localStorage.getItem('token') }))
  expect(useTokenStore().validToken).toBe('newer')
})

test('a parent who signs in while another one is still signed in does not get the profile or the data of that one', async () => {
  vi.spyOn(account, 'login').mockResolvedValue(TOKEN)
  vi.spyOn(account, 'getUserInfo').mockResolvedValue(PROFILE)
  await useTokenStore().login({ phone: '1', password: 'x' })
  storeForParent('COURSE_SELECTED_STUDENT', { id: 5 })
  vi.mocked(account.login).mockResolvedValue({ ...TOKEN, token: 'Bearer other' })
  // With no new profile to replace the old one, the login itself must clear the first parent's
  // profile and data. Otherwise the new token would be used together with them.
  vi.mocked(account.getUserInfo).mockRejectedValue({ errMsg: 'request:fail' })
  await useTokenStore()
    .login({ phone: '2', password: 'x' })
    .catch(() => {})
  expect([session.token(), hasUserInfo(), getStored('COURSE_SELECTED_STUDENT')]).toEqual(['other', false, undefined])
})

test('drafts are restored when the profile loads, even if that fails at the sign-in', async () => {
  vi.spyOn(account, 'login').mockResolvedValue(TOKEN)
  vi.spyOn(account, 'getUserInfo').mockResolvedValue(PROFILE)
  const signIn = () => useTokenStore().login({ phone: '1', password: 'x' })
  await signIn()
  storeForParent('EXPERIENCE_ORDER_FORM_DRAFT_12', 'mine')
  session.logout()
  // Only the next request for the profile fails. The one by `refreshUserInfo` gets `PROFILE`
  // again.
  vi.mocked(account.getUserInfo).mockRejectedValueOnce({ errMsg: 'request:fail' })
  await signIn().catch(() => {})
  // Until a profile arrives, nobody knows whose drafts may be restored, so they must stay set
  // aside through the failed sign-in.
  await useUserStore().refreshUserInfo()
  expect(getStored('EXPERIENCE_ORDER_FORM_DRAFT_12')).toBe('mine')
})
