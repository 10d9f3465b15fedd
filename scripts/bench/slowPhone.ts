import type { Browser, CDPSession, Page } from '@playwright/test'
import { App } from '../../e2e/app'

export const PORT = process.env.PORT ?? '5198'
export const ADDRESS = `http://localhost:${PORT}/`
export const HOME = 'pages/index/index'
/** The processor is slowed down by this factor. */
const CPU_SLOWDOWN = 4
const WAIT_TIMEOUT = 15000

let accounts = 0

/** A phone with a slow processor. The app is not open yet, but its first questions are answered: the consent and the permissions. */
export class SlowPhone extends App {
  private constructor(
    page: Page,
    private readonly devtools: CDPSession,
  ) {
    super(page, `1370000${String(accounts++).padStart(4, '0')}`)
  }

  static async in(browser: Browser) {
    const context = await browser.newContext({ baseURL: ADDRESS, viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true })
    // The compiler adds calls of `__name` to functions, also to those that `evaluate` runs in the page, where it does not exist.
    await context.addInitScript('globalThis.__name = (named) => named')
    const page = await context.newPage()
    const phone = new SlowPhone(page, await context.newCDPSession(page))
    await phone.devtools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
    await phone.store({ 'phone:privacy': '1', 'phone:permission:microphone': 'granted', has_shown_first_dialog: true })
    return phone
  }

  /** Signs in a parent whose profile is complete, so that no dialog covers the home page. */
  override signIn({ profile, ...account }: Parameters<App['signIn']>[0] = {}) {
    const completeProfile = { viewStatus: 1, cityName: '杭州市', name: '小雨', roleInfoVOList: [{ id: 5, name: '家长' }] }
    return super.signIn({ ...account, signIns: [new Date().toLocaleDateString('sv')], profile: { ...profile, ...completeProfile } })
  }

  /** Writes values into the phone's storage. Unlike `App.store`, it also works while the app is open. */
  override async store(values: Record<string, unknown>) {
    if (!this.browser.url().startsWith(ADDRESS)) return super.store(values)
    await this.browser.evaluate((entries) => {
      for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value))
    }, Object.entries(values))
  }

  /** Returns the size of the JavaScript heap in bytes, after a garbage collection. */
  async heap() {
    await this.devtools.send('HeapProfiler.collectGarbage')
    return (await this.devtools.send('Runtime.getHeapUsage')).usedSize
  }

  close() {
    return this.browser.context().close()
  }
}

/** Waits until an element is visible on the screen. Returns when that was, in milliseconds since the document began to load. */
export const drawnAt = (page: Page, selector: string) =>
  page.evaluate(
    ([selector, timeout]) =>
      new Promise<number>((resolve, reject) => {
        const deadline = performance.now() + timeout
        const interval = setInterval(() => {
          const box = [...document.querySelectorAll(selector)].at(-1)?.getBoundingClientRect()
          const isVisible = box?.height && box.top >= 0 && box.top < innerHeight
          if (!isVisible && performance.now() < deadline) return
          clearInterval(interval)
          if (isVisible) requestAnimationFrame(() => resolve(performance.now()))
          else reject(new Error(`nothing shows "${selector}"`))
        }, 4)
      }),
    [selector, WAIT_TIMEOUT] as const,
  )

/** Taps an element. Returns how many milliseconds it took until the element at `selector` was visible. */
export async function measureTap(page: Page, target: string, selector: string) {
  const tapped = page.evaluate(
    () => new Promise<number>((resolve) => addEventListener('click', () => resolve(performance.now()), { capture: true, once: true })),
  )
  // `tapped` and `shown` are started before the tap, as starting them during the opening would slow it down.
  const shown = drawnAt(page, selector)
  await page.locator(target).last().tap()
  return (await shown) - (await tapped)
}

/** Returns the selector of an element in the page with this route, or of the page itself, while no other page covers it. */
export const selectorIn = (route: string, element = '') => `.phone-page[data-route="${route}"]:not(.covered) ${element}`
