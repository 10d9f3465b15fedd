/*
 * Checks in a browser what surrounds the single pages: consent, rotation, tabs, gestures,
 * keyboard, addresses, failed loads and the drawn phone. Tests mostly move about through the `app`
 * fixture: `app.open` goes to a route, and `app.page` finds the page of a route that is already
 * open. Outages are made with `page.route`, registered before the request they should catch, and
 * `unrouteAll` ends them. Many checks first wait for something visible, because a check that
 * something is hidden would also pass on a page that has not been drawn yet.
 */
import { expect, test } from './app'

test.describe('a newcomer', () => {
  test.use({ newcomer: true })

  test('is asked for consent on every page until it is given', async ({ app, page }) => {
    await app.open()
    const consent = app.layer.getByRole('dialog', { name: '感谢您使用Lumetta' })
    // Reading the agreement is not an answer: the dialog makes way for that page and must return
    // on the way back.
    await consent.getByText('《用户服务协议》').click()
    await expect(app.page('pkg-extra/user-agreement/index')).toBeVisible()
    await expect(consent).toBeHidden()
    await page.goBack()
    await expect(consent).toBeVisible()
    await consent.getByRole('button', { name: '不同意' }).click()
    // A refusal is not final. Pressing the button of the closed app leads back to the same dialog,
    // where consent can still be given.
    await page.getByRole('button', { name: '应用已退出' }).click()
    await consent.getByRole('button', { name: '同意并使用' }).click()
    await expect(consent).toBeHidden()
    await page.reload()
    await expect(app.page('pages/index/index')).toBeVisible()
    await expect(consent).toBeHidden()
  })
})

test('an Android phone asks about privacy before the app starts, until it is accepted', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '不同意并退出App' }).click()
  // Counts elements instead of checking visibility: after the refusal, no page may exist at all,
  // not even a hidden one.
  await expect(page.locator('.phone-page')).toHaveCount(0)
  await page.getByRole('button', { name: '应用已退出' }).click()
  await page.getByRole('button', { name: '同意并继续' }).click()
  const consent = page.getByRole('dialog', { name: '感谢您使用Lumetta' })
  await expect(consent).toBeVisible()
  // The reload shows that the first answer is kept. The privacy question does not return, while
  // the consent that is still open does.
  await page.reload()
  await expect(consent).toBeVisible()
})

test.describe('a tablet that lies sideways', () => {
  test.use({ viewport: { width: 1180, height: 820 } })

  test('shows one prompt to rotate it, and a message if it was not rotated', async ({ app, page }) => {
    // Must come before the app opens, so that the timers of the app run on the controlled clock.
    await page.clock.install()
    await app.open()
    const turned = page.getByRole('button', { name: '我已旋转' })
    await expect(turned).toBeVisible()
    // Fires the timers of a whole second, so a second prompt opened by a timer would show up in
    // the count.
    await page.clock.runFor(1000)
    await expect(turned).toHaveCount(1)
    // The viewport is still 1180 × 820, so the claim to have rotated the device is answered with a
    // request to do so.
    await turned.click()
    await expect(app.toast('请手动旋转设备至竖屏')).toBeVisible()

    // 1100 × 820 is still wider than high, so the change of size brings the prompt back. At 820 ×
    // 1180 the same button gets the other message.
    await page.setViewportSize({ width: 1100, height: 820 })
    await expect(turned).toBeVisible()
    await page.setViewportSize({ width: 820, height: 1180 })
    await turned.click()
    await expect(app.toast('已切换竖屏，体验更佳')).toBeVisible()
  })
})

test('each of the four tabs opens its page and is marked as current', async ({ app, page }) => {
  await app.open()
  // The home page comes last because the app starts there. That way each step really changes the
  // page.
  for (const [tab, route] of [
    ['真人伴学', 'pages/elegance/elegance'],
    ['学币商城', 'pages/shop/shopIndex'],
    ['我的', 'pages/me/me'],
    ['首页', 'pages/index/index'],
  ] as const) {
    await page.locator('.tab-bar:visible').getByText(tab).click()
    await expect(app.page(route)).toBeVisible()
    // A check against a single text fails if the locator finds several elements, so this also
    // proves that no second tab is marked.
    await expect(page.locator('.tab-bar:visible [aria-current=page]')).toHaveText(tab)
  }
})

test('buttons still work after the phone’s clock was set back', async ({ app, page }) => {
  await page.clock.install({ time: new Date('2026-03-01T12:02:00') })
  const me = await app.open('pages/me/me')
  await expect(me).toBeVisible()
  // Two minutes back, from 12:02 to 12:00. Code that compares the time of a click with an earlier
  // one now gets a negative difference, and must not ignore the click because of it.
  await page.clock.setSystemTime(new Date('2026-03-01T12:00:00'))
  await page.locator('.tab-bar:visible').getByText('首页').click()
  await expect(app.page('pages/index/index')).toBeVisible()
})

for (const pointer of ['a finger', 'the mouse']) {
  test(`pulling a page down with ${pointer} reloads it`, async ({ app, page }) => {
    await app.signIn({ demo: true })
    const ledger = await app.open('pkg-extra/coin/detail')
    const row = ledger.getByRole('listitem').first()
    // The first row moves along with the pulled page, so its y coordinate shows how far the page
    // has been pulled.
    const place = async () => (await row.boundingBox())!.y
    const before = await place()
    // Playwright's own touchscreen can only tap. A drag by finger needs raw touch events, which
    // the DevTools protocol of Chromium offers.
    const phone = await page.context().newCDPSession(page)
    // The end of a touch is sent without y and so with an empty list of points, as no finger is
    // left on the screen.
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      phone.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] })
    const [press, move, release] =
      pointer === 'a finger'
        ? [(y: number) => touch('touchStart', y), (y: number) => touch('touchMove', y), () => touch('touchEnd')]
        : [
            (y: number) => page.mouse.move(200, y).then(() => page.mouse.down()),
            (y: number) => page.mouse.move(200, y),
            () => page.mouse.up(),
          ]

    // Starts listening before the gesture, so the request can't be missed. The rows are already
    // shown by now, so their first load does not count.
    const reloaded = page.waitForRequest('**/parent/getIntegralList*')
    await press(200)
    // Twenty moves of 10 pixels, from 210 to 400, 200 pixels below the start. The page only has to
    // follow by more than 80, which leaves room for resistance.
    for (let y = 210; y <= 400; y += 10) await move(y)
    await expect.poll(place).toBeGreaterThan(before + 80)
    await release()
    await reloaded
  })
}

test('a click during which the mouse moves slightly does not pull the page down', async ({ app, page }) => {
  await app.signIn()
  const albums = await app.open('pkg-extra/original-animation/index')
  const { x, y } = (await albums.getByText('ABC 字母乐园').boundingBox())!
  await page.mouse.move(x + 5, y + 5)
  await page.mouse.down()
  // Moves 2 pixels with the button held down. This must still count as a click and open the album.
  await page.mouse.move(x + 5, y + 7, { steps: 2 })
  await page.mouse.up()
  await expect(app.page('pkg-extra/original-animation/detail')).toBeVisible()
})

test('a page of plain text can be scrolled by keyboard; on other pages, the Tab key only stops at controls', async ({ app, page }) => {
  const rules = await app.open('pkg-extra/coin/rule')
  await expect(rules.getByRole('table')).toBeVisible()
  await page.keyboard.press('Tab')
  // Scrolls only if the Tab key has put the focus on the scrolling area. On the login page below,
  // the same key must go straight to the first button.
  await page.keyboard.press('End')
  await expect(rules.getByRole('paragraph').last()).toBeInViewport()

  const login = await app.open('pages/login/index')
  await expect(login.getByRole('button').first()).toBeVisible()
  await page.keyboard.press('Tab')
  await expect(login.getByRole('button').first()).toBeFocused()
})

test('an address with long parameters opens its page, also after a reload; an unknown address changes nothing', async ({ app, page }) => {
  // Each of the 2000 characters takes nine characters when encoded, so the parameter is over
  // 18,000 characters long.
  const record = encodeURIComponent(JSON.stringify({ words: '词'.repeat(2000) }))
  const route = 'pkg-extra/settings/debug-log'
  await app.open()
  await expect(app.page('pages/index/index')).toBeVisible()
  await expect(await app.open(`${route}?item=${record}`)).toBeVisible()
  await page.reload()
  await expect(app.page(route)).toBeVisible()
  // The full address is kept in the history state, which survives a reload, while the visible hash
  // ends with the bare route, as checked below.
  expect(await page.evaluate(() => (history.state as { url: string }).url)).toBe(`${route}?item=${record}`)

  await app.open('no/such/page')
  await expect(page).toHaveURL(new RegExp(`#/${route}$`))
  await expect(app.page(route)).toBeVisible()
  // One step back reaches the home page, so the unknown address has left no entry in the history.
  await page.goBack()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('if the question about privacy fails to load, there is a button to retry', async ({ page }) => {
  await page.route(/PrivacyPrompt/, (route) => route.abort())
  await page.goto('/')
  const retry = page.getByRole('button', { name: '重试' })
  await expect(retry).toBeVisible()
  // The block must be lifted before the click, or the retry would fail like the first attempt.
  await page.unrouteAll()
  await retry.click()
  await expect(page.getByRole('button', { name: '同意并继续' })).toBeVisible()
})

test('the app and its pages open with their styles, although the first request for each style sheet has failed', async ({ app, page }) => {
  test.skip(!!process.env.LIVE, 'only a build has style sheets')
  const requested: string[] = []
  await page.route(/\.css$/, (route) => {
    const url = route.request().url()
    // Must be worked out before the address is added to the list. The first request for an address
    // is then aborted, and later ones go through.
    const isFirst = !requested.includes(url)
    requested.push(url)
    return isFirst ? route.abort() : route.continue()
  })
  await expect(await app.open('pkg-extra/settings/index')).toHaveCSS('position', 'absolute')
  // Exactly two requests: the failed one and a single retry.
  expect(requested.filter((url) => url.includes('SettingsPage'))).toHaveLength(2)
})

test('while the server cannot be reached, a page that fails to load is not reported as a new release', async ({ app, page }) => {
  await page.route(/SettingsPage/, (route) => route.abort())
  const me = await app.open('pages/me/me')
  await expect(me).toBeVisible()
  // Blocked only after the app has opened, since the app itself is loaded from this path. Now the
  // start page fails as well as the code, which makes it an outage and not a missing file.
  await page.route(
    ({ pathname }) => pathname === '/',
    (route) => route.abort(),
  )
  await me.getByText('设置').click()
  await expect(app.toast('网络错误，换个网络试试')).toBeVisible()
  await page.unrouteAll()
  // The same entry works once the server is back, so the failed load must not be remembered.
  await me.getByText('设置').click()
  await expect(app.page('pkg-extra/settings/index')).toBeVisible()
})

test('if the code of a page is gone after a new release, the app offers to reload, and then opens that page', async ({ app, page }) => {
  // Unlike in the test above, the server answers, but with 404 for this code. That is what a new
  // release looks like to an app that is still open.
  await page.route(/SettingsPage/, (route) => route.fulfill({ status: 404 }))
  const me = await app.open('pages/me/me')
  await me.getByText('设置').click()
  await page.getByRole('button', { name: '重新加载' }).click()
  // The code is still missing. The page can't be the first one, so the home page opens.
  await expect(app.page('pages/index/index')).toBeVisible()
  await page.unrouteAll()
  await page.getByRole('button', { name: '重新加载' }).click()
  // Nobody has clicked on the settings again: the app has remembered the wanted page across the
  // reloads.
  await expect(app.page('pkg-extra/settings/index')).toBeVisible()
})

test('the app can be served from any folder', async ({ app, page }) => {
  test.skip(!!process.env.LIVE, 'only a build can be moved')
  // The server knows no such folder, so it is cut from the path: `/folder/static/tabbar/home.png`
  // is fetched as `/static/tabbar/home.png`, while the browser keeps the longer address.
  await page.route('**/folder/**', (route) => route.continue({ url: route.request().url().replace('/folder/', '/') }))
  await page.goto('/folder/#/pages/me/me')
  const icon = app.page('pages/me/me').getByRole('button', { name: '首页' }).locator('img')
  // The `src` property is the resolved address. An icon addressed from the root of the host would
  // lack the folder here.
  await expect(icon).toHaveJSProperty('src', `${new URL(page.url()).origin}/folder/static/tabbar/home.png`)
})

test('a wide screen shows the app inside a drawn phone', async ({ browser, baseURL }) => {
  const desk = await browser.newPage({ viewport: { width: 1280, height: 900 }, isMobile: false, hasTouch: false, baseURL })
  // Runs before the scripts of the page and in its frames too, so the privacy question is already
  // answered when the app starts.
  await desk.addInitScript(() => localStorage.setItem('phone:privacy', '"1"'))
  await desk.goto('/#/pkg-extra/settings/debug-log')
  const phone = desk.frameLocator('iframe')
  await expect(phone.getByText('网络诊断日志')).toBeVisible()
  // The hash of the outer page changes, and the app inside the frame must follow.
  await desk.evaluate(() => (location.hash = '#/pages/shop/shopIndex'))
  await expect(phone.locator('[data-route="pages/shop/shopIndex"]')).toBeVisible()
  await desk.close()
})
