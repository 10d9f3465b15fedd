/*
 * Runs payments and gifts against servers that differ from the local back-end. `behaveLike` puts a
 * route between the page and that back-end, which still executes the requests let through, so
 * balances and records stay real. It is called before the sign-in, so that the page never meets
 * the usual behaviour. The tests then enter wrong passwords, cancel, lose replies or delay a
 * status, and check that the money moved once and that the parent is told or asked.
 */
import type { Page } from '@playwright/test'
import { digestOf } from '../backend/rules/passwords'
import { expect, test, type App } from './app'
import { loseNextReply } from './network'
import { press } from './settings'

/* Servers that behave in another way than the local back-end. No family may lose money, or be unable to pay. */

interface OtherServer {
  /** Doesn't know idempotency keys. On another host, the browser would block each request with the unknown header. */
  ignoresKeys?: boolean
  /** Refuses requests by HTTP 500 and a message. If it knows idempotency keys, it repeats the refusal. */
  refusesByError?: boolean
  /** Doesn't let ordinary parents read the list of payments. */
  hidesPayments?: boolean
}

/**
 * The names become part of the test titles. The last server combines all three traits, so neither
 * a repeated key nor the list of payments can tell what became of a request.
 */
const SERVERS: [name: string, server: OtherServer][] = [
  ['ignores idempotency keys', { ignoresKeys: true }],
  ['refuses by HTTP 500', { refusesByError: true }],
  [
    'ignores idempotency keys, refuses by HTTP 500 and hides the list of payments',
    { ignoresKeys: true, refusesByError: true, hidesPayments: true },
  ],
]

async function behaveLike(page: Page, { ignoresKeys, refusesByError, hidesPayments }: OtherServer) {
  await page.route('**/oku-api/**', async (route) => {
    const request = route.request()
    // Such a request never reaches the back-end, so nothing has been booked when the page sees it
    // fail.
    if (ignoresKeys && (await request.headerValue('idempotency-key'))) return route.abort()
    if (hidesPayments && request.url().includes('addPointLog')) return route.fulfill({ status: 403, json: { code: 403, msg: '无权限' } })
    const response = await route.fetch()
    const headers = { ...response.headers(), ...(ignoresKeys && { 'accept-idempotency-key': '' }) }
    const body = await response.text()
    // Relies on `code` being the first property of the JSON text. The body is passed on unchanged,
    // so the message of the refusal can still be read.
    const isRefusal = refusesByError && body.startsWith('{"code":500')
    return route.fulfill({ status: isRefusal ? 500 : response.status(), headers, body })
  })
}

const dialog = (app: App, name: string) => app.browser.getByRole('dialog', { name, exact: true })

async function confirmWith(app: App, password: string) {
  await dialog(app, '请输入支付密码').getByLabel('支付密码').fill(password)
  await press(dialog(app, '请输入支付密码'), '确认')
}

for (const [name, server] of SERVERS) {
  test(`a parent makes a gift and pays for a course, if the server ${name}`, async ({ app, page }) => {
    await behaveLike(page, server)
    await app.signIn({
      isWechatBound: true,
      payPassword: digestOf('123456'),
      moneyLog: [{ id: 1, type: 5, cents: 300_00, time: '2025-01-01 10:00:00' }],
      students: [{ id: Number(app.phone), name: '林小满', phone: app.phone, formal: true, isDefault: true }],
    })
    const form = await app.open('pkg-extra/wallet/point-gift')
    await form.getByLabel('请输入赠送余额').fill('100')
    await press(form, '立即赠送')
    await confirmWith(app, '654321')
    // A server without keys can't be asked whether it has made the gift nevertheless: the message says so.
    await expect(app.toast('支付密码错误')).toBeVisible()
    await confirmWith(app, '123456')
    await press(app.page('pkg-extra/wallet/point-success'), '返回')
    // 300 minus one gift of 100. The attempt with the wrong password must not count; two gifts
    // would leave 100.
    await expect(form).toContainText('可赠送余额 200')

    await app.open('pkg-extra/course-goods/detail?id=2')
    await press(page, '立即购买')
    await page.getByRole('radio', { name: '微信支付' }).click()
    await press(page, /^立即支付/)
    await press(dialog(app, '微信支付'), '取消支付')
    // The purchase changes after the cancelled payment, and the success page has to show the new
    // number of lessons, 5.
    await press(page, '增加课时')
    await press(page, /^立即支付/)
    // Without `exact`, the name 支付 would also match 取消支付.
    await dialog(app, '微信支付').getByRole('button', { name: '支付', exact: true }).click()
    await expect(app.page('pkg-extra/course-goods/pay-success')).toContainText('购买课时5')
    // The page may still be loading something.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  })
}

test('without idempotency keys, a gift whose reply is lost is made once, and the parent is asked to look at the records', async ({
  app,
  page,
}) => {
  await behaveLike(page, { ignoresKeys: true })
  await app.signIn({ payPassword: digestOf('123456'), moneyLog: [{ id: 1, type: 5, cents: 300_00, time: '2025-01-01 10:00:00' }] })
  const form = await app.open('pkg-extra/wallet/point-gift')
  await form.getByLabel('请输入赠送余额').fill('100')
  await press(form, '立即赠送')
  // Playwright tries the route registered last first, so this one takes the gift request before
  // the route of `behaveLike`. The back-end makes the gift, and only its reply is lost. The next
  // confirmation could make a second gift, which is why the page has to ask first.
  await loseNextReply(page, 'createPointsTransfer')
  await confirmWith(app, '123456')
  await expect(app.toast('余额赠送没有得到确认')).toBeVisible()
  await confirmWith(app, '123456')
  await press(page.getByRole('dialog').filter({ hasText: '可能已经成功' }), '查看记录')
  await expect(form.getByRole('listitem')).toHaveCount(1)
  await expect(form).toContainText('可赠送余额 200')
})

test('a parent who has paid at the cashier is told as soon as the lists show it, and asked before they pay again', async ({
  app,
  page,
}) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  let isLate = true
  await page.route('**/addPointLog*', async (route) => {
    const response = await route.fetch()
    const text = await response.text()
    // `isLate` is read for each reply, so a payment that the back-end already knows looks open
    // until the test clears the flag.
    return route.fulfill({ response, body: isLate ? text.replaceAll('"status":1', '"status":0') : text })
  })
  await app.signIn({ isWechatBound: true, profile: { verification: 1 } })
  const topUp = (await app.open('widgets')).getByRole('region', { name: '支付' }).getByRole('button', { name: '收银台充值' })
  await topUp.click()
  await expect(dialog(app, '请完成支付')).toBeVisible()
  // The clipboard holds the cashier's address, and the post to it makes the payment there.
  await page.request.post(await page.evaluate(() => navigator.clipboard.readText()))
  await press(dialog(app, '请完成支付'), '确定')
  await expect(app.toast('正在确认支付结果')).toBeVisible()
  await topUp.click()
  await press(page.getByRole('dialog').filter({ hasText: '可能已经成功' }), '查看记录')
  // Nothing is tapped from here on, so the page has to notice the payment by itself.
  isLate = false
  await expect(app.toast('支付成功')).toBeVisible({ timeout: 20_000 })
})
