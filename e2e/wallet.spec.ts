/*
 * Tests the money paths of the wallet: top-up, refund, withdrawal and gifts. Most tests sign in
 * with a prepared balance, act through the pages and then compare the balance, which shows whether
 * an operation counted once, twice or not at all. Several lose replies or delay requests on
 * purpose, because the app must then repeat a request without repeating its effect. Amounts are
 * prepared in cents but shown in yuan.
 */
import { createHash } from 'node:crypto'
import type { Route } from '@playwright/test'
import { anotherPhone, App, expect, test } from './app'
import { loseNextReply, loseReplies } from './network'
import { CARD_NUMBER, fillRealName, pickPhoto, press, setPayPassword, waitForReview } from './settings'

const WALLET = 'pkg-extra/wallet/index'
const GIFT = 'pkg-extra/wallet/point-gift'
const RECEIVE = 'pkg-extra/wallet/point-receive'
/**
 * The phone number of a parent who may use all features of the wallet. Only one test may sign in with it: a second sign-in would end the
 * session of the first.
 */
const ALLOWED_PHONE = '13800000009'
const PAY_PASSWORD = '135790'

const digestOf = (text: string) => createHash('md5').update(text).digest('hex')
/**
 * The prepared account takes the digest, while the tests type the plain digits into the dialog.
 */
const payPassword = digestOf(PAY_PASSWORD)
/**
 * Builds a balance from equal entries: 25 entries of 100 cents make 25 yuan and also fill more
 * than one page of the log.
 */
const rewards = (count: number, cents: number) =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1, type: 1, cents, time: '2025-01-01 10:00:00' }))

/**
 * The exact match matters: the name of the dialog that asks to set a pay password is part of the
 * name of the one that asks to enter it.
 */
const dialog = (app: App, name: string) => app.browser.getByRole('dialog', { name, exact: true })
/**
 * Reads the wallet page, so the wallet must be on screen or reachable again before the balance can
 * be compared.
 */
const balance = (app: App) => app.page(WALLET).getByRole('region', { name: '我的余额' }).locator('strong')

async function enterPayPassword(app: App, password: string) {
  await dialog(app, '请输入支付密码').getByLabel('支付密码').fill(password)
  await press(dialog(app, '请输入支付密码'), '确认')
}

/** Enters the pay password. The server executes the request, but the reply is lost, so the app must send it again. */
async function payWithLostReply(app: App, endpoint: string) {
  // Has to be in place before the password is confirmed, since confirming sends the request.
  await loseNextReply(app.browser, endpoint)
  await enterPayPassword(app, PAY_PASSWORD)
}

test('a parent tops up the wallet and requests a refund', async ({ app: { browser } }) => {
  // Wraps the same browser page in an `App` with the fixed phone number in place of the one the
  // fixture has chosen.
  const app = new App(browser, ALLOWED_PHONE)
  await app.signIn({ isWechatBound: true, payPassword: '', payments: [], moneyLog: rewards(25, 100), profile: { verification: 1 } })
  const wallet = await app.open(WALLET)
  // The log comes in pages of 20. Scrolling to the last row loads the other five.
  await expect(wallet.getByRole('listitem')).toHaveCount(20)
  await wallet
    .getByRole('listitem')
    .last()
    .evaluate((row) => row.scrollIntoView())
  await expect(wallet.getByRole('listitem')).toHaveCount(25)

  await press(wallet, '余额充值')
  const sheet = dialog(app, '余额充值')
  await sheet.getByLabel('请输入充值金额').fill('20000')
  // `hover` waits until the button is visible, has stopped moving and isn't covered. The forced
  // click then skips all checks, including the one that the button is enabled.
  await sheet.getByRole('button', { name: '确认充值' }).hover()
  await sheet.getByRole('button', { name: '确认充值' }).click({ force: true })
  await expect(app.toast('单次充值最多10000元')).toBeVisible()
  // The letter and the third decimal are dropped, so the button offers ¥12.34.
  await sheet.getByLabel('请输入充值金额').fill('a12.345')
  await press(sheet, '确认充值 ¥12.34')
  // The amount is locked while the payment is open, so it can't differ from what is being paid.
  await expect(sheet.getByLabel('请输入充值金额')).not.toBeEditable()
  await press(dialog(app, '微信支付'), '取消支付')
  // Cancelling keeps the amount, so the same button is there again.
  await press(sheet, '确认充值 ¥12.34')
  // Without the exact match, the name would also fit the button that cancels the payment.
  await dialog(app, '微信支付').getByRole('button', { name: '支付', exact: true }).click()
  await expect(app.toast('支付成功')).toBeVisible()
  // 25 from the prepared log plus 12.34.
  await expect(balance(app)).toHaveText('37.34')
  await expect(wallet.getByRole('listitem').first()).toHaveText(/微信充值余额.*\+12\.34/)

  // Opening the cashier's link is not a payment yet.
  await press(wallet, '余额充值')
  await expect(sheet.getByLabel('请输入充值金额')).toBeEmpty()
  await sheet.getByLabel('请输入充值金额').fill('5000')
  // The cashier's link goes through the clipboard, from which the end of this test reads it.
  await browser.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await expect(app.toast('')).toBeHidden()
  await press(sheet, '确认充值')
  await press(dialog(app, '请完成支付'), '确定')
  await expect(sheet).toBeHidden()
  await expect(app.toast('正在确认支付结果')).toBeVisible()

  await press(wallet, '充值记录')
  const record = app.page('pkg-extra/wallet/recharge-record')
  const refund = dialog(app, '申请退款')
  await press(record, '申请退款')
  // The spaces around the reason must be gone in the record, which is checked below.
  await refund.getByLabel('退款原因').fill(' 多充了 ')
  await press(refund, '确认退款')
  // No pay password exists yet, so the refund leads to the settings first and then back to the
  // list, with its dialog still open.
  await press(dialog(app, '支付密码'), '去设置')
  await setPayPassword(app, PAY_PASSWORD)
  // Both top-ups are listed: the one of 12.34 and the one of 5000 that isn't paid yet.
  await expect(record.getByRole('listitem')).toHaveCount(2)
  await press(refund, '确认退款')
  // Cancelling the password must leave the refund form usable for another attempt.
  await press(dialog(app, '请输入支付密码'), '取消')
  await press(refund, '确认退款')
  await payWithLostReply(app, 'refund')
  await expect(record.getByRole('listitem').filter({ hasText: '备注：多充了' })).toContainText('状态：退款中')
  await press(record, '返回')
  // 37.34 less 12.34. The refund was sent twice because of the lost reply, but must be deducted
  // once.
  await expect(balance(app)).toHaveText('25')

  // The top-up at the cashier is paid only now. The form, which already contains the next amount, must stay as it is.
  await press(wallet, '余额充值')
  await sheet.getByLabel('请输入充值金额').fill('50')
  // Plays the part of the cashier: a POST to the copied link pays the 5000.
  await browser.request.post(await browser.evaluate(() => navigator.clipboard.readText()))
  // Pretends that the browser is online again, after which the app has to notice the payment.
  await browser.evaluate(() => dispatchEvent(new Event('online')))
  await expect(app.toast('上一笔支付已成功')).toBeVisible()
  await expect(balance(app)).toHaveText('5025')
  await expect(sheet.getByLabel('请输入充值金额')).toHaveValue('50')
})

test('a parent without access to all features can’t top up, and sees only the first page of the balance log', async ({ app }) => {
  await app.signIn({ moneyLog: rewards(25, 100) })
  const wallet = await app.open(WALLET)
  await expect(wallet.getByText('没有更多了')).toBeVisible()
  await expect(wallet.getByRole('listitem')).toHaveCount(20)
  // The name matches as a part, so neither the button for a top-up nor the one for its records may
  // exist.
  await expect(wallet.getByRole('button', { name: '充值' })).toHaveCount(0)
  // Opening the page directly must not help either: the parent ends up on the home page.
  await app.open('pkg-extra/wallet/recharge-record')
  await expect(app.toast('暂无权限')).toBeVisible()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('a parent verifies their name, sets a pay password and withdraws to their bank card', async ({ app }) => {
  // Triples the timeout, because this path includes a review that the test has to wait for.
  test.slow()
  const { token } = await app.signIn({ moneyLog: rewards(1, 80_50) })
  const wallet = await app.open(WALLET)
  await press(wallet, '余额提现')
  await press(dialog(app, '实名认证'), '立即认证')
  await fillRealName(app)
  await waitForReview(app, token)
  // The wait starts together with the step back, or the reply could be missed. Without it, the
  // next tap could still meet the parent's data from before the review.
  await Promise.all([app.browser.waitForResponse(/getUserInfo/), app.browser.goBack()])
  await expect(wallet.getByRole('listitem')).toHaveCount(1)

  await press(wallet, '余额提现')
  await app.browser.getByText('银行卡提现').click()
  const form = app.page('pkg-extra/wallet/bank-withdraw')
  await expect(form.getByLabel('银行卡号')).toHaveValue(CARD_NUMBER)
  await press(form, '全部提现')
  await press(form, '提交申请')
  await press(dialog(app, '支付密码'), '去设置')
  await setPayPassword(app, PAY_PASSWORD)
  await press(form, '提交申请')
  // A wrong password keeps the dialog open, so the right one can be entered without submitting the
  // form again.
  await enterPayPassword(app, '000000')
  await expect(app.toast('支付密码错误')).toBeVisible()
  await enterPayPassword(app, PAY_PASSWORD)
  await expect(balance(app)).toHaveText('0')

  await press(wallet, '提现记录')
  // Accepts three states, because the request may be processed further while the test is looking
  // at it.
  await expect(app.page('pkg-extra/wallet/withdraw-record').getByRole('listitem')).toHaveText(/^提现80\.5.*状态：(待审核|已同意|已打款)/)
})

test('a withdrawal to WeChat requires the account’s QR code', async ({ app }) => {
  await app.signIn({ payPassword, moneyLog: rewards(1, 50_00), profile: { verification: 1, verificationName: '李明' } })
  // The prepared profile is already verified, so the form can be opened directly with its balance
  // in the query.
  const form = await app.open('pkg-extra/wallet/wechat-withdraw?points=50')
  await form.getByLabel('实名认证').fill('李明')
  await form.getByLabel('微信号').fill('liming')
  await form.getByLabel('请输入提现余额').fill('20')
  await press(form, '提交申请')
  await expect(app.toast('请上传收款码')).toBeVisible()
  await pickPhoto(app, () => press(form, '上传收款码'))
  await expect(form.getByRole('button', { name: '更换收款码' })).toBeEnabled()
  // The route handler is the promise's own `resolve`, so the test receives the intercepted request
  // and the upload hangs until `continue` is called. `times: 1` leaves later uploads alone.
  const upload = new Promise<Route>((hold) => void app.browser.route('**/uploadImage', hold, { times: 1 }))
  await pickPhoto(app, () => press(form, '更换收款码'))
  const held = await upload
  // A code from the first upload exists, yet the form must not submit while its replacement is on
  // the way.
  await press(form, '提交申请')
  await expect(app.toast('收款码上传中，请稍候')).toBeVisible()
  await held.continue()
  // The button is enabled again once the upload has ended; submitting earlier would only bring the
  // same message.
  await expect(form.getByRole('button', { name: '更换收款码' })).toBeEnabled()
  await press(form, '提交申请')
  await enterPayPassword(app, PAY_PASSWORD)
  await expect(app.toast('提交成功')).toBeVisible()
})

test('a gift made in two windows at the same time is made once, and both windows show its success', async ({ app, context }) => {
  await app.signIn({ payPassword, moneyLog: rewards(1, 300_00) })
  // The second window belongs to the same browser context and so shares the session. Another
  // sign-in would end it.
  const windows = [app, new App(await context.newPage(), app.phone)]
  // Brings both windows to the password dialog before either pays.
  for (const window of windows) {
    const form = await window.open(GIFT)
    await form.getByLabel('请输入赠送余额').fill('100')
    await press(form, '立即赠送')
  }
  // Holds each request back for two seconds, so that both windows are waiting at the same time.
  // The route is set on the context because it must cover both.
  await context.route('**/createPointsTransfer*', (route) => setTimeout(() => void route.continue(), 2000))
  await Promise.all(windows.map((window) => enterPayPassword(window, PAY_PASSWORD)))
  // Which window gets which outcome depends on timing, so either sign of success is accepted in
  // each.
  const outcomes = windows.map((window) => window.page('pkg-extra/wallet/point-success').or(window.toast('上一笔余额赠送已成功')))
  for (const outcome of outcomes) await expect(outcome).toBeVisible()
  await app.open(WALLET)
  // 300 less 100. A second gift would leave 100.
  await expect(balance(app)).toHaveText('200')
})

test('making a gift, receiving it and a withdrawal count once if their replies are lost', async ({ app }) => {
  // With name and card already verified, the withdrawal needs no detour through the settings.
  const profile = { verification: 1, verificationName: '李明', bankCard: CARD_NUMBER, bankName: '中国建设银行', bankCode: 'CCB' }
  await app.signIn({ payPassword, moneyLog: rewards(1, 300_00), profile })
  const gift = await app.open(GIFT)
  await gift.getByLabel('请输入赠送余额').fill('100')
  await press(gift, '立即赠送')
  await payWithLostReply(app, 'createPointsTransfer')
  await press(app.page('pkg-extra/wallet/point-success'), '返回')
  await expect(gift).toContainText('可赠送余额 200')

  await press(gift, '去领取')
  await loseNextReply(app.browser, 'usedPointsTransfer')
  await press(app.page(RECEIVE), '立即领取')
  // The parent receives their own gift, so 200 plus 100 gives 300 again. Counting the repeated
  // request twice would give 400.
  await expect(balance(app)).toHaveText('300')

  await press(app.page(WALLET), '余额提现')
  await app.browser.getByText('银行卡提现').click()
  const form = app.page('pkg-extra/wallet/bank-withdraw')
  await expect(form.getByLabel('银行卡号')).toHaveValue(CARD_NUMBER)
  await form.getByLabel('请输入提现余额').fill('20')
  await press(form, '提交申请')
  await payWithLostReply(app, 'applyPointWithdraw')
  // 300 less 20, taken once.
  await expect(balance(app)).toHaveText('280')
})

test('a parent returns to the same place in a long list, whose changed row is up to date after three requests', async ({ app, page }) => {
  // The expiry lies far in the future, so that none of the 90 gifts can expire and change its row.
  const balanceGifts = Array.from({ length: 90 }, (_, index) => {
    return { id: index + 1, code: `CODE${index + 1}`, cents: 100_00, status: 0, expiredTime: '2999-01-01 00:00:00' }
  })
  await app.signIn({ balanceGifts })
  const gift = await app.open(GIFT)
  const vouchers = gift.getByRole('listitem')
  // Each scroll to the last row loads ten more. The next step waits for them, so no page is
  // skipped.
  for (let count = 10; count <= 80; count += 10) {
    await expect(vouchers).toHaveCount(count)
    await vouchers.last().scrollIntoViewIfNeeded()
  }
  // Among the codes up to 90 this text occurs once. A shorter one such as CODE4 would match
  // several rows.
  const changed = vouchers.filter({ hasText: 'CODE40' })
  await press(changed, '去领取')
  await press(app.page(RECEIVE), '立即领取')
  await expect(app.page(WALLET)).toBeVisible()

  const pages: (string | null)[] = []
  // Starts only now, so that `pages` holds just the requests made by the return to the list.
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.endsWith('/getPointsTransfer')) pages.push(searchParams.get('pageNum'))
  })
  await page.goBack()
  await expect(changed).toBeInViewport()
  await expect(changed).toContainText('该余额券已使用')
  // Eight pages were loaded before, but the return may cost only these three requests, and the
  // changed row must be covered by them.
  expect(pages).toEqual(['1', '5', '6'])
})

test('the success of a gift is shown after its page was left, and a second gift of the same amount is a new one', async ({ app }) => {
  await app.signIn({ payPassword, moneyLog: rewards(1, 300_00) })
  const wallet = await app.open(WALLET)
  const gift = app.page(GIFT)
  // Starts from the wallet page, so each call needs the test to have returned there.
  async function give() {
    await press(wallet, '余额赠送')
    await gift.getByLabel('请输入赠送余额').fill('100')
    await press(gift, '立即赠送')
    await enterPayPassword(app, PAY_PASSWORD)
  }
  const restoreReplies = await loseReplies(app.browser, 'createPointsTransfer')
  await give()
  await expect(app.toast('余额赠送还没有结果')).toBeVisible()
  // Replies arrive again, but the test doesn't pay again: the app has to find out by itself that
  // the gift was made.
  restoreReplies()
  await press(dialog(app, '请输入支付密码'), '取消')
  await press(gift, '返回')
  await expect(app.toast('上一笔余额赠送已成功')).toBeVisible()
  await expect(balance(app)).toHaveText('200')

  await give()
  await press(app.page('pkg-extra/wallet/point-success'), '返回')
  // 300 less two gifts of 100. Had the app taken the second for a repeat of the first, 200 would
  // be left.
  await expect(gift).toContainText('可赠送余额 100')
  await expect(gift.getByRole('listitem')).toHaveCount(2)
})

test('the late success of a gift leaves the form with the next gift unchanged', async ({ app, page }) => {
  // Enough for both gifts, 100 and 300.
  await app.signIn({ payPassword, moneyLog: rewards(1, 500_00) })
  const gift = await app.open(GIFT)
  const sum = gift.getByLabel('请输入赠送余额')
  const restoreReplies = await loseReplies(page, 'createPointsTransfer')
  await sum.fill('100')
  await press(gift, '立即赠送')
  await enterPayPassword(app, PAY_PASSWORD)
  await expect(app.toast('余额赠送还没有结果')).toBeVisible()
  await press(dialog(app, '请输入支付密码'), '取消')
  await sum.fill('300')
  await press(gift, '立即赠送')
  // Leaves the password half typed, so that a dialog that is reset or closed by the late success
  // would be noticed.
  await dialog(app, '请输入支付密码').getByLabel('支付密码').fill('135')
  restoreReplies()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(app.toast('上一笔余额赠送已成功')).toBeVisible()
  await expect(gift.getByRole('listitem')).toHaveCount(1)
  await expect(dialog(app, '请输入支付密码').getByLabel('支付密码')).toHaveValue('135')
  // `fill` replaces the half-typed text; it doesn't append to it.
  await enterPayPassword(app, PAY_PASSWORD)
  await expect(app.page('pkg-extra/wallet/point-success')).toContainText(/赠送余额：\s*300/)
})

test('a friend opens the link of a gift, signs in and receives it', async ({ app, browser, request }) => {
  await app.signIn({ payPassword, moneyLog: rewards(1, 300_00) })
  const gift = await app.open(GIFT)
  await gift.getByLabel('请输入赠送余额').fill('100.50')
  await press(gift, '立即赠送')
  // The spaces around the password must not matter.
  await enterPayPassword(app, ` ${PAY_PASSWORD} `)
  const made = app.page('pkg-extra/wallet/point-success')
  await expect(made).toContainText(/赠送余额：\s*100\.5/)
  await press(made, '选择好友赠送')
  // Takes the link out of the text of the share dialog. If there is none, the destructuring throws
  // here.
  const [link] = /http\S+code=\w+/.exec(await dialog(app, '微信 · 分享链接').innerText())!
  await press(dialog(app, '微信 · 分享链接'), '发送给朋友')

  const friend = await anotherPhone(browser, app.phone.replace('139', '191'))
  // Creates the friend's account on the server without signing in, since the link must lead
  // through the login page. The stored password is a digest, the typed one is plain.
  await request.post('/test/parent', {
    data: { phone: friend.phone, password: digestOf('secret'), profile: { roleInfoVOList: [{ id: 1 }] } },
  })
  await friend.browser.goto(link)
  const login = friend.page('pages/login/index')
  await press(login, '密码登录')
  await login.getByText('我已阅读并同意').click()
  await login.getByPlaceholder('请输入手机号码').fill(friend.phone)
  await login.getByPlaceholder('请输入密码').fill('secret')
  await login.getByRole('button', { name: '登录', exact: true }).click()
  // After the login, the app must continue to the page the link was meant for.
  await press(friend.page(RECEIVE), '立即领取')
  await expect(balance(friend)).toHaveText('100.5')
  await friend.browser.close()

  await press(made, '返回')
  // 300 less 100.5. The gift's row must also show that the friend has used it.
  await expect(gift).toContainText('可赠送余额 199.5')
  await expect(gift.getByRole('listitem')).toContainText('该余额券已使用')
})

test('after failed requests, the log and the console contain no pay password, gift code or card number', async ({ app, page }) => {
  const printed: Promise<unknown>[] = []
  // Starts to read the values at once, because their handles become invalid when the page
  // navigates. The promises are awaited at the end.
  page.on('console', (line) => printed.push(...line.args().map((value) => value.jsonValue())))
  await app.signIn({ demo: true })
  const gift = await app.open(GIFT)
  const code = await gift.getByRole('definition').first().innerText()
  await gift.getByLabel('请输入赠送余额').fill('100')
  await press(gift, '立即赠送')
  await enterPayPassword(app, PAY_PASSWORD)
  await expect(app.toast('支付密码错误')).toBeVisible()
  await press(dialog(app, '请输入支付密码'), '取消')

  // The three requests fail in different ways: a refused password, an aborted connection and here
  // below a status 502. Each may take another path into the log.
  await page.route('**/usedPointsTransfer*', (route) => route.abort())
  await press(gift, '去领取')
  await press(app.page(RECEIVE), '立即领取')
  await expect(app.toast('余额领取还没有结果')).toBeVisible()

  await page.route('**/applyPointWithdraw', (route) => route.fulfill({ status: 502 }))
  const form = await app.open('pkg-extra/wallet/bank-withdraw?points=5')
  await expect(form.getByLabel('银行卡号')).not.toBeEmpty()
  const card = await form.getByLabel('银行卡号').inputValue()
  await press(form, '全部提现')
  await press(form, '提交申请')
  await enterPayPassword(app, PAY_PASSWORD)
  await expect(app.toast('服务正在升级中')).toBeVisible()

  const log = (await app.open('pkg-extra/settings/debug-log')).locator('pre')
  // Shows first that the failures were logged at all; otherwise the missing secrets would prove
  // nothing.
  for (const endpoint of ['createPointsTransfer', 'usedPointsTransfer', 'applyPointWithdraw']) await expect(log).toContainText(endpoint)
  const logged = (await log.innerText()) + JSON.stringify(await Promise.all(printed))
  // Looks for the password both as typed and as the digest.
  for (const secret of [PAY_PASSWORD, payPassword, code, card]) expect(logged).not.toContain(secret)
})
