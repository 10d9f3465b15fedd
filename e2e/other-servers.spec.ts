import type { Page } from '@playwright/test'
import { digestOf } from '../backend/rules/passwords'
import { expect, test, type App } from './app'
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
    if (ignoresKeys && (await request.headerValue('idempotency-key'))) return route.abort()
    if (hidesPayments && request.url().includes('addPointLog')) return route.fulfill({ status: 403, json: { code: 403, msg: '无权限' } })
    const response = await route.fetch()
    const headers = { ...response.headers(), ...(ignoresKeys && { 'accept-idempotency-key': '' }) }
    const body = await response.text()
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
    await expect(form).toContainText('可赠送余额 200')

    await app.open('pkg-extra/course-goods/detail?id=2')
    await press(page, '立即购买')
    await page.getByRole('radio', { name: '微信支付' }).click()
    await press(page, /^立即支付/)
    await press(dialog(app, '微信支付'), '取消支付')
    await press(page, '增加课时')
    await press(page, /^立即支付/)
    await dialog(app, '微信支付').getByRole('button', { name: '支付', exact: true }).click()
    await expect(app.page('pkg-extra/course-goods/pay-success')).toContainText('购买课时5')
    // The page may still be loading something.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  })
}
