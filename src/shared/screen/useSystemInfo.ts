import { getSystemInfoCompat, getWindowWidthPx } from './system'

const BAR = 44

/** Heights that page headers need, in design units, as they are when the page is created. */
export function useSystemInfo() {
  const { statusBarHeight, safeAreaInsets, windowHeight } = getSystemInfoCompat()
  const units = (px: number) => (px * 750) / getWindowWidthPx()
  return {
    systemInfoMessage: {
      statusBarHeight: units(statusBarHeight),
      navBarHeight: units(BAR),
      navHeight: units(statusBarHeight + BAR),
      safeAreaBottom: units(safeAreaInsets?.bottom ?? 0),
      windowHeight: units(windowHeight),
    },
  }
}

/** A length in design units for a style that is computed. */
export const rpx = (length: number) => `${length / 7.5}vw`
