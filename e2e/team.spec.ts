/*
 * These browser tests follow a parent through inviting friends, the statistics of those invited,
 * and the team that they fill. The first tests use a second phone for the friend or guest, then
 * look for that person in the parent's lists. The later ones either use the demo account or
 * replace backend replies through `page.route`, with handlers that send their data through
 * `answer`. Waits for responses and downloads start before the action that causes them, because an
 * event that has already passed isn't reported again.
 */
import { readFile } from 'node:fs/promises'
import type { Page, Route } from '@playwright/test'
import jsQR from 'jsqr'
import { anotherPhone, expect, test } from './app'

const INVITE = 'pkg-extra/invite/index'
const STATS = 'pkg-extra/team/stats'
const TEAM = 'pkg-extra/team/index'
const MEMBERS = 'pkg-extra/team/members'

// The first test reads the copied code back with `navigator.clipboard.readText()`, which the
// browser refuses without this permission.
test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

/**
 * The exact match matters: "保存" is also part of "点击保存海报", and a click on a locator that matches
 * two buttons fails.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click()
const answer = (route: Route, data: unknown) => route.fulfill({ json: { code: 0, data } })

/** Returns the text of the QR code at the bottom of a saved poster. */
async function scan(page: Page, file: string) {
  // The picture travels to the page as base64, because the browser does the decoding of the PNG.
  const png = await readFile(file, 'base64')
  const dots = await page.evaluate(async (picture) => {
    const poster = Object.assign(new Image(), { src: `data:image/png;base64,${picture}` })
    await poster.decode()
    // The code is taken from a square half as wide as the poster, centred at the bottom edge. For
    // a width of 600, `side` is 300, and the cut runs from x = 150 to 450 over the last 300 rows,
    // scaled to 400 by 400.
    const side = poster.width / 2
    const context = new OffscreenCanvas(400, 400).getContext('2d')!
    context.drawImage(poster, side / 2, poster.height - side, side, side, 0, 0, 400, 400)
    return context.getImageData(0, 0, 400, 400).data.join()
  }, png)
  // The pixels arrive as 640,000 numbers in one string (400 × 400 × 4 channels) and are turned
  // back into the array that jsQR reads. If no code is found, the result is an empty string.
  return jsQR(Uint8ClampedArray.from(dots.split(','), Number), 400, 400)?.data ?? ''
}

test('a friend invited by the poster appears in the records, the statistics and the team', async ({ app, page, browser }) => {
  await app.signIn()
  const invite = await app.open(INVITE)
  await press(page, '复制')
  await expect(app.toast('复制成功')).toBeVisible()
  await expect(invite).toContainText(`我的推荐码：${await page.evaluate(() => navigator.clipboard.readText())}`)

  await press(page, '立即邀请')
  await expect(app.layer.getByRole('dialog', { name: '邀请海报' })).toBeVisible()
  // Saving has to wait until the poster is drawn.
  await expect(app.layer.getByText('生成中...')).toBeHidden()
  await press(page, '点击保存海报')
  const saved = page.waitForEvent('download')
  await press(page, '保存')
  const link = await scan(page, await (await saved).path())

  // Changing the prefix gives the friend a number that differs from the parent's but is still
  // unique to this test, as long as the parent's begins with 139.
  const friend = await anotherPhone(browser, app.phone.replace(/^139/, '159'))
  await friend.signIn({ profile: { name: '朵朵妈妈', viewStatus: 1, cityName: '杭州市' } })
  const bound = friend.browser.waitForResponse(/addTemporaryUserRelation/)
  await friend.browser.goto(link)
  // Closing the friend's browser before this reply could cut off the request that ties the friend
  // to the parent.
  await bound
  await friend.browser.close()

  await openTab(page, '未到手奖励')
  // With an array, `toHaveText` also demands that the list has exactly one entry.
  await expect(invite.getByRole('listitem')).toHaveText([new RegExp(`朵朵妈妈 ?${friend.phone}.*未到手奖励`)])
  await press(page, '团队数据')
  await expect(app.page(STATS).getByText(/^1\s*直推/)).toBeVisible()
  await expect(app.page(STATS).getByRole('listitem')).toContainText([friend.phone])

  const team = await app.open(TEAM)
  // The team page masks the middle of the number, so only the prefix 159 and the last four digits
  // can be compared.
  await expect(team.getByRole('listitem').nth(1)).toContainText(`朵朵妈妈贡献值0159****${friend.phone.slice(-4)}`)
  await expect(team.getByText('空闲位置')).toHaveCount(5)
})

for (const [inviting, landing] of [
  [INVITE, 'pages/index/index'],
  ['pkg-extra/course-goods/invite', 'pages/elegance/elegance'],
] as const) {
  test(`a guest who follows the link of ${inviting} and signs up appears in its records`, async ({ app, page, browser }) => {
    const { id } = await app.signIn()
    const guest = await anotherPhone(browser, app.phone.replace(/^139/, '159'))
    await guest.open(`${landing}?inviterId=${id}`)
    // The wait begins before signing in, and is only awaited after the choice "两个都是", so it
    // doesn't matter at which of the two steps the request leaves.
    const bound = guest.browser.waitForResponse(/addTemporaryUserRelation/)
    await guest.signInOnLoginPage()
    await press(guest.browser, '两个都是')
    await bound
    await expect(guest.page(landing)).toBeVisible()
    await guest.browser.close()

    const invite = await app.open(inviting)
    await openTab(page, '未到手奖励')
    await expect(invite.getByRole('listitem')).toContainText([guest.phone])
  })
}

test('the statistics load page by page, and a late answer is not shown for another member', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const stats = await app.open(STATS)
  const rows = stats.getByRole('listitem')
  await expect(rows).toHaveCount(10)
  // Scrolling the tenth row into view triggers the second page, which holds a single row.
  await rows.last().evaluate((row) => row.scrollIntoView())
  await expect(stats.getByText('没有更多了')).toBeVisible()
  await expect(rows).toHaveCount(11)

  // The promise resolves with the route of the first matching request, which stays unanswered
  // until the test fulfils it. Because of `times: 1`, the request for the next member goes through
  // to the backend.
  const held = new Promise<Route>((hold) => void page.route(/getClassHourNum/, hold, { times: 1 }))
  const popup = app.layer.getByRole('dialog', { name: '购课数据' })
  await rows.nth(9).getByText('购课数据').click()
  await expect(popup.getByText('加载中...')).toBeVisible()
  await popup.getByRole('button', { name: '关闭' }).click()
  await rows.nth(10).getByText('购课数据').click()
  await expect(popup).toContainText(/24\s*总课时/)
  const late = page.waitForEvent('requestfinished', (request) => request.url().includes('getClassHourNum'))
  // The value 99 differs from the 24 of the member now shown, so a late answer written into the
  // popup would be noticed.
  await answer(await held, { num: 99 })
  // Without this wait, the check below could pass before the late answer has even arrived.
  await late
  await expect(popup).toContainText(/24\s*总课时/)
  await popup.getByRole('button', { name: '关闭' }).click()

  await rows.nth(10).getByText('学习记录').click()
  await expect(page).toHaveURL(/record\/index\?userId=\d+&name=/)
  await expect(app.page('pkg-study/record/index')).toContainText(/累计打卡\s*5\s*天/)
})

test('a dialog announces a complete team once, and its members are shown, also after a restart', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const loaded = page.waitForResponse(/getHistoryTeamInfo/)
  await app.open(TEAM)
  await loaded
  const notice = app.layer.getByRole('dialog', { name: '恭喜成团' })
  await expect(notice).toContainText('8.8余额')
  await press(page, '查看团队')
  await expect(app.page(MEMBERS).getByText('加入日期')).toHaveCount(7)

  const asked = page.waitForResponse(/getTeamMessage/)
  await press(page, '返回')
  // The notice is also absent before the reply comes, so its absence means something only after
  // this.
  await asked
  await openTab(page, '历史团队')
  await expect(notice).toBeHidden()
  await app.page(TEAM).getByText('拼团ID').click()
  await expect(app.page(MEMBERS)).toBeVisible()
  await page.reload()
  await expect(app.page(MEMBERS).getByText('加入日期')).toHaveCount(7)
})

test('the dialog about a new complete team opens that team, not an older one', async ({ app, page }) => {
  await app.signIn()
  const past = (id: number) => ({ id, teamNum: `p${id}`, memberList: [{ name: `团长${id}` }] })
  let teams = [past(1)]
  // With one team the `&&` yields undefined and the reply has no `data`, so nothing is announced.
  // Once `teams` holds two, the reply names team 2.
  await page.route(/getTeamMessage/, (route) => answer(route, teams[1] && { id: 2 }))
  await page.route(/getHistoryTeamInfo/, async (route) => {
    // The delay lets the notice appear while the page may still hold the old list with only team
    // 1, which is the moment when the wrong team could be opened.
    if (teams[1]) await new Promise((resolve) => setTimeout(resolve, 500))
    await answer(route, { list: teams, total: teams.length })
  })
  const loaded = page.waitForResponse(/getHistoryTeamInfo/)
  await app.open(TEAM)
  await loaded
  await press(page, '邀请好友')
  await expect(app.page(INVITE)).toBeVisible()
  teams = [past(2), past(1)]
  await page.goBack()
  await press(page, '查看团队')
  await expect(app.page(MEMBERS).getByText('团长2')).toBeVisible()
})

test('the list of past teams loads more when scrolled, and opens their members even if the storage is full', async ({ app, page }) => {
  await app.signIn()
  const teams = Array.from({ length: 15 }, (_, id) => ({ id, teamNum: `p${id}`, memberList: [{ name: `团长${id}` }] }))
  await page.route(/getHistoryTeamInfo/, (route) => {
    // Pages count from 1: `pageNum=2` gives start 10, and the slice returns the remaining five
    // teams, 10 to 14.
    const start = (Number(new URL(route.request().url()).searchParams.get('pageNum')) - 1) * 10
    return answer(route, { list: teams.slice(start, start + 10), total: teams.length })
  })
  const team = await app.open(TEAM)
  await openTab(page, '历史团队')
  await expect(team.getByText('拼团ID')).toHaveCount(10)
  await team.getByText('拼团ID：p9').evaluate((card) => card.scrollIntoView())
  await expect(team.getByText('拼团ID')).toHaveCount(15)

  // Replacing the method on the prototype affects both local and session storage, and lasts until
  // the page is loaded anew. It comes after the list has loaded, so only the opening of a team
  // meets the full storage.
  await page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new Error('full')
    }
  })
  await team.getByText('拼团ID：p14').click()
  await expect(app.page(MEMBERS).getByText('团长14')).toBeVisible()
})
