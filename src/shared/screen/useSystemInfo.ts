import { getSystemInfoCompat, getWindowWidthPx } from './system'

/** In pixels. */
const NAV_BAR_HEIGHT = 44

/** Returns heights for page headers, in design units. They are not updated when the size of the window changes. */
export function useSystemInfo() {
  const { statusBarHeight, safeAreaInsets, windowHeight } = getSystemInfoCompat()
  const toRpx = (px: number) => (px * 750) / getWindowWidthPx()
  return {
    systemInfoMessage: {
      statusBarHeight: toRpx(statusBarHeight),
      navBarHeight: toRpx(NAV_BAR_HEIGHT),
      navHeight: toRpx(statusBarHeight + NAV_BAR_HEIGHT),
      safeAreaBottom: toRpx(safeAreaInsets?.bottom ?? 0),
      windowHeight: toRpx(windowHeight),
    },
  }
}

/** Converts design units to a CSS length. For inline styles: only style sheets can use the unit `rpx`. */
export const rpx = (length: number) => `${length / 7.5}vw`
