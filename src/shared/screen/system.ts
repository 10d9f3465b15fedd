import { appInfo, deviceInfo, menuButtonRect, systemInfo, windowInfo } from '@/phone/device'

/* Information about the screen and the device. Older phones lack some of the functions for it: then other sources or defaults are used. */

const DEFAULT_WINDOW = { width: 375, height: 667 }

function tryRead<T>(read: () => T, readFallback: () => T) {
  try {
    return read() ?? readFallback()
  } catch {
    return readFallback()
  }
}

/** Returns what `windowInfo`, `deviceInfo` and `appInfo` return, but reads it with `systemInfo`, which older phones have, too. */
function legacySystemInfoFallback() {
  const info: Partial<ReturnType<typeof systemInfo>> = systemInfo()
  const windowWidth = info.windowWidth ?? DEFAULT_WINDOW.width
  const windowHeight = info.windowHeight ?? DEFAULT_WINDOW.height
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

type SystemInfo = ReturnType<typeof legacySystemInfoFallback>

const getWindowInfoSync = () => tryRead<Partial<SystemInfo>>(windowInfo, legacySystemInfoFallback)
const getDeviceInfoSync = () => tryRead<Partial<SystemInfo>>(deviceInfo, legacySystemInfoFallback)
const getAppBaseInfoSync = () =>
  tryRead<Pick<Partial<SystemInfo>, 'platform'>>(appInfo, () => ({ platform: legacySystemInfoFallback().platform }))

export function getSystemInfoCompat() {
  const view = getWindowInfoSync()
  const device = getDeviceInfoSync()
  const windowWidth = view.windowWidth ?? DEFAULT_WINDOW.width
  const windowHeight = view.windowHeight ?? DEFAULT_WINDOW.height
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

export const getWindowWidthPx = () => getWindowInfoSync().windowWidth || DEFAULT_WINDOW.width

/** Converts design units to pixels, rounded. The window is 750 units wide. */
export const rpxToPx = (rpx: number, designWidth = 750) => Math.round((rpx * getWindowWidthPx()) / designWidth)

const MAX_PHONE_WIDTH = 430

/** Enlarges a length in pixels on screens that are wider than a phone's. On phones, returns it unchanged. */
export const scaleForTablet = (px: number) => Math.max(px, rpxToPx(px, MAX_PHONE_WIDTH))

const TABLET_MODEL = /ipad|tablet|pad|kobo|tabs/i
const MIN_TABLET_WIDTH = 600

/** Pages use their tablet layout if this returns "app-tablet". */
export function getDeviceType() {
  const { build, model = '', screenWidth, screenHeight } = legacySystemInfoFallback()
  // The shorter side counts: a phone in landscape orientation is no tablet.
  const isTabletSized = Math.min(screenWidth, screenHeight) >= MIN_TABLET_WIDTH
  if (build === 'h5') return isTabletSized ? 'h5-tablet' : 'h5-phone'
  return TABLET_MODEL.test(model) || isTabletSized ? 'app-tablet' : 'app-phone'
}

/**
 * Returns the height of a page's top bar, and of the status bar above it, in pixels. The bar's height follows from the position of the
 * phone's menu button. In the browser build ("h5"), most pages have a bar of double height.
 */
export function getPageBarHeights({ isDoubledInBrowser = true } = {}) {
  const { statusBarHeight } = getSystemInfoCompat()
  const button = menuButtonRect()
  const doubleHeight = button.top + button.height + (button.top - statusBarHeight)
  const isDoubled = isDoubledInBrowser && getDeviceType().startsWith('h5')
  return { statusBarHeight, height: isDoubled ? doubleHeight : doubleHeight / 2 }
}
