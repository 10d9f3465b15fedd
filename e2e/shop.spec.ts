/*
 * Plays through the coin mall as a parent or guest would: exchanges with their refusals and lost
 * replies, the list of goods, the address book, and which addresses the web view accepts. A test
 * usually signs in with the coins and pay password it needs, stores a selected address, and only
 * then opens a page, so that the page starts from this state. Single replies are spoiled with
 * `page.route`, or lost with the helpers from `./network`. What was really charged or saved is
 * then read from the balance, the ledger or the rows.
 */
import type { Page } from '@playwright/test'
import { digestOf } from '../backend/rules/passwords'
import { expect, test } from './app'
import { loseNextReply, loseReplies } from './network'
import { setPayPassword } from './settings'

// Needed by the address test, which reads the copied text back from the clipboard.
test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

/**
 * With `exact`, a string must be the whole name of the button, as it would otherwise match any
 * name that contains it. It has no effect on a RegExp, so `/铅笔/` finds a card by a part of its
 * name.
 */
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()

/**
 * Serves both as the body of a request and, with a `userId` added, as the selected address in the
 * store.
 */
const HOME = {
  ...{ id: 1, name: '乐乐妈妈', phone: '13900001111', detailedAddress: '幸福路 1 号', isDefault: 1 as const },
  ...{ province: '330000', city: '330100', area: '330106', provinceName: '浙江省', cityName: '杭州市', areaName: '西湖区' },
}

test('a child exchanges coins for a gift, after two refusals that charge nothing', async ({ app, page }) => {
  const { token } = await app.signIn({ coins: 100, payPassword: digestOf('123456') })
  await page.request.post('/oku-api/parent/insertUserAddress', { data: HOME, headers: { authorization: `Bearer ${token}` } })
  // This selected address belongs to another user, as if left over from an earlier login. It must
  // not be used, so the first attempt to pay asks for an address.
  await app.store({ selectedAddress: { ...HOME, name: '上一位家长', userId: 1 } })
  const mall = await app.open('pages/shop/shopIndex')
  const balance = mall.getByRole('region', { name: '我的学币' }).locator('p')
  await expect(balance).toHaveText('100')
  await tap(page, /铅笔/)
  await tap(page, '立即兑换')
  await tap(page, '立即支付 (40学币)')
  await expect(app.toast('请先选择收货地址')).toBeVisible()
  await tap(page, '请选择收货地址')
  // An address that is only opened for a change is not picked.
  await tap(page, '修改')
  await expect(app.page('pkg-extra/address/edit')).toBeVisible()
  await page.goBack()
  await expect(app.page('pkg-extra/address/index')).toBeVisible()
  await page.goBack()
  await tap(page, '请选择收货地址')
  await tap(page, /乐乐妈妈/)
  await expect(page.getByRole('dialog', { name: '选择地址' })).toContainText('浙江省杭州市西湖区幸福路 1 号')

  const password = page.getByPlaceholder('请输入支付密码')
  // A refusal must leave the prompt as it was: once the message is closed, the typed password is
  // still in the field.
  async function refused(typed: string, message: string) {
    await password.fill(typed)
    await tap(page, '确认')
    await expect(page.getByRole('dialog', { name: '兑换失败' })).toContainText(message)
    await tap(page, '确定')
    await expect(password).toHaveValue(typed)
  }
  // One pencil costs 40 coins. Two more make 3 × 40 = 120, which is 20 more than the balance of
  // 100. One less makes 80, which leaves 20.
  await tap(page, '增加数量')
  await tap(page, '增加数量')
  await tap(page, '立即支付 (120学币)')
  await refused('654321', '支付密码错误')
  await refused('123456', '学币不足，还差 20 学币')
  await tap(page, '取消')
  await tap(page, '减少数量')
  await tap(page, '立即支付 (80学币)')
  // The spaces around the password must not make it wrong.
  await password.fill(' 123456 ')
  await tap(page, '确认')
  await expect(page.getByRole('dialog', { name: '兑换成功' })).toContainText('恭喜您兑换成功')

  await tap(page, '查看订单')
  const orders = app.page('pkg-extra/order/index')
  await orders.getByText('学币订单').click()
  // A single order: neither refusal has created one.
  await expect(orders.getByText('三角杆 HB 铅笔')).toHaveCount(1)
  await tap(page, '返回')
  await expect(app.page('pkg-extra/shop/detail')).toBeVisible()
  await page.goBack()
  await expect(balance).toHaveText('20')
  await tap(page, '学币明细')
  // A list of one pattern also demands exactly one row, so the refusals have left no trace in the
  // ledger.
  await expect(app.page('pkg-extra/coin/detail').getByRole('listitem')).toHaveText([/兑换扣除 - 三角杆.*-80/])
})

test('the first exchange asks to set a pay password, and then continues with the same quantity', async ({ app, page }) => {
  const { id } = await app.signIn({ coins: 100 })
  await app.store({ selectedAddress: { ...HOME, userId: id } })
  await app.open('pages/shop/shopIndex')
  await tap(page, /铅笔/)
  await tap(page, '立即兑换')
  await tap(page, '增加数量')
  await tap(page, '立即支付 (80学币)')
  await expect(page.getByRole('dialog', { name: '提示' })).toContainText('您还未设置支付密码')
  await tap(page, '确定')
  // Makes the next request for the profile fail, once. The new password must be usable although
  // the app could not read the profile again.
  await page.route('**/getUserInfo', (route) => route.abort(), { times: 1 })
  await setPayPassword(app, '135790')
  // Still 80 coins for two pieces, so the quantity has survived the visit to the password page.
  await tap(page, '立即支付 (80学币)')
  await page.getByPlaceholder('请输入支付密码').fill('135790')
  await tap(page, '确认')
  await expect(page.getByRole('dialog', { name: '兑换成功' })).toBeVisible()
})

test('after an expired login, the parent is not asked for a pay password before they have signed in again', async ({ app, page }) => {
  const { id } = await app.signIn({ coins: 100 })
  await app.store({ selectedAddress: { ...HOME, userId: id } })
  await app.open('pages/shop/shopIndex')
  await tap(page, /铅笔/)
  await tap(page, '立即兑换')
  // Registered after the page has opened, so that an earlier request for the profile does not use
  // it up. The reply has HTTP status 200, and the expired login is only told by the code in its
  // body.
  await page.route('**/getUserInfo', (route) => route.fulfill({ json: { code: 2008, msg: '登录已过期' } }), { times: 1 })
  await tap(page, '立即支付 (40学币)')
  await expect(app.page('pages/login/index')).toBeVisible()
  await page.goBack()
  // Waits for the page to be back first. Otherwise the next check could pass before a prompt had
  // time to appear.
  await expect(page.getByRole('button', { name: '立即支付 (40学币)' })).toBeVisible()
  await expect(page.getByPlaceholder('请输入支付密码')).toBeHidden()
})

test('coins can be exchanged, too, if the profile does not say whether there is a pay password', async ({ app, page }) => {
  const { id } = await app.signIn({ coins: 100, payPassword: digestOf('123456') })
  await app.store({ selectedAddress: { ...HOME, userId: id } })
  // Passes on the real reply with just the one field cut out, so the app can't know from it
  // whether there is a password. It must then ask for the password and not insist on setting a new
  // one.
  await page.route('**/getUserInfo', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace('"isPayPassword":1,', '') })
  })
  const profile = page.waitForResponse('**/getUserInfo')
  await app.open('pages/shop/shopIndex')
  // Proves that the field was really removed. `replace` returns the text unchanged if it finds
  // nothing, and the test would then show nothing.
  expect(await (await profile).text()).not.toContain('isPayPassword')
  await tap(page, /铅笔/)
  await tap(page, '立即兑换')
  await tap(page, '立即支付 (40学币)')
  await page.getByPlaceholder('请输入支付密码').fill('123456')
  await tap(page, '确认')
  await expect(page.getByRole('dialog', { name: '兑换成功' })).toBeVisible()
})

test('an exchange whose page was left is charged once and its success shown; the next exchange is a new one', async ({ app, page }) => {
  const { id } = await app.signIn({ coins: 200, payPassword: digestOf('123456') })
  await app.store({ selectedAddress: { ...HOME, userId: id } })
  const mall = await app.open('pages/shop/shopIndex')
  await tap(page, /铅笔/)
  async function exchange() {
    await tap(page, '立即兑换')
    await tap(page, '立即支付 (40学币)')
    await page.getByPlaceholder('请输入支付密码').fill('123456')
    await tap(page, '确认')
  }
  const balance = mall.getByRole('region', { name: '我的学币' }).locator('p')
  // From here on, the replies to the order are lost until `restoreReplies` is called, so the app
  // can't tell whether the coins were charged.
  const restoreReplies = await loseReplies(page, 'createOrder')
  await exchange()
  await tap(page, '取消')
  // While the outcome is unknown, the quantity is locked, so a further attempt can't turn into a
  // different order.
  await expect(page.getByRole('button', { name: '增加数量' })).toBeDisabled()
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await tap(page, '返回')
  await expect(mall).toBeVisible()
  restoreReplies()
  await expect(app.toast('上一笔兑换已成功')).toBeVisible()
  // 200 − 40 = 160: charged once, although the reply was lost and the page was left.
  await expect(balance).toHaveText('160')

  // After a reload, the page must load the goods and their price from the server.
  await tap(page, /铅笔/)
  await page.reload()
  await exchange()
  await page.getByRole('dialog', { name: '兑换成功' }).getByRole('button', { name: '返回' }).click()
  await app.open('pages/shop/shopIndex')
  // 160 − 40 = 120: the second exchange of the same goods counts as a new one, not as a repeat of
  // the first.
  await expect(balance).toHaveText('120')
})

test('a guest scrolls through the mall, which loads its next page after a failure', async ({ app, page }) => {
  const mall = await app.open('pages/shop/shopIndex')
  const cards = mall.locator('.goods-card')
  await expect(cards).toHaveCount(10)
  // Fails only the next request for goods, which is the one for the second page, as the first ten
  // cards are already there.
  await page.route('**/selectGoods', (route) => route.abort(), { times: 1 })
  // The function runs in the browser and can't see the variables of the test, so the position is
  // passed as an argument. 9999 is beyond the end, and the browser stops at the bottom.
  const scrollTo = (top: number) => mall.locator('.page-scroller').evaluate((area, to) => area.scrollTo(0, to), top)
  await scrollTo(9999)
  await expect(app.toast('网络错误')).toBeVisible()
  await expect(mall.locator('.page-bar')).not.toHaveClass(/white/)
  // Going back up is needed for the retry as well: scrolling to the bottom while already there
  // would cause no scroll event.
  await scrollTo(0)
  await expect(mall.locator('.page-bar')).toHaveClass(/white/)
  await scrollTo(9999)
  await expect(cards).toHaveCount(14)
  await expect(mall).toContainText('没有更多了')
})

test('addresses are added, changed, made the default, copied and deleted', async ({ app, page }) => {
  await app.signIn({ addresses: [{ ...HOME, userId: 0 }] })
  const tree = page.waitForResponse('**/getSysRegion')
  const rows = (await app.open('pkg-extra/address/index')).getByRole('listitem')
  // The response is available as soon as its headers are. `finished` waits for the whole tree of
  // regions, from which the options below are taken.
  await (await tree).finished()
  const pick = (name: string) => page.getByRole('option', { name, exact: true }).click()

  await tap(page, '新增地址')
  // The spaces must be gone when the address is saved, as the copied text below shows.
  await page.getByLabel('收货人').fill(' 外婆 ')
  await page.getByLabel('手机号').fill('13900002222')
  await page.getByLabel('详细地址').fill('月牙巷 6 号')
  await tap(page, /选择地区/)
  // Confirms a province without a city, which the form accepts at first and refuses on saving.
  await pick('江苏省')
  await tap(page, '确定')
  await tap(page, '保存')
  await expect(app.toast('请选择城市')).toBeVisible()
  await tap(page, /选择地区/)
  await pick('苏州市')
  await pick('姑苏区')
  await tap(page, '确定')
  // The address is saved although its reply is lost. The list below must have exactly two rows, so
  // saving must not add it twice.
  await loseNextReply(page, 'insertUserAddress')
  await tap(page, '保存')
  await expect(rows).toHaveText([/乐乐妈妈.*默认地址/, /外婆.*江苏省苏州市姑苏区月牙巷 6 号.*设为默认/])

  // Making an address the default takes the mark from the other one and moves the new default to
  // the top.
  await rows.last().getByRole('checkbox').click()
  await expect(rows).toHaveText([/外婆.*默认地址/, /乐乐妈妈.*设为默认/])
  await rows.first().getByText('复制').click()
  await expect(app.toast('已复制')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('外婆 13900002222 月牙巷 6 号')

  await rows.first().getByText('修改').click()
  await tap(page, /选择地区/)
  // A cancelled choice must be forgotten: when opened again, the picker shows the saved region.
  await pick('安徽省')
  await tap(page, '取消')
  await tap(page, /选择地区/)
  await expect(page.getByRole('option', { selected: true })).toHaveText(['江苏省', '苏州市', '姑苏区'])
  await tap(page, '取消')
  // The percent sign and the ampersand have a meaning in encoded addresses and form data. They
  // must come back unchanged.
  await page.getByLabel('详细地址').fill('100% 巷 & 7 号')
  await tap(page, '保存')
  await expect(rows.first()).toHaveText(/姑苏区100% 巷 & 7 号.*默认地址/)

  await loseNextReply(page, 'deleteUserAddress')
  await rows.last().getByText('删除').click()
  await tap(page, '确定')
  await expect(rows).toHaveText([/外婆/])
})

// Besides an empty address and one without a scheme, these are scripts and data in disguise:
// `%256A` becomes `%6A` and then `j` when decoded twice, and browsers drop a leading space and a
// tab inside the scheme. `%E4%zz` can't be decoded at all, and `%2F%23%2Fpages%2Fme%2Fme` is a
// page of the app itself.
for (const url of [
  '',
  'javascript:alert(1)',
  '%256Aavascript:alert(1)',
  '%20java%09script:alert(1)',
  'data:text/html,hello',
  '%E4%zz',
  '%2F%23%2Fpages%2Fme%2Fme',
  'example.com',
]) {
  test(`the web view refuses "${url}"`, async ({ app }) => {
    const view = await app.open(`pages/webview/index?url=${url}`)
    await expect(view.getByText('链接无效')).toBeVisible()
    await expect(view.locator('iframe')).toHaveCount(0)
  })
}

// The second form is the first one encoded once more, and both must give the same `src`. Decoding
// too often would turn `%26` into `&` and change the query.
for (const url of ['https://example.com/a%20b?c=%26', 'https%3A%2F%2Fexample.com%2Fa%2520b%3Fc%3D%2526']) {
  test(`the web view opens the address in "${url}"`, async ({ app, page }) => {
    // Answers for the outside host, so the test does not depend on the network.
    await page.route('https://example.com/**', (route) => route.fulfill({ contentType: 'text/html', body: 'A page' }))
    const view = await app.open(`pages/webview/index?url=${url}`)
    await expect(view.locator('iframe')).toHaveAttribute('src', 'https://example.com/a%20b?c=%26')
    await expect(view.frameLocator('iframe').getByText('A page')).toBeVisible()
  })
}

test("a page in the web view reaches neither the app nor its storage, even from the app's own host", async ({ app, page }) => {
  await app.signIn()
  // Tries its own storage, that of the app around it, and leaving the app for another page. Each
  // attempt must throw to print `denied`.
  const body = `<body><script>
    for (const steal of [() => localStorage.token, () => parent.localStorage.token, () => (top.location = '/site/user.html')])
      try { document.write(steal()) } catch { document.write('denied ') }
  </script>`
  await page.route('**/thief.html', (route) => route.fulfill({ contentType: 'text/html', body }))
  // Decoded twice, this is `/thief.html` on the host of the app, where a frame without
  // restrictions would share the storage of the app.
  const view = await app.open('pages/webview/index?url=%252Fthief.html')
  // Compares the rendered text, because the plain text content of the body would include the
  // source of the script.
  await expect(view.frameLocator('iframe').locator('body')).toHaveText('denied denied denied', { useInnerText: true })
})
