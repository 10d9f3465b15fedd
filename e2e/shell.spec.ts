import { expect, test } from './app'

test.describe('a newcomer', () => {
  test.use({ newcomer: true })

  test('is asked for consent on every page until it is given', async ({ app, page }) => {
    await app.open()
    const consent = app.layer.getByRole('dialog', { name: '感谢您使用Lumetta' })
    await consent.getByText('《用户服务协议》').click()
    await expect(app.page('pkg-extra/user-agreement/index')).toBeVisible()
    await expect(consent).toBeHidden()
    await page.goBack()
    await expect(consent).toBeVisible()
    await consent.getByRole('button', { name: '同意并使用' }).click()
    await expect(consent).toBeHidden()
    await page.reload()
    await expect(app.page('pages/index/index')).toBeVisible()
    await expect(consent).toBeHidden()
  })
})

test('the four tabs switch, and each keeps its mark', async ({ app, page }) => {
  await app.open()
  for (const [tab, route] of [
    ['真人伴学', 'pages/elegance/elegance'],
    ['学币商城', 'pages/shop/shopIndex'],
    ['我的', 'pages/me/me'],
    ['首页', 'pages/index/index'],
  ] as const) {
    await page.locator('.tab-bar:visible').getByText(tab).click()
    await expect(app.page(route)).toBeVisible()
    await expect(page.locator('.tab-bar:visible [aria-current=page]')).toHaveText(tab)
  }
})
