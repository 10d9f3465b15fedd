/*
 * Runs the microphone request against simulated phones, with the permission calls, the dialog and
 * the platform mocked. Each test gets a freshly imported function in `ask`, then `mockPhone` sets
 * what the phone knows and what the user answers. The checks cover the result and also how often
 * the system and the dialog were shown.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openAppSettings, permissionState, requestPermission, type PermissionState } from '@/phone/permissions'
import { modal } from '@/phone/screen'
import { getSystemInfoCompat } from '@/shared/screen/system'

vi.mock('@/phone/permissions', () => ({ openAppSettings: vi.fn(), permissionState: vi.fn(), requestPermission: vi.fn() }))
vi.mock('@/phone/screen', () => ({ modal: vi.fn() }))
vi.mock('@/shared/screen/system', () => ({ getSystemInfoCompat: vi.fn() }))

let ask: () => Promise<boolean>

beforeEach(async () => {
  vi.resetAllMocks()
  // The module keeps a granted permission in a variable, so without a new import one test's grant
  // would make later tests return true unasked. The mocks survive this, so the static imports
  // above still control them.
  vi.resetModules()
  ask = (await import('./permission')).requestMicrophonePermission
})

/** Simulates a phone with the given state of the permission. `answer` is what the user answers when asked. */
const mockPhone = (platform: string, known: PermissionState, answer: PermissionState = known) => {
  vi.mocked(getSystemInfoCompat).mockReturnValue({ platform } as ReturnType<typeof getSystemInfoCompat>)
  vi.mocked(permissionState).mockReturnValue(known)
  vi.mocked(requestPermission).mockResolvedValue(answer)
  vi.mocked(modal).mockResolvedValue('cancel')
}

test.each([
  ['android', 'granted', 'granted', true, 0, 0],
  ['android', 'undecided', 'granted', true, 1, 0],
  ['android', 'refused', 'refused', false, 1, 1],
  ['android', 'blocked', 'blocked', false, 1, 1],
  ['ios', 'undecided', 'granted', true, 1, 0],
  ['ios', 'refused', 'granted', false, 0, 1],
] as const)('%s, %s, then %s: %s', async (platform, known, answer, granted, questions, prompts) => {
  mockPhone(platform, known, answer)
  expect(await ask()).toBe(granted)
  // A refusal on iOS goes straight to the dialog, so the `granted` answer in the last row is never
  // used.
  expect(requestPermission).toHaveBeenCalledTimes(questions)
  expect(modal).toHaveBeenCalledTimes(prompts)
  expect(openAppSettings).not.toHaveBeenCalled()
})

test('simultaneous calls share one request; a granted permission is remembered, a refused one is not', async () => {
  mockPhone('android', 'undecided', 'refused')
  expect(await Promise.all([ask(), ask()])).toEqual([false, false])
  expect(requestPermission).toHaveBeenCalledTimes(1)
  mockPhone('android', 'granted')
  expect(await ask()).toBe(true)
  // The phone refuses from here on, but the remembered grant answers before its state is read.
  mockPhone('android', 'refused')
  expect(await ask()).toBe(true)
})

test('after a refusal, the user can open the system settings', async () => {
  mockPhone('android', 'refused')
  vi.mocked(modal).mockResolvedValue('confirm')
  expect(await ask()).toBe(false)
  expect(openAppSettings).toHaveBeenCalled()
})

test('rejects if the user could not be asked', async () => {
  mockPhone('android', 'undecided')
  vi.mocked(requestPermission).mockRejectedValue(new Error('system'))
  await expect(ask()).rejects.toThrow('system')
  expect(vi.mocked(modal).mock.calls[0]![0].content).toContain('请求权限失败')
  // The platform is checked before the permission, so the state given here has no effect.
  mockPhone('windows', 'undecided')
  await expect(ask()).rejects.toThrow('当前平台不支持麦克风权限请求')
})
