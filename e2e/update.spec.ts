/*
 * Updates of the app are offered, downloaded and installed here, including the ways in which this
 * can fail. `announce` registers the update for a new parent and only then opens the app, so the
 * offer is ready when the app checks for it. Tests that disturb the download install their route
 * before calling it.
 */
import { expect, test, type App } from './app'

/** Offers an update to a parent for whom no other dialog than the daily sign-in is due, and opens the app. */
async function announce(app: App, update: object) {
  const { id } = await app.signIn({ profile: { viewStatus: 1, cityName: '石家庄市' } })
  await app.browser.request.post('/test/account/update', { data: { parentId: id, ...update } })
  // With the permission already stored, no question about storage access comes between the offer
  // and the download.
  await app.store({ 'phone:permission:storage': 'granted' })
  await app.open()
}

test('a newer version is downloaded, installed and not offered again', async ({ app }) => {
  // The download is stretched to two seconds, so that the progress bar can be caught between 10
  // and 99.
  await announce(app, { version: '9.0.0', duration: 2000 })
  const { browser, layer } = app
  await layer.getByRole('button', { name: '立即更新' }).click()
  await expect(layer.getByRole('progressbar')).toHaveAttribute('aria-valuenow', /^[1-9]\d$/)
  // Installing ends in a reload of the page, which is awaited from before the click.
  const restarted = browser.waitForEvent('load')
  await browser.getByRole('dialog', { name: '更新成功' }).getByRole('button').click()
  await restarted

  // When this dialog opens, the check for updates is done.
  await expect(layer.getByText('签到领学币')).toBeVisible()
  await expect(layer.getByText('APP更新')).toBeHidden()
})

test('if the connection is lost, the download fails', async ({ app, page }) => {
  await page.route('**/packages/**', (route) => route.abort())
  await announce(app, { version: '9.0.0' })
  await app.layer.getByRole('button', { name: '立即更新' }).click()
  await expect(app.toast('下载失败，请检查网络')).toBeVisible()
  await expect(app.layer.getByRole('progressbar')).toBeHidden()
})

test('if the server sends an error page as the package, the installation fails', async ({ app, page }) => {
  // Unlike an aborted request, this reply arrives, so the failure shows up at the installation and
  // not at the download.
  await page.route('**/packages/**', (route) => route.fulfill({ status: 500, body: 'no package' }))
  await announce(app, { version: '9.0.0' })
  await app.layer.getByRole('button', { name: '立即更新' }).click()
  await expect(page.getByRole('dialog', { name: '热更新失败' })).toContainText('安装包无法识别')
})

test('a mandatory update that was dismissed is offered again', async ({ app }) => {
  await announce(app, { offer: { force: true, content: '新的单词游戏来了' }, name: 'lumetta.apk' })
  const { browser } = app
  const offer = browser.getByRole('dialog', { name: '更新提示' })
  await expect(offer).toContainText('新的单词游戏来了')
  // A mandatory update has no button to decline it, which leaves the back key as the way to
  // dismiss it.
  await expect(offer.getByRole('button')).toHaveText(['立即更新'])
  await browser.goBack()
  await browser.getByRole('dialog', { name: '必须更新' }).getByRole('button', { name: '立即更新' }).click()
  // A package with the ending .apk is passed to the system's installer instead of being installed
  // by the app itself.
  await expect(app.toast('已触发系统安装')).toBeVisible()
  await expect(browser.getByRole('dialog', { name: '安装更新' })).toContainText('9.0.0')
})
