/*
 * Drives the login page by text message code and by password, and checks where the app goes
 * afterwards: to the page in the redirect, to the home tab, or back to a half-finished form.
 * Accounts are prepared through the test endpoint `/test/parent`. Posting there again for the same
 * phone starts a new session and so ends the one in the app, which is how the tests imitate a
 * sign-in on another phone. Tests with two parents wrap a second App around the same page or
 * around another window.
 */
import { createHash } from 'node:crypto'
import { App, expect, test } from './app'
import { loseNextReply } from './network'
import { fillCard, fillIdentity, press, REAL_NAME_PAGE } from './settings'

const WALLET = '/pkg-extra/wallet/index?from=login'
const LEVELS = 'pkg-study/wordlearning/index'
const BOOK = { bookId: 4101 }
/**
 * An account without a role is asked to choose one after signing in. Tests spread this into the
 * account data to go straight to the next page.
 */
const role = { profile: { roleInfoVOList: [{ id: 1, name: '家长' }] } }

/**
 * The redirect may have its own query, such as "?from=login". Without the encoding, its "?" and
 * "=" would mix with those of the login route.
 */
const openLogin = (app: App, redirect: string) => app.open(`pages/login/index?redirect=${encodeURIComponent(redirect)}`)

/**
 * Returns right after the last click, without waiting for the answer. Callers check the outcome
 * themselves, so the function also serves for a wrong code and for a reply that is held back.
 */
async function signInByCode(app: App, code = '1234') {
  const login = app.page('pages/login/index')
  await login.getByRole('button', { name: '手机号码验证码登录' }).click()
  await login.getByPlaceholder('请输入手机号码').fill(app.phone)
  await login.getByPlaceholder('请输入验证码').fill(code)
  await login.getByText('我已阅读并同意').click()
  await login.getByRole('button', { name: '登录', exact: true }).click()
}

test('a new parent signs in by text message, chooses a role and returns to the page they wanted', async ({ app, page }) => {
  const login = await openLogin(app, WALLET)
  await login.getByRole('button', { name: '注册' }).click()
  await login.getByRole('button', { name: '获取验证码' }).click()
  await expect(app.toast('请先输入手机号码')).toBeVisible()
  await login.getByPlaceholder('请输入手机号码').fill(app.phone)
  await login.getByRole('button', { name: '获取验证码' }).click()
  await expect(app.toast('验证码已发送')).toBeVisible()
  // The button turns into a countdown, such as "59s后重发", so the pattern accepts whatever second is
  // showing.
  await expect(login.getByRole('button', { name: /^\d+s后重发$/ })).toBeVisible()

  const register = login.getByRole('button', { name: '注册' })
  await login.getByPlaceholder('请输入验证码').fill('1234')
  await register.click()
  await expect(app.toast('请先同意用户协议、隐私政策和会员服务协议')).toBeVisible()
  await login.getByText('我已阅读并同意').click()
  await register.click()
  // The server saves the role, but the app must look at the profile to learn of it.
  await loseNextReply(page, 'parent/bindParentRole')
  await app.layer.getByRole('dialog', { name: '请选择您的角色' }).getByRole('button', { name: '两个都是' }).click()
  await expect(app.page('pkg-extra/wallet/index')).toBeVisible()
  // The "?" is escaped because it would otherwise make the letter before it optional. The "$"
  // makes sure that the query of the wanted page is kept to its end and nothing is added.
  await expect(app.browser).toHaveURL(new RegExp(`#${WALLET.replace('?', '\\?')}$`))
})

test('a parent signs in by password, and a reload keeps them signed in', async ({ app, page, request }) => {
  // The account holds the MD5 hash of "secret 1", not the text, so the sign-in works only if the
  // app's password ends up as the same hash.
  const password = createHash('md5').update('secret 1').digest('hex')
  await request.post('/test/parent', { data: { phone: app.phone, password, ...role } })
  await app.store({ booklist: BOOK })
  const login = await openLogin(app, `/${LEVELS}`)
  await login.getByRole('button', { name: '密码登录' }).click()
  await login.getByText('我已阅读并同意').click()
  await login.getByPlaceholder('请输入手机号码').fill(app.phone)
  await login.getByPlaceholder('请输入密码').fill('wrong')
  await login.getByRole('button', { name: '登录', exact: true }).click()
  await expect(app.toast('手机号码或密码错误')).toBeVisible()
  // The spaces at both ends are deliberate. The hash was made without them, so this passes only if
  // they are dropped, while the space inside the password has to stay.
  await login.getByPlaceholder('请输入密码').fill(' secret 1 ')
  await login.getByRole('button', { name: '登录', exact: true }).click()
  await expect(app.page(LEVELS)).toBeVisible()

  // The reload has begun, so the next answer is not for the old page.
  await page.reload({ waitUntil: 'commit' })
  // Code 0 shows that the reloaded page still has a valid login, without a new sign-in.
  const levels = await page.waitForResponse(/findBookUnitWordGroup/)
  expect(await levels.json()).toMatchObject({ code: 0 })
})

test('after signing in by an invalid link, the home tab opens', async ({ app, request }) => {
  await request.post('/test/parent', { data: { phone: app.phone, ...role } })
  // "%zz" is no valid escape, so decodeURIComponent throws on it. The sign-in must still end on a
  // usable page.
  await app.open('pages/login/index?redirect=%zz')
  await signInByCode(app)
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('a parent who reads an agreement while the sign-in is pending is signed in afterwards', async ({ app, page, request }) => {
  await request.post('/test/parent', { data: { phone: app.phone, ...role } })
  // The Promise constructor runs its callback at once, so `answer` is the real resolve function
  // before the route below can be called. The empty function only satisfies the type until then.
  let answer = () => {}
  const read = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/parent/smsLogin', async (route) => {
    await read
    await route.continue()
  })
  const login = await openLogin(app, WALLET)
  await signInByCode(app)
  // The sign-in request is still waiting for `read` here, so the agreement opens on top of a login
  // page that has no answer yet.
  await login.getByText('《会员服务协议》').click()
  await expect(app.page('pkg-extra/settings/vip-agreement')).toBeVisible()
  answer()
  await expect(app.toast('登录成功')).toBeVisible()
  // The success message came while the agreement was in front. Going back must therefore lead to
  // the wanted page and not to the finished login page.
  await page.goBack()
  await expect(app.page('pkg-extra/wallet/index')).toBeVisible()
})

test('a login ended by another phone shows a message, and the next sign-in returns to the page', async ({ app, request }) => {
  await app.signIn(role)
  await app.store({ booklist: BOOK })
  // A second session for the same phone makes the app's token stale, so the first request of the
  // page opened next is refused.
  await request.post('/test/parent', { data: { phone: app.phone } })
  await app.open(LEVELS)
  await expect(app.toast('您的账号已被其他设备登录，请重新登录')).toBeVisible()
  await signInByCode(app)
  await expect(app.page(LEVELS)).toBeVisible()
})

/** Fills in the real-name form and sends it, just after a sign-in on another phone has ended the session. */
async function sendFormWithoutLogin(app: App) {
  await app.signIn(role)
  const form = app.page(REAL_NAME_PAGE)
  await press(await app.open('pkg-extra/settings/index'), '实名认证')
  await press(app.browser.getByRole('dialog'), '立即认证')
  await fillIdentity(app)
  await press(form, '下一步')
  await fillCard(app)
  // Ends the session only after both steps are filled in. Any earlier, a request of the form
  // itself could send the parent to the login page before there is anything worth keeping.
  await app.browser.request.post('/test/parent', { data: { phone: app.phone } })
  await press(form, '提交认证')
  await expect(app.page('pages/login/index')).toBeVisible()
  return form
}

test('after signing in again, a parent returns to the filled-in form and sends it', async ({ app, page }) => {
  const form = await sendFormWithoutLogin(app)
  await app.signInOnLoginPage()
  // Starts waiting only now, because the refused attempt inside `sendFormWithoutLogin` may have
  // used the same address. The request caught here is the one sent after the new sign-in.
  const sent = page.waitForRequest('**/applyRealName')
  await press(form, '提交认证')
  expect((await sent).postDataJSON()).toMatchObject({ idCard: '11010119880808001X', bankCode: 'CCB' })
  await expect(form.getByText('审核中，请耐心等待')).toBeVisible()
})

test('another parent who signs in sees no page of the previous parent', async ({ app, page, request }) => {
  const form = await sendFormWithoutLogin(app)
  // Changes the prefix of the phone, for example 13900000001 to 13700000001, which gives a second
  // account that is still unique to this test. The App shares the page, so the other parent signs
  // in on the very login page that the first one was sent to.
  const other = new App(page, app.phone.replace(/^139/, '137'))
  await request.post('/test/parent', { data: { phone: other.phone, ...role } })
  await other.signInOnLoginPage()
  await expect(form.getByLabel('姓名')).toHaveValue('')
  // Exactly one page may remain. Pages of the previous parent would otherwise lie under the form,
  // and going back would reveal them.
  await expect(page.locator('.phone-page')).toHaveCount(1)
  await page.goBack()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test("another parent who signs in gets to the home page, not to the previous parent's sentence level", async ({ app, page, request }) => {
  await app.signIn()
  await app.store({ booklist: BOOK, wordrecall: { unitId: 410100101 } })
  await request.post('/test/parent', { data: { phone: app.phone } })
  await app.open('pkg-study/sentence-builder/index')
  const other = new App(page, app.phone.replace(/^139/, '137'))
  await request.post('/test/parent', { data: { phone: other.phone, ...role } })
  await other.signInOnLoginPage()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('a sign-in closes the pages of another parent in another window', async ({ app, context, request }) => {
  // A second page of the same context shares cookies and local storage with the first, as two
  // windows of one browser do. A page in a context of its own would notice nothing of the other
  // sign-in.
  const earlier = new App(await context.newPage(), app.phone.replace(/^139/, '137'))
  await request.post('/test/parent', { data: { phone: earlier.phone, ...role } })
  await openLogin(app, WALLET)
  await openLogin(earlier, '/pkg-extra/order/index')
  await earlier.signInOnLoginPage()
  await expect(earlier.page('pkg-extra/order/index')).toBeVisible()

  await app.signInOnLoginPage()
  // No account was prepared for this phone, so the role dialog appears here, unlike for the
  // earlier parent.
  await press(app.layer, '两个都是')
  await expect(app.page('pkg-extra/wallet/index')).toBeVisible()
  await expect(earlier.page('pages/index/index')).toBeVisible()
})

test('a guest who must sign in to choose an address returns to the order after choosing it once', async ({ app, page, request }) => {
  const signedIn = await request.post('/test/parent', { data: { phone: app.phone, ...role } })
  const { token } = (await signedIn.json()) as { token: string }
  const address = { name: '乐乐妈妈', phone: '13900001111', detailedAddress: '幸福路 1 号', isDefault: 1 }
  // Saves the address before the app signs in, so the list has an entry to choose as soon as the
  // guest comes back from the login page.
  await request.post('/oku-api/parent/insertUserAddress', { data: address, headers: { authorization: `Bearer ${token}` } })

  await press(await app.open('pages/shop/shopIndex'), /铅笔/)
  await press(page, '立即兑换')
  // The quantity is raised before the sign-in. The total on the pay button at the end thus shows
  // whether the order came through the detour.
  await press(page, '增加数量')
  await press(page, '请选择收货地址')
  await app.signInOnLoginPage()
  // The address is pressed once only. The checks below expect the order with this address, not a
  // second request to choose.
  await press(page, /乐乐妈妈/)
  await expect(page.getByRole('dialog', { name: '选择地址' })).toContainText('幸福路 1 号')
  await expect(page.getByRole('button', { name: '立即支付 (80学币)' })).toBeVisible()
})

test('a guest who leaves the login page returns to the previous page', async ({ app, page }) => {
  const me = await app.open('pages/me/me')
  await press(me, '学习记录')
  await expect(app.page('pages/login/index')).toBeVisible()
  await page.goBack()
  await expect(me).toBeVisible()
  // The login page must be gone and not merely hidden, so the page left behind is the only one.
  await expect(page.locator('.phone-page')).toHaveCount(1)
})

test('the log of failed requests contains no secrets, and can be copied and cleared', async ({ app, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.open('pages/login/index')
  // Uses a code that is refused, which gives the log a failed request, and that differs from the
  // usual one, so that its digits can be searched for in the copied text.
  await signInByCode(app, '8642')
  await expect(app.toast('验证码错误')).toBeVisible()
  // Changing only the hash moves to the log without reloading the document, so what the app holds
  // in memory stays. The `void` keeps evaluate from returning the assigned string.
  await page.evaluate(() => void (location.hash = '#/pkg-extra/settings/debug-log'))

  const log = app.page('pkg-extra/settings/debug-log')
  await expect(log.getByText('共 2 条')).toBeVisible()
  await log.getByRole('button', { name: '复制全部日志' }).click()
  await expect(app.toast('日志已复制')).toBeVisible()
  const copied = await page.evaluate(() => navigator.clipboard.readText())
  expect(copied).toContain('业务错误 POST')
  // The phone may appear only with its middle masked: 13900001234 becomes 139****1234. The next
  // check rejects the full number and the code anywhere in the text.
  expect(copied).toContain(`${app.phone.slice(0, 3)}****${app.phone.slice(-4)}`)
  expect(copied).not.toMatch(new RegExp(`8642|${app.phone}`))

  await log.getByRole('button', { name: '清空' }).click()
  await page.getByRole('dialog', { name: '清空日志' }).getByRole('button', { name: '确定' }).click()
  await expect(log.getByText('共 0 条')).toBeVisible()
  await expect(log.getByText('(暂无报错日志，请复现问题后再查看)')).toBeVisible()
})
