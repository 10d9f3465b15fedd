import { expect, test } from './app'
import { loseNextReply } from './network'

test('a parent enters their region once; the choice is kept if saving fails, but not if only the reply is lost', async ({ app }) => {
  await app.signIn({ profile: { viewStatus: 1 } })
  await app.open()
  const { browser, layer } = app
  // Closes the dialog of the daily sign-in, which opens before the one for the region.
  await layer.getByRole('button', { name: '关闭' }).click()

  const dialog = layer.getByRole('dialog', { name: '请选择所在省市区' })
  const pick = (name: string) => dialog.getByRole('button', { name, exact: true }).click()
  const level = (index: number) => dialog.getByRole('tab').nth(index)
  // A double tap must only choose the province, not also the city that then appears at the same place.
  await dialog.getByRole('button', { name: '河北省' }).dblclick()
  await pick('石家庄市')
  await pick('长安区')
  await level(0).click()
  await pick('江苏省')
  await expect(level(2)).toHaveText('区/县')
  await dialog.getByRole('button', { name: '保存' }).click({ force: true })
  await expect(app.toast('请选择省市区')).toBeVisible()
  await pick('南京市')
  await pick('玄武区')
  await pick('保存')

  const saves = '**/parent/updateParentInfo'
  await browser.route(saves, (route) => route.fulfill({ status: 500, json: {} }))
  const confirm = layer.getByRole('alertdialog').getByRole('button', { name: '确定' })
  await confirm.click()
  await expect(app.toast('设置失败，请稍后重试')).toBeVisible()
  await browser.unroute(saves)
  // The server saves the region, but the app must look at the profile to learn of it.
  await loseNextReply(browser, 'parent/updateParentInfo')
  const saved = browser.waitForRequest(saves)
  await confirm.click()
  expect((await saved).postDataJSON()).toMatchObject({ province: 320000, provinceName: '江苏省', cityName: '南京市', areaName: '玄武区' })
  await expect(dialog).toBeHidden()

  await browser.reload()
  await layer.getByRole('button', { name: '关闭' }).click()
  await expect(app.page('pages/index/index')).toBeVisible()
  await expect(dialog).toBeHidden()
})
