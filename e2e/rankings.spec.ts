/*
 * Checks the word ranking with its medals, the choice of a city, and the map of cities. The
 * accounts are prepared through `signIn` and, for other children, through a request to the test
 * server, before the screens are opened. Several tests control when or whether a reply arrives, to
 * show that the screen follows the latest choice and that a failed or unanswered submission ends
 * in the right state.
 */
import dayjs from 'dayjs'
import { expect, test } from './app'
import { loseNextReply } from './network'

/**
 * The key is today's date in local time, computed at the call.
 */
const studiedToday = (newWords: number) => ({
  [dayjs().format('YYYY-MM-DD')]: { seconds: 600, newWords, sentences: 0, reviews: 0, readings: 0, done: [] },
})

test('a child who has studied is in the ranking and has medals; late answers are ignored', async ({ app, page }) => {
  await app.signIn({ demo: true, days: studiedToday(520), profile: { name: '今天最用功' } })
  // Adds other children who have studied today: early in the morning, the ranking would be empty otherwise.
  for (let prefix = 150; prefix < 170; prefix++)
    await page.request.post('/test/parent', { data: { phone: app.phone.replace(/^139/, String(prefix)), days: studiedToday(9) } })
  // Opened only now that the twenty other children exist. Each has 9 new words, so 520 is enough
  // for the first place.
  const board = await app.open('pkg-extra/bangdan/word')
  const rows = board.getByRole('list', { name: '其他名次' }).getByRole('listitem')
  const own = board.getByRole('group', { name: '我的排名' })
  await expect(board.getByRole('list', { name: '前三名' }).getByRole('listitem').first()).toHaveText('520今天最用功闪耀新星')
  // The first three have a list of their own, so this one begins with the fourth place.
  await expect(rows.first()).toHaveText(/^4/)
  await expect(own).toHaveText(/^\d今天最用功闪耀新星520$/)

  // Resolves when the request for the week arrives, with a function that answers it. Until that is
  // called, the request stays open.
  const weekAsked = new Promise<() => Promise<void>>((resolve) => {
    const json = { code: 0, data: { wordNumStudyVOList: [], userName: '迟到的' } }
    void page.route('**/selectWordNumStudyWeek', (route) => resolve(() => route.fulfill({ json })))
  })
  await board.getByRole('tab', { name: '周榜' }).click()
  const answerWeek = await weekAsked
  // The year is asked for and answered while the week is still open.
  await Promise.all([page.waitForResponse('**/selectWordNumStudyYear'), board.getByRole('tab', { name: '年榜' }).click()])
  // Now the outdated reply arrives, with an empty list and another name. Had it replaced the year,
  // there would be no last row to scroll to, and the own name would be wrong.
  await Promise.all([page.waitForEvent('requestfinished', (request) => request.url().endsWith('Week')), answerWeek()])
  await rows.last().scrollIntoViewIfNeeded()
  await expect(board.locator('.page-bar')).toHaveCSS('background-color', 'rgb(255, 255, 255)')
  await expect(own).toContainText('今天最用功')

  const wall = await app.open('pkg-extra/badge/index')
  await expect(wall.getByRole('heading', { name: 'lv.3' })).toBeVisible()
  await expect(wall.getByAltText('已解锁')).toHaveCount(2)
})

test('a shareholder can choose a city and change it only once', async ({ app, page }) => {
  await app.signIn({ demo: true, profile: { roleId: 5 } })
  // The regions load even if the parent's own ones don't.
  await page.route('**/getParentBindAddress', (route) => route.abort(), { times: 1 })
  const cards = await app.open('pkg-extra/bangdan/city')
  const city = cards.getByRole('button', { name: /^市/ })
  const selector = app.layer.getByRole('dialog', { name: '选择我的城市' })
  const row = (name: string) => selector.getByRole('button', { name, exact: true })
  const submit = app.layer.getByRole('button', { name: '确认提交' })

  await cards.getByRole('button', { name: /^省/ }).click()
  await expect(app.toast('当前身份暂不支持更换城市哦~')).toBeVisible()
  await city.click()

  // A province that another shareholder has taken can still be opened; a taken city is disabled.
  await row('广东省').click()
  // The tab of the chosen province leads back to the list of provinces.
  await selector.getByRole('tab', { name: '广东省' }).click()
  await row('四川省').click()
  await expect(row('成都市')).toBeDisabled()
  // The locator is evaluated at each use: once the first city is taken, it finds the next free
  // one.
  const free = selector.getByRole('listitem').getByRole('button', { disabled: false }).first()
  const first = await free.innerText()
  await free.click()

  // Only the first submission fails. The second is sent without choosing the city again.
  await page.route('**/parent/bindAddress', (route) => route.fulfill({ status: 500, json: {} }), { times: 1 })
  await submit.click()
  await expect(app.toast('绑定失败，请稍后重试')).toBeVisible()
  await submit.click()
  await expect(city).toContainText(`四川省-${first}`)

  await city.click()
  await row('四川省').click()
  // The city chosen before is disabled now, so `free` can't return it a second time.
  await expect(row(first)).toBeDisabled()
  const second = await free.innerText()
  await free.click()
  // The change reaches the server but its reply is lost. The screen must show the new city all the
  // same.
  await loseNextReply(page, 'updateBindAddress')
  await submit.click()
  await expect(city).toContainText(`四川省-${second}`)
  await city.click()
  await expect(app.toast('城市已经调整过一次啦，暂不支持再次更换哦~')).toBeVisible()
})

test('the map needs no other host, can be moved and zoomed, and opens the city ranking', async ({ app, page, baseURL }) => {
  const foreignRequests: string[] = []
  // Registered before the sign-in, so that requests made while the app starts are recorded too.
  page.on('request', (request) => request.url().startsWith(baseURL!) || foreignRequests.push(request.url()))
  await app.signIn({ demo: true })
  const map = await app.open('pkg-extra/showcity/index')
  const label = (city: string) => map.getByText(new RegExp(`^${city} 第\\d+名，词汇量 \\d+$`))
  const topOf = async (city: string) => (await label(city).boundingBox())!.y
  await expect(map.locator('.land')).toBeVisible()
  await label('武汉市').click()
  await expect(app.toast(await label('武汉市').innerText())).toBeVisible()

  const before = await topOf('北京市')
  await page.mouse.move(200, 110)
  await page.mouse.down()
  // The pointer moves down by 100 pixels in five steps; the label has to follow by more than 50.
  await page.mouse.move(200, 210, { steps: 5 })
  await page.mouse.up()
  await expect.poll(() => topOf('北京市')).toBeGreaterThan(before + 50)
  // Moving the map leaves this distance as it is, so a larger value proves that the map was
  // zoomed.
  const distance = async () => (await topOf('广州市')) - (await topOf('北京市'))
  const far = await distance()
  await page.mouse.wheel(0, -200)
  await expect.poll(distance).toBeGreaterThan(far * 1.3)
  expect(foreignRequests).toEqual([])

  await map.getByRole('button', { name: '查看排行榜' }).click()
  // The place starts with a digit from 1 to 9, so a place of 0 would fail.
  await expect(app.page('pkg-extra/bangdan/city-ranking-list').getByRole('group', { name: '我的排名' })).toHaveText(/^[1-9]\d*杭州市\d+$/)
})

test('without consent to the privacy policy, a prompt is shown in place of the map', async ({ app, page }) => {
  await app.signIn({ demo: true })
  // Runs before the app's own scripts at each load, so the app starts without the consent.
  await page.addInitScript(() => localStorage.removeItem('phone:privacy'))
  // Opens the app as on an iPhone: on Android, it asks for the consent before it starts.
  await page.goto('/?device=ios#/pkg-extra/showcity/index')
  const map = app.page('pkg-extra/showcity/index')
  await map.getByText('去设置').click()
  await page.getByRole('dialog', { name: '系统设置' }).getByRole('button', { name: '同意隐私政策' }).click()
  await expect(map.getByText(/^杭州市 第/)).toBeVisible()
})
