/*
 * Runs the screen helpers on a mocked device module. By default the three newer functions throw,
 * so values come from `systemInfo` through the fallback, and a test describes its phone with
 * `mockSystemInfo` alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import * as device from '@/phone/device'
import { getDeviceType, getSystemInfoCompat, getWindowWidthPx, rpxToPx } from './system'
import { useSystemInfo } from './useSystemInfo'

// Vitest moves this call above the imports, so `system.ts` gets the mocked functions, too.
vi.mock('@/phone/device')
const mockSystemInfo = (info: object) => vi.mocked(device.systemInfo).mockReturnValue(info as ReturnType<typeof device.systemInfo>)
const throwUnsupported = () => {
  throw new Error('not on this phone')
}

beforeEach(() => {
  vi.mocked(device.windowInfo).mockImplementation(throwUnsupported)
  vi.mocked(device.deviceInfo).mockImplementation(throwUnsupported)
  vi.mocked(device.appInfo).mockImplementation(throwUnsupported)
  mockSystemInfo({ build: 'app' })
})

test('on a phone without the newer functions, the older one or defaults are used', () => {
  expect(getSystemInfoCompat()).toMatchObject({
    windowWidth: 375,
    windowHeight: 667,
    screenWidth: 375,
    screenHeight: 667,
    statusBarHeight: 0,
    pixelRatio: 2,
  })
  mockSystemInfo({ windowWidth: 400, statusBarHeight: 30, platform: 'ios', model: 'M' })
  expect(getSystemInfoCompat()).toMatchObject({ windowWidth: 400, screenWidth: 400, statusBarHeight: 30, platform: 'ios', model: 'M' })
})

test('lengths are converted by the width of the window', () => {
  // At 375 px, one unit is 0.5 px and rounds up to 1; 100 of 1000 units are 37.5 px and become 38.
  expect([rpxToPx(750), rpxToPx(1), rpxToPx(100, 1000)]).toEqual([375, 1, 38])
  mockSystemInfo({ windowWidth: 0 })
  // A width of 0 would pass `??`, and `useSystemInfo` divides by this value.
  expect(getWindowWidthPx()).toBe(375)
  mockSystemInfo({ windowWidth: 375, windowHeight: 750, statusBarHeight: 44, safeAreaInsets: { bottom: 10 } })
  expect(useSystemInfo().systemInfoMessage).toEqual({
    statusBarHeight: 88,
    navBarHeight: 88,
    navHeight: 176,
    safeAreaBottom: 20,
    windowHeight: 1500,
  })
})

// The browser build ignores the model, so "iPad" at 390 px is a phone. A missing height becomes
// 667, so at 800 px the shorter side is 667, above the limit of 600; in the last case it is 390.
test.each([
  ['app', 'Galaxy Tab S9', 800, 'app-tablet'],
  ['app', 'X-Pad 3', 390, 'app-tablet'],
  ['app', 'Phone 12', 390, 'app-phone'],
  ['h5', 'iPad', 390, 'h5-phone'],
  ['h5', '', 600, 'h5-tablet'],
  ['app', 'Phone 12', 844, 'app-phone', 390],
])('%s on "%s", %i px wide, is %s', (build, model, screenWidth, type, screenHeight?: number) => {
  mockSystemInfo({ build, model, screenWidth, screenHeight })
  expect(getDeviceType()).toBe(type)
})
