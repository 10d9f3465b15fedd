import type { Locator, Page } from '@playwright/test'
import { expect, type App } from './app'

/* Fills in the forms of the account settings. */

export const REAL_NAME_PAGE = 'pkg-extra/settings/realname-authentication'
export const CARD_NUMBER = '6217000000008884'

const PHOTO = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==', 'base64')

export const press = (within: Locator | Page, name: string | RegExp) => within.getByRole('button', { name }).click()

/** Chooses a picture in the file picker, which `open` opens. */
export async function pickPhoto(app: App, open: () => Promise<unknown>) {
  const [picker] = await Promise.all([app.browser.waitForEvent('filechooser'), open()])
  await picker.setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: PHOTO })
}

/** Fills in the first step of the open real-name form. */
export async function fillIdentity(app: App) {
  const form = app.page(REAL_NAME_PAGE)
  for (const side of ['身份证人像面', '国徽面照片']) {
    await pickPhoto(app, () => press(form, side))
    await expect(form.getByRole('button', { name: `已上传 ${side}` })).toBeVisible()
  }
  await form.getByLabel('姓名').fill('李明')
  await form.getByLabel('证件号码').fill('110101 19880808 001x')
  await press(form, '所在地区')
  for (const name of ['浙江省', '杭州市', '西湖区']) await app.browser.getByRole('option', { name }).click()
  await press(app.browser.getByRole('dialog'), '确定')
  await form.getByLabel('详细地址').fill('文一路 8 号')
}

/** Fills in the second step of the open real-name form. */
export async function fillCard(app: App, card = CARD_NUMBER, bank = '中国建设银行') {
  const form = app.page(REAL_NAME_PAGE)
  await form.getByLabel('账号').fill(card)
  await form.getByRole('button', { name: /^银行/ }).click()
  const picker = app.page('pkg-extra/settings/select-bank')
  await picker.getByLabel('银行名称').fill(bank)
  await picker.getByRole('radio', { name: bank }).click()
  await press(picker, '确定')
  await expect(form.getByText(bank)).toBeVisible()
}

/** Fills in the open real-name form and sends it. */
export async function fillRealName(app: App, card = CARD_NUMBER) {
  const form = app.page(REAL_NAME_PAGE)
  await fillIdentity(app)
  await press(form, '下一步')
  await fillCard(app, card)
  await press(form, '提交认证')
  await expect(form.getByText('审核中，请耐心等待')).toBeVisible()
}

/** Waits until the back-end has accepted or refused the real-name form. */
export async function waitForReview(app: App, token: string) {
  const status = async () => {
    const reply = await app.browser.request.post('/oku-api/parent/getApplyRealName', { headers: { authorization: `Bearer ${token}` } })
    return ((await reply.json()) as { data: { status: number } }).data.status
  }
  await expect.poll(status, { timeout: 20_000, intervals: [500] }).not.toBe(0)
}

/** Sets a pay password in the three steps of the open page, and waits until the page has closed. */
export async function setPayPassword(app: App, password: string) {
  const form = app.page('pkg-extra/settings/pay-password')
  await form.getByLabel('请输入短信验证码').fill('1234')
  await press(form, '下一步')
  await form.getByLabel('设置6位数字密码').fill(password)
  await press(form, '下一步')
  await form.getByLabel('确认6位数字密码').fill(password)
  await press(form, '确认')
  await expect(form).toBeHidden()
}
