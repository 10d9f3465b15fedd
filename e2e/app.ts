import { expect, test as base, type Browser, type Page } from '@playwright/test'
import type { Parent } from '../backend/state'
import type { UserProfile } from '../src/store/account'

export { expect }

let accounts = 0
/** A phone number that no other test uses. */
const freshPhone = (worker: number) => `139${String(worker).padStart(3, '0')}${String(++accounts).padStart(5, '0')}`

/** Lumetta as a phone shows it, past the consent unless `newcomer` is asked for. */
export class App {
  constructor(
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

  /** Signs this test's own parent in, with whatever of the account the test needs; `demo` gives it a demo account's past. */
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

  /** Signs this test's parent in on the login page that is open, by text message. */
  async signInThere() {
    const login = this.page('pages/login/index')
    await login.getByRole('button', { name: '手机号码验证码登录' }).click()
    await login.getByPlaceholder('请输入手机号码').fill(this.phone)
    await login.getByPlaceholder('请输入验证码').fill('1234')
    await login.getByText('我已阅读并同意').click()
    await login.getByRole('button', { name: '登录', exact: true }).click()
  }

  /** Opens the app at a route with its query, "pages/me/me" or "pkg-extra/task/index?id=3". */
  async open(route = '') {
    await this.browser.goto(`/#/${route}`)
    return this.page(route.split('?')[0] || 'pages/index/index')
  }

  /** The open page of that route; the one on top, should it be open several times. */
  page(route: string) {
    return this.browser.locator(`.phone-page[data-route="${route}"]:visible`).last()
  }

  /** What the phone draws over the pages: dialogs, sheets, toasts. */
  get layer() {
    return this.browser.locator('#phone-layer')
  }

  /** Another app comes before this one, or makes way for it again. */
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
 * To the app, taps come a second apart, and only the halves of a `dblclick` follow each other at once: Playwright is
 * faster than any finger, and on a busy machine slower. Two touches of one place are no double tap to it.
 */
function paceTaps() {
  let now = 0
  const date = (event: Event, time: number) => Object.defineProperty(event, 'timeStamp', { value: time })
  const isSecondHalf = ({ detail, pointerType }: PointerEvent) => detail > 1 && pointerType === 'mouse'
  addEventListener('pointerdown', (touch) => date(touch, now + 1000), true)
  addEventListener('click', (tap) => date(tap, (now += isSecondHalf(tap) ? 100 : 1000)), true)
}

/** Pages on which the speech service knows who reads. */
const listening = new WeakSet<Page>()

/** Each page of the app that scores a reading has a socket of its own. */
function followSpeech(page: Page) {
  page.on('websocket', (socket) => {
    listening.delete(page)
    socket.on('framesent', ({ payload }) => String(payload).startsWith('{"app"') && listening.add(page))
  })
}

/** Until then, the microphone refuses every tap. */
export const speechService = (page: Page) => expect.poll(() => listening.has(page), 'the speech service is connected').toBe(true)

async function prepare(page: Page) {
  followSpeech(page)
  await page.addInitScript(paceTaps)
}

/** Another phone, past the consent, with an account of its own or none. */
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
