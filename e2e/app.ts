import { expect, test as base, type Browser, type Page } from '@playwright/test'
import type { Parent } from '../backend/state'
import type { UserProfile } from '../src/store/account'

export { expect }

let accountCount = 0
/** Returns a phone number that no other test uses. */
const freshPhone = (worker: number) => `139${String(worker).padStart(3, '0')}${String(++accountCount).padStart(5, '0')}`

/** The app on a phone whose user has accepted the terms. In tests with the option `newcomer`, they haven't. */
export class App {
  constructor(
    /** The browser tab in which the app runs. The pages of the app are found with `page(route)`. */
    readonly browser: Page,
    readonly phone: string,
  ) {}

  /** Puts values into the phone's storage before the app starts for the first time. */
  async store(values: Record<string, unknown>) {
    await this.browser.addInitScript(
      (entries) => {
        if (window !== window.top) return // A web view has no storage.
        for (const [key, text] of entries) if (!sessionStorage.getItem(`seeded:${key}`)) localStorage.setItem(key, text)
        for (const [key] of entries) sessionStorage.setItem(`seeded:${key}`, '1')
      },
      Object.entries(values).map(([key, value]) => [key, JSON.stringify(value)] as const),
    )
  }

  /**
   * Signs in a parent with the phone number of this test. `account` is the data that the test needs. `demo` adds the data of a demo
   * account, such as orders and weeks of study.
   */
  async signIn(account: Partial<Omit<Parent, 'profile'>> & { profile?: Partial<UserProfile>; demo?: boolean | 'shareholder' } = {}) {
    const { request } = this.browser
    const signedIn = await request.post('/test/parent', { data: { phone: this.phone, ...account } })
    const { id, token, expiresIn } = (await signedIn.json()) as { id: number; token: string; expiresIn: number }
    const reply = await request.get('/oku-api/parent/getUserInfo', { headers: { authorization: `Bearer ${token}` } })
    const { data: userInfo } = (await reply.json()) as { data: UserProfile }
    await this.store({
      token: JSON.stringify({ tokenInfo: { token, expiresIn } }),
      user: JSON.stringify({ userInfo }),
      accessTokenExpireTime: Date.now() + expiresIn * 1000,
    })
    return { id, token }
  }

  /** Signs in with a text-message code, on the login page that is open. */
  async signInOnLoginPage() {
    const login = this.page('pages/login/index')
    await login.getByRole('button', { name: '手机号码验证码登录' }).click()
    await login.getByPlaceholder('请输入手机号码').fill(this.phone)
    await login.getByPlaceholder('请输入验证码').fill('1234')
    await login.getByText('我已阅读并同意').click()
    await login.getByRole('button', { name: '登录', exact: true }).click()
  }

  /** Opens the app on a page, such as "pages/me/me" or "pkg-extra/task/index?id=3". */
  async open(route = '') {
    await this.browser.goto(`/#/${route}`)
    return this.page(route.split('?')[0] || 'pages/index/index')
  }

  /** Returns the visible page with this route. If there are several, the one on top. */
  page(route: string) {
    return this.browser.locator(`.phone-page[data-route="${route}"]:visible`).last()
  }

  /** The layer above the pages, with dialogs, sheets and toasts. */
  get layer() {
    return this.browser.locator('#phone-layer')
  }

  /** Acts as if the user switched to another app, or returned from it. */
  async setHidden(hidden: boolean) {
    await this.browser.evaluate((value) => {
      Object.defineProperty(document, 'hidden', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  }

  toast(text: string) {
    return this.browser.locator('.toast', { hasText: text })
  }
}

/**
 * Changes the time stamps of taps: the app ignores the second of two quick taps at the same place, and Playwright taps faster than a
 * finger or, on a busy machine, more slowly. Taps then are a second apart, and the two clicks of a `dblclick` a tenth of a second.
 */
function paceTaps() {
  let now = 0
  const setTime = (event: Event, time: number) => Object.defineProperty(event, 'timeStamp', { value: time })
  const isSecondHalf = ({ detail, pointerType }: PointerEvent) => detail > 1 && pointerType === 'mouse'
  addEventListener('pointerdown', (touch) => setTime(touch, now + 1000), true)
  addEventListener('click', (tap) => setTime(tap, (now += isSecondHalf(tap) ? 100 : 1000)), true)
}

/** Pages that have sent the user's data to the speech service. Only then can they record. */
const connectedPages = new WeakSet<Page>()

/** Keeps `connectedPages` up to date. The app opens a new socket for each of its pages that scores reading aloud. */
function watchSpeechSocket(page: Page) {
  page.on('websocket', (socket) => {
    connectedPages.delete(page)
    socket.on('framesent', ({ payload }) => String(payload).startsWith('{"app"') && connectedPages.add(page))
  })
}

/** Waits until the speech service is connected. Before, the app ignores taps on the microphone. */
export const waitForSpeechService = (page: Page) =>
  expect.poll(() => connectedPages.has(page), 'the speech service is connected').toBe(true)

async function prepare(page: Page) {
  watchSpeechSocket(page)
  await page.addInitScript(paceTaps)
}

/** Opens the app on another phone, on which nobody is signed in. `phone` is the phone number for a sign-in. */
export async function anotherPhone(browser: Browser, phone = '') {
  const app = new App(await browser.newPage(), phone)
  await prepare(app.browser)
  await app.store({ 'phone:privacy': '1', has_shown_first_dialog: true })
  return app
}

export const test = base.extend<{ newcomer: boolean; app: App }>({
  newcomer: [false, { option: true }],
  page: async ({ page }, use) => {
    await prepare(page)
    await use(page)
  },
  app: async ({ page, newcomer }, use, info) => {
    const app = new App(page, freshPhone(info.workerIndex))
    await app.store({
      'phone:privacy': '1',
      'phone:permission:microphone': 'granted',
      ...(newcomer ? {} : { has_shown_first_dialog: true }),
    })
    await use(app)
  },
})
