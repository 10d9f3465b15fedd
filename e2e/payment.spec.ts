/*
 * Checks top-ups and the form for a text-message code on the page `widgets`. The top-up test is
 * one sequence in which the balance adds up, so its steps can't be reordered: a cancelled payment,
 * two whose replies are lost, and one made at the cashier in a second tab.
 */
import { expect, test } from './app'
import { loseReplies } from './network'

// The link to the cashier is read from the clipboard below, which needs these permissions.
test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

test('a top-up counts as paid only if the money has arrived, and is made once', async ({ app, page, context }) => {
  await app.signIn({ isWechatBound: true, profile: { verification: 1 } })
  const section = (await app.open('widgets')).getByRole('region', { name: '支付' })
  const answer = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).click()
  const topUp = section.getByRole('button', { name: '微信充值' })

  await topUp.click()
  await expect(page.getByRole('dialog')).toContainText('余额充值 ¥0.10')
  await answer('取消支付')
  await expect(topUp).toBeEnabled()
  await expect(app.toast('')).toHaveCount(0)

  // The payment succeeds, but its reply is lost. The app must ask the server.
  await loseReplies(page, 'yeePay/paid/')
  await topUp.click()
  await answer('支付')
  await expect(section).toContainText('余额 ¥0.10')
  // The replies are still being lost. Each payment must raise the balance by 0.10 exactly once.
  await topUp.click()
  await answer('支付')
  await expect(section).toContainText('余额 ¥0.20')

  await section.getByRole('button', { name: '收银台充值' }).click()
  await answer('确定')
  await expect(app.toast('正在确认支付结果')).toBeVisible()

  // The payment may only be late, so the app asks before the next one.
  await section.getByRole('button', { name: '收银台充值' }).click()
  await answer('继续提交')
  await expect(page.getByRole('dialog', { name: '请完成支付' })).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())
  const cashier = await context.newPage()
  await cashier.goto(link)
  await cashier.getByRole('button', { name: '确认支付' }).click()
  await expect(cashier.getByRole('status')).toContainText('支付成功')
  await cashier.close()
  await answer('确定')
  await expect(app.toast('支付成功')).toBeVisible()
  // The 0.20 from before plus 5000 from the cashier.
  await expect(section).toContainText('余额 ¥5000.20')
})

test('a form requests one text-message code, and closes when it was sent', async ({ app, page }) => {
  const form = (await app.open('widgets')).getByRole('region', { name: '表单' })
  // One locator has to find the button both before and during the countdown, when its text
  // differs.
  const button = form.locator('button', { hasText: /获取验证码|后重发/ })
  let sent = 0
  page.on('request', (request) => request.url().endsWith('/sendSmsCode') && sent++)

  await button.click()
  await expect(app.toast('手机号格式不正确')).toBeVisible()
  // The letter, the space and the twelfth digit are dropped, which leaves eleven digits.
  await form.getByLabel('手机号').pressSequentially('138a0000 00009')
  await expect(form.getByLabel('手机号')).toHaveValue('13800000000')
  await button.dblclick()
  await expect(button).toHaveText(/\ds后重发/)
  // Counts from before the first tap, so the empty phone number must have caused no request
  // either.
  expect(sent).toBe(1)

  await form.getByRole('button', { name: '完成并返回' }).click()
  await expect(app.page('pages/index/index')).toBeVisible()
})
