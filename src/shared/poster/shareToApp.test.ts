/*
 * Drives `shareToApp` through its outcomes: card, link instead of card, cancellation and early
 * refusal. WeChat and the installation check are mocked, but the toast is real state in `screen`,
 * which the tests read directly.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { isInstalled } from '@/phone/app'
import { hideToast, screen } from '@/phone/screen'
import { shareToChat } from '@/phone/wechat'
import { shareToApp } from './shareToApp'

vi.mock('@/phone/wechat')
vi.mock('@/phone/app')

const card = { sharePath: 'pages/x', shareHref: 'https://site/x', title: '战报', imagePath: 'a.png', fallbackImagePath: 'b.png' }
const onSuccess = vi.fn()
const onFail = vi.fn()

beforeEach(() => {
  vi.resetAllMocks()
  // Resetting mocks does not clear the real toast, and one left by an earlier test would break the
  // checks for `undefined`.
  hideToast()
  vi.mocked(isInstalled).mockReturnValue(true)
})

test('if the card fails, a link is shared', async () => {
  vi.mocked(shareToChat).mockRejectedValueOnce({ errMsg: 'share:fail' }).mockResolvedValueOnce()
  await shareToApp({ ...card, onSuccess, onFail })
  const [[first], [second]] = vi.mocked(shareToChat).mock.calls as [[object], [object]]
  expect(first).toMatchObject({ miniProgram: { path: 'pages/x', type: 0, webUrl: 'https://site/x' }, scene: 'WXSceneSession' })
  expect(second).toMatchObject({ href: 'https://site/x', picture: expect.stringMatching(/images\/b\.png$/) })
  expect(second).not.toHaveProperty('miniProgram')
  expect([onSuccess.mock.calls.length, onFail.mock.calls.length]).toEqual([1, 0])
})

test.each([1, 2])('if the user cancels attempt %i, nothing more is shared, and no toast is shown', async (index) => {
  const cancelled = { errMsg: 'share:fail cancel' }
  // The one-time rejection is used up first, so the card fails plainly and the cancellation below
  // meets the link. For index 1, it meets the card itself.
  if (index === 2) vi.mocked(shareToChat).mockRejectedValueOnce({ errMsg: 'share:fail' })
  vi.mocked(shareToChat).mockRejectedValue(cancelled)
  await shareToApp({ ...card, onSuccess, onFail })
  expect(shareToChat).toHaveBeenCalledTimes(index)
  expect(screen.toast).toBeUndefined()
  expect([onSuccess.mock.calls, onFail.mock.calls]).toEqual([[], [[cancelled]]])
})

// In the first call both the card and the link fail, yet `onFail` runs once. The other two calls
// end before anything is shared: one lacks fields, listed in the order of `REQUIRED`, and one
// finds no WeChat.
test('each failure is reported once, with a toast unless silent', async () => {
  const failure = { errMsg: 'share:fail' }
  vi.mocked(shareToChat).mockRejectedValue(failure)
  await shareToApp({ ...card, onSuccess, onFail })
  expect(screen.toast?.text).toBe('分享失败，请重试')
  await shareToApp({ ...card, title: '', imagePath: '', onFail })
  expect(screen.toast?.text).toBe('分享参数不完整')
  // Removes the toast of the previous call, so that `undefined` below shows that the silent call
  // added none.
  hideToast()
  vi.mocked(isInstalled).mockReturnValue(false)
  await shareToApp({ ...card, silent: true, onFail })
  expect(screen.toast).toBeUndefined()
  expect(onFail.mock.calls).toEqual([
    [failure],
    [{ message: 'missing required fields', missing: ['title', 'imagePath'] }],
    [{ message: 'wechat not installed' }],
  ])
  expect(onSuccess).not.toHaveBeenCalled()
})
