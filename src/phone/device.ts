import { topPage } from './pages'

const STATUS_BAR = 44
const TITLE_BAR = 44
const MENU_BUTTON = { width: 87, height: 32, gap: 6, right: 7 }

/** `?device=phone`, `tablet`, `ios` or `h5` before the "#" makes the app believe that it runs there. */
const asked = new URLSearchParams(location.search).get('device')
const apple = /iPhone|iPad|Mac.*Mobile/.test(navigator.userAgent)

/** The window's size, kept up to date by events: reading `innerWidth` each time would force a layout. */
let view = { width: innerWidth, height: innerHeight }
window.addEventListener('resize', () => (view = { width: innerWidth, height: innerHeight }))

/** The screen's size in its present orientation. Unlike the window's, it doesn't shrink when the on-screen keyboard opens. */
function screenSize() {
  const { width, height } = window.screen
  // A window narrower than the screen, on a desktop or in split screen, counts as the screen. Browsers round both widths, hence the 1.
  if (view.width < Math.min(width, height) - 1) return view
  // iOS reports the size of the upright screen, also when the device is turned.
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
    /** "app" for the native app, "h5" for a build for browsers. */
    build: asked === 'h5' ? ('h5' as const) : ('app' as const),
  }
}

export const appInfo = () => ({ platform: deviceInfo().platform, hostName: 'phone', hostVersion: '1.0', SDKVersion: '1.0' })

export const systemInfo = () => ({ ...deviceInfo(), ...appInfo(), ...windowInfo() })

/** The area at the upper right that page headers leave free, as the phone draws its menu button there. */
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
