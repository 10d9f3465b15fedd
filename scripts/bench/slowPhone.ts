import type { Browser, CDPSession, Page } from '@playwright/test'
import { App } from '../../e2e/app'

export const PORT = process.env.PORT ?? '5198'
export const ADDRESS = `http://localhost:${PORT}/`
export const HOME = 'pages/index/index'
const SLOWER = 4
const WAIT_TIMEOUT = 15000

let accounts = 0

/** A phone with a slow processor that has the app already, but has not started it. */
export class SlowPhone extends App {
  private constructor(
    page: Page,
    private readonly devtools: CDPSession,
  ) {
    super(page, `1370000${String(accounts++).padStart(4, '0')}`)
  }

  static async in(browser: Browser) {
    const context = await browser.newContext({ baseURL: ADDRESS, viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true })
    // The compiler wraps named functions in this helper, which the page lacks.
    await context.addInitScript('globalThis.__name = (named) => named')
    const page = await context.newPage()
    const phone = new SlowPhone(page, await context.newCDPSession(page))
    await phone.devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    await phone.store({ 'phone:privacy': '1', 'phone:permission:microphone': 'granted', has_shown_first_dialog: true })
    return phone
  }

  /** An account with its questions settled, so that no dialog covers the home tab. */
  override signIn({ profile, ...account }: Parameters<App['signIn']>[0] = {}) {
    const settled = { viewStatus: 1, cityName: '杭州市', name: '小雨', roleInfoVOList: [{ id: 5, name: '家长' }] }
    return super.signIn({ ...account, signIns: [new Date().toLocaleDateString('sv')], profile: { ...profile, ...settled } })
  }

  /** Also while the app runs. */
  override async store(values: Record<string, unknown>) {
    if (!this.browser.url().startsWith(ADDRESS)) return super.store(values)
    await this.browser.evaluate((entries) => {
      for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value))
    }, Object.entries(values))
  }

  /** The bytes that the scripts hold. */
  async heap() {
    await this.devtools.send('HeapProfiler.collectGarbage')
    return (await this.devtools.send('Runtime.getHeapUsage')).usedSize
  }

  close() {
    return this.browser.context().close()
  }
}

/** The time, in milliseconds since the page began to load, when `selector` stood on the screen. */
export const drawn = (page: Page, selector: string) =>
  page.evaluate(
    ([selector, patience]) =>
      new Promise<number>((resolve, reject) => {
        const until = performance.now() + patience
        const looking = setInterval(() => {
          const place = [...document.querySelectorAll(selector)].at(-1)?.getBoundingClientRect()
          const shown = place?.height && place.top >= 0 && place.top < innerHeight
          if (!shown && performance.now() < until) return
          clearInterval(looking)
          if (shown) requestAnimationFrame(() => resolve(performance.now()))
          else reject(new Error(`nothing shows "${selector}"`))
        }, 4)
      }),
    [selector, WAIT_TIMEOUT] as const,
  )

/** Milliseconds from a tap on `target` until `selector` stands on the screen. */
export async function tap(page: Page, target: string, selector: string) {
  const tapped = page.evaluate(
    () => new Promise<number>((resolve) => addEventListener('click', () => resolve(performance.now()), { capture: true, once: true })),
  )
  // Both watch from before the tap on, so that asking them costs nothing while the page opens.
  const shown = drawn(page, selector)
  await page.locator(target).last().tap()
  return (await shown) - (await tapped)
}

export const onTop = (route: string, element = '') => `.phone-page[data-route="${route}"]:not(.covered) ${element}`
