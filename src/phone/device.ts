import { topPage } from './pages'

const STATUS_BAR = 44
const TITLE_BAR = 44
const MENU_BUTTON = { width: 87, height: 32, gap: 6, right: 7 }

/** `?device=` stands before the "#": "phone", "tablet", "ios" or "h5". Tests and the curious use it. */
const asked = new URLSearchParams(location.search).get('device')
const apple = /iPhone|iPad|Mac.*Mobile/.test(navigator.userAgent)

/** The window's size as last heard of: asking the browser each time makes it lay out the page. */
let view = { width: innerWidth, height: innerHeight }
window.addEventListener('resize', () => (view = { width: innerWidth, height: innerHeight }))

/** The screen as the device is held. An on-screen keyboard takes height from the window only. */
function screenSize() {
  const { width, height } = window.screen
  // A desktop window, or one beside another app, counts as a screen of its own. Browsers round the two widths differently.
  if (view.width < Math.min(width, height) - 1) return view
  // iOS gives the size of the upright screen, however the device is held.
  const isTurned = width < height && view.width >= height
  return isTurned ? { width: height, height: width } : { width, height }
}

export function windowInfo() {
  const bar = topPage()?.declaration.ownBar === false ? STATUS_BAR + TITLE_BAR : 0
  const { width, height } = view
  const screen = screenSize()
  const safeArea = { left: 0, right: width, top: STATUS_BAR, bottom: height, width, height: height - STATUS_BAR }
  return {
    windowWidth: width,
    windowHeight: height - bar,
    screenWidth: screen.width,
    screenHeight: screen.height,
    statusBarHeight: STATUS_BAR,
    pixelRatio: devicePixelRatio,
    safeArea,
    safeAreaInsets: { top: STATUS_BAR, right: 0, bottom: 0, left: 0 },
    windowTop: bar,
    windowBottom: 0,
    screenTop: bar,
  }
}

export function deviceInfo() {
  return {
    platform: asked === 'ios' || (!asked && apple) ? 'ios' : 'android',
    brand: 'web',
    // Browsers don't report the model. `getDeviceType` recognises a tablet by the size of its screen.
    model: asked === 'tablet' ? 'Tablet' : 'Phone',
    system: navigator.userAgent,
    pixelRatio: devicePixelRatio,
    /** The native app, or a build for browsers. */
    build: asked === 'h5' ? ('h5' as const) : ('app' as const),
  }
}

export const appInfo = () => ({ platform: deviceInfo().platform, hostName: 'phone', hostVersion: '1.0', SDKVersion: '1.0' })

/** All of the above in one record. */
export const systemInfo = () => ({ ...deviceInfo(), ...appInfo(), ...windowInfo() })

/** The phone's own menu button at the upper right, which page headers keep clear of. */
export function menuButtonRect() {
  const { width, height, gap, right } = MENU_BUTTON
  const top = STATUS_BAR + gap
  return { width, height, top, bottom: top + height, left: view.width - right - width, right: view.width - right }
}

export function onWindowResize(handler: (size: { windowWidth: number; windowHeight: number }) => void) {
  const listener = () => handler({ windowWidth: view.width, windowHeight: view.height })
  window.addEventListener('resize', listener)
  return () => window.removeEventListener('resize', listener)
}
