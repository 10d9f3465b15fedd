/*
 * Checks the two home pages: the dialogs that greet a parent, the chosen textbook and accent,
 * today's numbers, and what is left after a session ends. Most tests describe an account to signIn
 * first, and its profile, signIns and payments decide which dialogs are due when the page opens.
 * Tests about something else therefore use returningParent with a sign-in for today, so that no
 * dialog covers the page. Several tests involve a second phone or a lost connection, and they
 * start waiting for a request before the step that causes it.
 */
import { userIdOf } from '../backend/rules/account'
import type { Parent } from '../backend/state'
import { anotherPhone, expect, test, type App } from './app'
import { paidTrial } from './courses'
import { learner } from './learner'

const HOME = 'pages/index/index'
const LEVELS = 'pkg-study/wordlearning/index'
const roles = { roleInfoVOList: [{ id: 5, name: '家长' }] }
/** The profile of a parent who has seen the introduction and entered their city. */
const returningParent = { ...roles, viewStatus: 1, cityName: '杭州市' }

/** Returns the date `ago` days ago, such as "2026-03-09". */
const day = (ago = 0) => new Date(Date.now() - ago * 86_400_000).toLocaleDateString('sv')
const studied = { seconds: 7500, newWords: 7, sentences: 3, reviews: 128, readings: 0, done: [] }

const dialog = (app: App, name: string) => app.layer.getByRole('dialog', { name })
/** Returns the button that shows one of today's numbers, such as "新记单词". */
const figure = (app: App, label: string) => app.page(HOME).getByRole('button', { name: label })

/**
 * Picks the province, the city and the district in turn. Saving is not the end: a second button
 * has to confirm the choice before the dialog closes.
 */
async function chooseRegion(app: App) {
  const region = dialog(app, '请选择所在省市区')
  for (const name of ['浙江省', '杭州市', '西湖区']) await region.getByRole('button', { name, exact: true }).click()
  await region.getByRole('button', { name: '保存' }).click()
  await app.layer.getByRole('button', { name: '确定' }).click()
  await expect(region).toBeHidden()
}

test('on the first day, a parent sees the introduction, signs in for coins and enters their city', async ({ app, page }) => {
  // This profile has neither viewStatus nor cityName, so both the introduction and the choice of
  // the region are due.
  await app.signIn({ profile: roles, bookId: 4101 })
  const home = await app.open()
  const guide = dialog(app, '新手引导')
  // The button has the same name in all three steps. Waiting for the text first makes sure that
  // each tap belongs to its own step.
  for (const text of ['在这里选择你需要的教材版本', '在这里进行单词学习或句子学习', '在这里可以切换英/美式发音']) {
    await expect(guide.getByText(text)).toBeVisible()
    await guide.getByRole('button', { name: '我知道啦~' }).click()
  }

  // The daily sign-in comes before the choice of the region, which can't be skipped.
  const signIn = dialog(app, '签到领学币')
  await signIn.getByRole('button', { name: '立即签到' }).click()
  await expect(app.toast('签到成功')).toBeVisible()
  await expect(signIn).toBeHidden()
  await chooseRegion(app)

  await expect(home.getByRole('heading', { name: '彩虹版-三年级上册' })).toBeVisible()
  await expect(home.getByText(/总单词数：[1-9]/)).toBeVisible()
  await figure(app, '新记单词').click()
  await expect(app.toast('新记单词是今日所有书本新学的单词数哦~')).toBeVisible()

  await home.getByRole('button', { name: '英式发音' }).click()
  await app.layer.getByRole('radio', { name: '美式发音' }).click()
  await app.layer.getByRole('button', { name: '确定' }).click()
  await expect(home.getByRole('button', { name: '美式发音' })).toBeVisible()
  // The accent is kept on the phone as a string, and "2" stands for the American one.
  expect(await page.evaluate(() => localStorage.getItem('pronunciationMode'))).toBe('2')
})

test('an accent chosen on the second home page also applies to the first', async ({ app }) => {
  await app.signIn({ profile: returningParent, signIns: [day()] })
  const home = await app.open()
  await expect(home.getByRole('button', { name: '英式发音' })).toBeVisible()
  await home.getByRole('button', { name: '更多练习' }).click()
  const pro = app.page('pages/index/pro')
  await pro.getByRole('button', { name: '英式发音' }).click()
  await app.layer.getByRole('radio', { name: '美式发音' }).click()
  await app.layer.getByRole('button', { name: '确定' }).click()
  await pro.getByRole('button', { name: '返回' }).click()
  // The button has already changed its label. Opening the choice shows that the dialog of the
  // first page knows the new accent, too.
  await home.getByRole('button', { name: '美式发音' }).click()
  await expect(app.layer.getByRole('radio', { name: '美式发音' })).toBeChecked()
})

test('a new phone shows the progress of the child, and a textbook chosen there appears on the first phone', async ({ app, browser }) => {
  await app.signIn({ ...learner(4101, 1), profile: { ...returningParent, updateStatus: 1 }, signIns: [day()] })
  const home = await app.open()
  await expect(home.getByRole('heading', { name: '彩虹版-三年级上册' })).toBeVisible()

  // Uses the same phone number, so both browsers belong to one parent. The child's progress can
  // reach this one only through the server.
  const other = await anotherPhone(browser, app.phone)
  // Opened as a guest. The tap on the dialog leads to the login page, and the map shows level 1-2
  // as the next step after signing in.
  const map = await other.open(LEVELS)
  await other.layer.getByRole('button', { name: '开启新挑战' }).click()
  await other.signInOnLoginPage()
  await expect(map.locator('.ready [aria-current=step]')).toHaveText('1-2')
  const books = await other.open('pkg-extra/textbook/index')
  await books.getByRole('article').filter({ hasText: '彩虹版-三年级下册' }).getByRole('button', { name: '选择教材' }).click()
  await expect(other.page(HOME)).toBeVisible()

  // The sign-in on the other phone has ended the session on this one.
  await home.getByRole('button', { name: '单词学习' }).click()
  await app.signInOnLoginPage()
  // The other book has no finished level, so level 1-1 is the current step. That shows that the
  // new choice has replaced the old book here.
  await expect(app.page(LEVELS).getByRole('button', { name: /^1-1/ })).toHaveAttribute('aria-current', 'step')
  await app.page(LEVELS).getByRole('button', { name: '返回' }).click()
  await expect(home.getByRole('heading', { name: '彩虹版-三年级下册' })).toBeVisible()
})

test('a textbook chosen offline is sent to the server when the phone is online again', async ({ app, page, context }) => {
  await app.signIn({
    ...learner(4101, 1),
    reviews: [
      { id: 1, bookId: 4101, groupId: 410100101, day: day() },
      { id: 2, bookId: 4102, groupId: 410200101, day: day() },
    ],
  })
  const list = await app.open('pkg-study/forgetting-curve/index')
  await list.getByRole('button', { name: /彩虹版三年级上册/ }).click()
  await context.setOffline(true)
  await list.getByRole('button', { name: /彩虹版三年级下册/ }).click()
  // The choice must be on the phone while it is still offline. The text has no space after the
  // colon, as JSON.stringify writes it.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('booklist'))).toContain('"bookId":4102')
  // Starts waiting before the connection returns, as the update could otherwise be over before
  // anyone listens.
  const updated = page.waitForResponse('**/updateBookStudyNow?bookId=4102')
  await context.setOffline(false)
  await updated
})

test('if the first textbook fails to load, the page offers a retry and shows no toast', async ({ app, page }) => {
  await app.signIn({ profile: returningParent, signIns: [day()] })
  await page.route('**/selectBooks', (route) => route.fulfill({ status: 500, json: {} }))
  const home = await app.open()
  const retry = home.getByRole('button', { name: '加载失败，点击重试' })
  await expect(retry).toBeVisible()
  // This reads the toasts at once and does not wait, so it covers those on the page at the moment
  // when the retry button has appeared.
  expect(await page.locator('.toast').allTextContents()).toEqual([])
  await page.unroute('**/selectBooks')
  await retry.click()
  // The account has no book of its own, so the retry ends with the trial book.
  await expect(home.getByRole('heading', { name: '彩虹版-体验课' })).toBeVisible()
})

test('on the second day, the sign-in counts consecutive days, and today’s numbers are shown', async ({ app }) => {
  // Yesterday's sign-in makes a series of one day and leaves today's still to do.
  await app.signIn({ profile: returningParent, bookId: 4101, signIns: [day(1)], days: { [day()]: studied } })
  await app.open()
  const signIn = dialog(app, '签到领学币')
  await expect(signIn.getByText('已连续签到 1 天')).toBeVisible()
  await signIn.getByRole('button', { name: '立即签到' }).click()
  await expect(signIn).toBeHidden()
  // The account has 7500 seconds for today, which are 125 minutes.
  await expect(figure(app, '记忆时长')).toHaveText(/^\s*125\s*分钟/)
  await expect(figure(app, '复习单词')).toContainText('128')
})

test('dialogs that are due at the same time open one after the other', async ({ app, page, request }) => {
  // The account has several reasons for a dialog: no introduction seen, no city, and a paid trial
  // lesson whose form is missing. The version set below adds the update.
  const { id } = await app.signIn({ profile: roles, payments: [paidTrial(31)] })
  await request.post('/test/account/update', { data: { parentId: id, version: '9.0.0' } })
  // The update can't be downloaded in this test, so tapping its button has to end in a failure
  // that still lets the next dialogs come.
  await page.route('**/packages/**', (route) => route.abort())
  await app.store({ 'phone:permission:storage': 'granted' })
  await app.open()
  // Object.entries keeps the order in which these names are written, so this is also the order in
  // which the dialogs must come.
  const ways = { APP更新: '立即更新', 新手引导: '跳过', 签到领学币: '立即签到', 温馨提示: '关闭' }
  // Hidden dialogs count here, so three are present before the first is answered. The count in the
  // loop leaves hidden ones out and must be 1.
  await expect(app.layer.getByRole('dialog', { includeHidden: true })).toHaveCount(3)
  for (const [name, way] of Object.entries(ways)) {
    await expect(dialog(app, name)).toBeVisible()
    await expect(app.layer.getByRole('dialog')).toHaveCount(1)
    await app.layer.getByRole('button', { name: way }).click()
  }
  await chooseRegion(app)
  // A dialog with this title was already closed in the loop. Another one must appear once the
  // region is chosen.
  await expect(dialog(app, '温馨提示')).toBeVisible()
})

test('after an expired login, the home page shows no data of the parent', async ({ app, page, request }) => {
  await app.signIn({ profile: returningParent, bookId: 4101, signIns: [day()], days: { [day()]: studied } })
  const home = await app.open()
  await expect(figure(app, '新记单词')).toContainText('7')
  await expect(home.getByText(/总单词数：[1-9]/)).toBeVisible()

  // A sign-in on another phone ends the session here. The app learns of it with the next request.
  await request.post('/test/parent', { data: { phone: app.phone } })
  await home.getByRole('button', { name: '打卡日历' }).click()
  await expect(app.page('check-calendar/index')).toBeVisible()
  // The first step back ends at the login page, as the session is over. The second reaches the
  // home page, which must have dropped the 7 new words it showed before.
  await page.goBack()
  await expect(app.page('pages/login/index')).toBeVisible()
  await page.goBack()
  await expect(home.getByRole('heading', { name: '未选择教材' })).toBeVisible()
  await expect(figure(app, '新记单词')).toContainText('0')
  await expect(home.getByText('总单词数：0')).toBeVisible()

  await home.getByRole('button', { name: '更换头像' }).click()
  await expect(app.page('pages/login/index')).toBeVisible()
})

test('an invited guest is sent to the login page, and then linked to the inviter', async ({ app, page, request }) => {
  // Changing the first digits gives the inviter a number that differs from the guest's but is
  // still derived from it.
  const inviter = (await (await request.post('/test/parent', { data: { phone: app.phone.replace(/^139/, '138') } })).json()) as {
    id: number
  }
  // Creates the account on the server only. The browser stays signed out, and the complete profile
  // keeps the region dialog away after the login.
  await request.post('/test/parent', { data: { phone: app.phone, profile: returningParent } })
  await app.open(`${HOME}?inviterId=${inviter.id}`)
  const bound = page.waitForRequest(/addTemporaryUserRelation/)
  await app.signInOnLoginPage()
  await expect(app.page(HOME)).toBeVisible()
  expect((await bound).postDataJSON()).toMatchObject({ ancestorId: inviter.id })
  // The stored inviter is removed some time after the request was sent, hence the polling.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('TEMP_INVITER_ID'))).toBeNull()
})

test('the second home page asks for the region before it links the parent to the inviter', async ({ app, page, request }) => {
  const inviter = (await (await request.post('/test/parent', { data: { phone: app.phone.replace(/^139/, '137') } })).json()) as {
    id: number
  }
  await app.signIn({ profile: { ...returningParent, cityName: '' }, signIns: [day()] })
  // Leaves the inviter on the phone, under the same key that the test before this one finds
  // cleared after the link.
  await app.store({ TEMP_INVITER_ID: inviter.id })
  let isBoundTooEarly = false
  // Once true, the flag stays true, so a request at any moment since the opening of the page is
  // noticed.
  page.on('request', (sent) => (isBoundTooEarly ||= sent.url().includes('addTemporaryUserRelation')))
  const home = await app.open('pages/index/pro')
  await expect(dialog(app, '请选择所在省市区')).toBeVisible()
  // Waiting for the word count gives the page time to load its data, so that a link sent too early
  // would already have been seen.
  await expect(home.getByText(/总单词数：[1-9]/)).toBeVisible()
  expect(isBoundTooEarly).toBe(false)
  const bound = page.waitForRequest(/addTemporaryUserRelation/)
  await chooseRegion(app)
  await bound

  // A drag moves the button, a tap opens its page.
  const leaderboard = home.getByRole('button', { name: '单词排行榜' })
  const before = (await leaderboard.boundingBox())!
  await leaderboard.hover()
  await page.mouse.down()
  // The button must follow the pointer to the left by more than 200 px. The home page must still
  // be open afterwards, as the release must not count as a tap.
  await page.mouse.move(60, 500, { steps: 4 })
  await page.mouse.up()
  expect((await leaderboard.boundingBox())!.x).toBeLessThan(before.x - 200)
  await expect(home).toBeVisible()
  await leaderboard.click()
  await expect(app.page('pkg-extra/bangdan/word')).toBeVisible()
})

test('a dialog reminds the parent of the missing form of a paid trial lesson, and opens it', async ({ app }) => {
  await app.signIn({ profile: returningParent, signIns: [day()], payments: [paidTrial(31)] })
  await app.open()
  await dialog(app, '温馨提示').getByRole('button', { name: '前往填写' }).click()
  await expect(app.page('pkg-extra/course-goods/order-submit')).toBeVisible()
  // The order number ends with the 31 that was given to paidTrial, so the form belongs to this
  // payment.
  await expect(app.browser).toHaveURL(/orderId=\d*31&required=1$/)
})

test('the tile for more practice is shown even if the list of enabled tiles fails to load', async ({ app, page }) => {
  // Nobody signs in here, so the tile must also appear for a guest.
  await page.route('**/selectAppPackageNew*', (route) => route.abort())
  await expect((await app.open()).getByRole('button', { name: '更多练习' })).toBeVisible()
})

test('a tap on the avatar changes it', async ({ app, page }) => {
  await app.signIn({ profile: returningParent, signIns: [day()] })
  const home = await app.open()
  const avatar = home.getByRole('button', { name: '更换头像' })
  const before = await avatar.locator('img').getAttribute('src')
  await avatar.click()
  // The file chooser opens with the tap on the menu item, so waiting for it has to start earlier.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '从相册选择' }).click()
  await (await chooser).setFiles('public/static/tabbar/me.png')
  await expect(app.toast('头像已更新')).toBeVisible()
  await expect(avatar.locator('img')).not.toHaveAttribute('src', before!)
})

test('a dictation that could not be submitted yesterday is submitted now, and appears in today’s numbers', async ({ app, page }) => {
  const { id } = await app.signIn({ ...learner(4101, 2), profile: { ...returningParent, updateStatus: 1 }, signIns: [day()] })
  const data = { groupId: 410100201, useTime: 60, star: 3, trueNUm: 0 }
  // An entry as the app would have left it a day ago, with the request that never got through. It
  // belongs to this parent through the user id, which is derived from the account's id alone.
  const left = {
    kind: 'work',
    name: '单词听写提交',
    parentId: userIdOf({ id } as Parent),
    writtenAt: Date.now() - 86_400_000,
    workId: 'level',
    resumesAt: '',
  }
  // The part of the storage key after JOURNAL is the same as the key inside the entry.
  await app.store({ 'JOURNAL left': { key: 'left', request: { url: '/wordGroupRecord/wordUpSubmit', data }, ...left } })
  // Holds the submission back for two seconds. Without the delay, the number could change before
  // the test has seen the 0.
  await page.route('**/wordUpSubmit', (route) => setTimeout(() => void route.continue(), 2000))
  await app.open()
  await expect(figure(app, '新记单词')).toHaveText(/^0/)
  await expect(app.toast('单词听写提交成功')).toBeVisible()
  // The number must rise without a reload, so the home page has to fetch it again after the late
  // submission.
  await expect(figure(app, '新记单词')).toHaveText(/^[1-9]/)
})
