import { appInfo, deviceInfo, menuButtonRect, systemInfo, windowInfo } from '@/phone/device'

/* Facts of screen and device that are always filled in, whatever the phone leaves out. */

const WINDOW = { width: 375, height: 667 }

function attempt<T>(read: () => T, instead: () => T) {
  try {
    return read() ?? instead()
  } catch {
    return instead()
  }
}

/** All facts from the phone's older all-in-one call. */
function legacySystemInfoFallback() {
  const info: Partial<ReturnType<typeof systemInfo>> = systemInfo()
  const windowWidth = info.windowWidth ?? WINDOW.width
  const windowHeight = info.windowHeight ?? WINDOW.height
  return {
    ...info,
    windowWidth,
    windowHeight,
    screenWidth: info.screenWidth ?? windowWidth,
    screenHeight: info.screenHeight ?? windowHeight,
    statusBarHeight: info.statusBarHeight ?? 0,
    pixelRatio: info.pixelRatio ?? 2,
  }
}

type Facts = ReturnType<typeof legacySystemInfoFallback>

const getWindowInfoSync = () => attempt<Partial<Facts>>(windowInfo, legacySystemInfoFallback)
const getDeviceInfoSync = () => attempt<Partial<Facts>>(deviceInfo, legacySystemInfoFallback)
const getAppBaseInfoSync = () =>
  attempt<Pick<Partial<Facts>, 'platform'>>(appInfo, () => ({ platform: legacySystemInfoFallback().platform }))

export function getSystemInfoCompat() {
  const view = getWindowInfoSync()
  const device = getDeviceInfoSync()
  const windowWidth = view.windowWidth ?? WINDOW.width
  const windowHeight = view.windowHeight ?? WINDOW.height
  return {
    windowWidth,
    windowHeight,
    screenWidth: view.screenWidth ?? windowWidth,
    screenHeight: view.screenHeight ?? windowHeight,
    statusBarHeight: view.statusBarHeight ?? 0,
    pixelRatio: device.pixelRatio ?? view.pixelRatio ?? 2,
    safeArea: view.safeArea,
    safeAreaInsets: view.safeAreaInsets,
    platform: getAppBaseInfoSync().platform ?? device.platform,
    system: device.system,
    brand: device.brand,
    model: device.model,
    windowTop: view.windowTop,
    windowBottom: view.windowBottom,
    screenTop: view.screenTop,
  }
}

export const getWindowWidthPx = () => getWindowInfoSync().windowWidth || WINDOW.width

/** Design units, 750 to the window's width, in whole pixels. */
export const rpxToPx = (rpx: number, designWidth = 750) => Math.round((rpx * getWindowWidthPx()) / designWidth)

const WIDEST_PHONE = 430

/** A length that is the same on every phone, and grows with the page on a wider screen. */
export const grownPx = (px: number) => Math.max(px, rpxToPx(px, WIDEST_PHONE))

const TABLET_MODEL = /ipad|tablet|pad|kobo|tabs/i
const TABLET_WIDTH = 600

/** Pages take "app-tablet" as the sign for their tablet layouts. A phone that is held sideways stays a phone. */
export function getDeviceType() {
  const { build, model = '', screenWidth, screenHeight } = legacySystemInfoFallback()
  const isTabletSized = Math.min(screenWidth, screenHeight) >= TABLET_WIDTH
  if (build === 'h5') return isTabletSized ? 'h5-tablet' : 'h5-phone'
  return TABLET_MODEL.test(model) || isTabletSized ? 'app-tablet' : 'app-phone'
}

/**
 * The bar of pages that draw their own by the phone's menu button: its height, and the status bar's
 * above it, in pixels. In a browser most pages make it twice as high.
 */
export function getOwnBar({ doubles = true } = {}) {
  const { statusBarHeight } = getSystemInfoCompat()
  const button = menuButtonRect()
  const value = button.top + button.height + (button.top - statusBarHeight)
  const height = doubles && getDeviceType().startsWith('h5') ? value * 2 : value
  return { statusBarHeight, height: height / 2 }
}
