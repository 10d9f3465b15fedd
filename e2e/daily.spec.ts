/*
 * Checks the daily tasks, the check-in calendar with its poster, and the me tab, for a parent and
 * for a guest. Tests for a parent prepare the account with `app.signIn` and open a page by its
 * route; guests open it directly. `page.route` handlers hold back, abort or replace replies of the
 * backend, so they are registered before the tap or page that sends the request. Waits for
 * requests, responses and downloads are likewise created before the action and awaited after it,
 * because they don't see events that are already over.
 */
import type { Locator } from '@playwright/test'
import { addDays, today } from '../backend/rules/ledger'
import { expect, test } from './app'
import { waitForPaint } from './network'

const TASKS = 'pkg-extra/task/index'
const ME = 'pages/me/me'
const CALENDAR = 'check-calendar/index'

/**
 * The 900 seconds are the "15 分钟" that the calendar test expects in the details of the day, so
 * both must change together.
 */
const studied = (newWords: number) => ({ seconds: 900, newWords, sentences: 4, reviews: 6, readings: 0, done: [] })
const known = { profile: { name: '小雨妈妈', viewStatus: 1, cityName: '杭州市', roleInfoVOList: [{ id: 1, name: '家长' }] } }

/**
 * `hasText` also matches a part of the text. A name that occurs in several rows can make a tap
 * ambiguous, and Playwright then fails.
 */
const row = (page: Locator, name: string) => page.getByRole('listitem').filter({ hasText: name })

test('a claimed task is sent with its exact id, even if that is too long for a number', async ({ app, page }) => {
  // This is 2^53 + 1. As a number it would be rounded to 9007199254740992, and the comparison with
  // the string below would fail.
  const id = '9007199254740993'
  await app.signIn(known)
  const data = { todayTask: [{ id, taskCode: 'REVIEW_ONCE', taskName: '复习一次', status: 1, rewardNum: 5 }], disposableTask: [] }
  await page.route('**/getTaskConfig*', (route) => route.fulfill({ json: { code: 0, data } }))
  const claimed = page.waitForRequest('**/completeTask')
  await (await app.open(TASKS)).getByRole('button', { name: '领取' }).click()
  expect((await claimed).postDataJSON()).toEqual({ taskId: id })
})

test('on a small phone, the poster and its button fit on the screen below the status bar', async ({ app, page }) => {
  await page.setViewportSize({ width: 360, height: 640 })
  await app.signIn({ demo: true })
  await (await app.open(CALENDAR)).getByRole('button', { name: '分享打卡' }).click()
  const poster = app.layer.getByRole('dialog', { name: '海报' })
  // The position is measured only after the dialog's own animations have ended; before that, the
  // box could still be moving.
  await poster.evaluate((layer) => Promise.all(layer.getAnimations().map(({ finished }) => finished)))
  const { y, height } = (await poster.boundingBox())!
  expect(y).toBeGreaterThanOrEqual(44)
  // A poster that starts at 44 must therefore be less than 596 pixels high.
  expect(y + height).toBeLessThan(640)
})

test('a daily sign-in shows its success even if its dialog was closed before the reply', async ({ app, page }) => {
  await app.signIn(known)
  const tasks = await app.open(TASKS)
  // The request is held until the dialog is closed, so the reply surely comes after that. Without
  // `continue`, it would hang.
  await page.route('**/parent/doSign', async (route) => {
    await app.layer.getByRole('button', { name: '关闭' }).click()
    await route.continue()
  })
  await row(tasks, '签到').getByRole('button', { name: '去签到' }).click()
  await app.layer.getByRole('button', { name: '立即签到' }).click()
  await expect(app.toast('签到成功')).toBeVisible()
  await expect(row(tasks, '签到').getByRole('button', { name: '已签到' })).toBeVisible()
})

test('a guest who opens the tasks can sign in, and returns to the tasks', async ({ app, page, request }) => {
  // Creates the parent in the backend without signing in on the page, so that the tasks open for a
  // guest.
  await request.post('/test/parent', { data: { phone: app.phone, ...known } })
  await app.open(TASKS)
  await page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '去登录' }).click()
  await app.signInOnLoginPage()
  await expect(row(app.page(TASKS), '完成一关单词学习')).toBeVisible()
})

test('the calendar shows the details of a day, and ignores a late answer for another month', async ({ app, page }) => {
  const yesterday = addDays(today(), -1)
  // Two sign-ins make the total "2 天". Only today has figures, so "23 词" can come from no other
  // day.
  await app.signIn({ ...known, signIns: [yesterday, today()], days: { [today()]: studied(23) } })
  const calendar = await app.open(CALENDAR)
  const total = calendar.locator('dl > div').filter({ hasText: '累计打卡' })
  await expect(total).toContainText('2 天')
  await expect(calendar.getByLabel(today())).toHaveText('今')
  await expect(calendar.locator('dl > div').filter({ hasText: '今日单词' })).toContainText('23 词')

  // The promise runs its callback at once, so `answer` is already the real resolver when the next
  // statement starts. The empty function only gives the variable a first value.
  let answer = () => {}
  const released = new Promise<void>((resolve) => (answer = resolve))
  const thisMonth = Number(today().slice(5, 7))
  await page.route('**/studyCentre/calendar?*', async (route) => {
    // Requests for the current month pass; those for other months wait for `answer()`. Comparing
    // numbers makes "03" and "3" the same month.
    if (Number(new URL(route.request().url()).searchParams.get('month')) === thisMonth) return route.continue()
    await released
    await route.fulfill({ json: { code: 0, data: { checkinDays: [], totalCheckinDays: 99 } } })
  })
  await calendar.getByRole('button', { name: '上个月' }).click()
  // The answer for the previous month is still held, so the next response can only be that of the
  // current month.
  const current = page.waitForResponse(/studyCentre\/calendar/)
  await calendar.getByRole('button', { name: '下个月' }).click()
  await current
  // Must be created after `current` has arrived, or it would settle with that response, and before
  // `answer()`, or it could miss the late one.
  const late = page.waitForResponse(/studyCentre\/calendar/)
  answer()
  await (await late).finished()
  // The old total is the expected one, so the check below would pass at once. Waiting for a paint
  // gives a wrong "99 天" the time to appear.
  await waitForPaint(page)
  await expect(total).toContainText('2 天')

  await calendar.getByRole('button', { name: '下个月' }).click()
  await expect(app.toast('时光未至，敬请期待')).toBeVisible()
  await calendar.getByLabel(today()).click()
  const day = app.layer.getByRole('dialog', { name: '计划已完成' })
  await expect(day).toContainText(today())
  await expect(day).toContainText('15 分钟')
  await day.getByRole('button', { name: '确定' }).click()
  await expect(day).toBeHidden()
})

test('the check-in poster is saved to the album', async ({ app, page }) => {
  await app.signIn({ ...known, days: { [today()]: studied(23) } })
  const calendar = await app.open(CALENDAR)
  await calendar.getByRole('button', { name: '分享打卡' }).click()
  const poster = app.layer.getByRole('dialog', { name: '海报' })
  await expect(poster.getByRole('status')).toBeHidden()
  const saved = page.waitForEvent('download')
  await poster.getByRole('button', { name: '保存海报' }).click()
  // Without `exact`, the name would also match "保存海报".
  await page.getByRole('button', { name: '保存', exact: true }).click()
  await saved
  await expect(app.toast('保存成功')).toBeVisible()
})

test('if the figures fail to load, there is no check-in poster, and a retry loads all of them', async ({ app, page }) => {
  await app.signIn({ ...known, days: { [today()]: studied(23) } })
  await page.route('**/studyCentre/**', (route) => route.abort())
  const calendar = await app.open(CALENDAR)
  const retry = calendar.getByRole('button', { name: '加载失败，点击重试' })
  await retry.waitFor()
  await calendar.getByRole('button', { name: '分享打卡' }).click()
  await expect(app.layer.getByRole('dialog', { name: '海报' })).toHaveCount(0)

  // The pattern must be the same as above, because `unroute` removes the handlers that were
  // registered for it.
  await page.unroute('**/studyCentre/**')
  // Waits for the figures of the poster, not those of the calendar, to show that the retry loads
  // them as well.
  const day = page.waitForResponse(/checkin\/poster\/share/)
  await retry.click()
  expect((await (await day).json()).data).toMatchObject({ wordToday: 23 })
})

test('after signing out, the me tab shows nothing of the parent', async ({ app, page }) => {
  await app.signIn({ ...known, days: { [today()]: studied(23) } })
  const me = await app.open(ME)
  const words = me.locator('dl > div').filter({ hasText: '学习单词' })
  await expect(me.getByRole('heading', { name: '小雨妈妈' })).toBeVisible()
  await expect(words).toContainText('23 个')

  await me.getByRole('button', { name: '我的课程' }).click()
  await expect(app.toast('暂无学生，请先添加上课学生')).toBeVisible()
  // If the second tap opened another dialog, the tap on "确定" would match two buttons and fail.
  await me.getByRole('button', { name: '退出登录' }).dblclick()
  await page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '确定' }).click()
  await expect(app.page('pages/login/index')).toBeVisible()
  // Going back leads to the tab that showed the parent before. The locators search the page anew
  // at each check, so `words` now has to find "0 个".
  await page.goBack()
  await expect(me.getByRole('button', { name: '点击登录' })).toBeVisible()
  await expect(words).toContainText('0 个')
  await expect(me.getByRole('button', { name: '退出登录' })).toBeHidden()
})

test('a guest can sign in from the me tab, also by tapping the avatar', async ({ app, page }) => {
  const me = await app.open(ME)
  for (const name of ['点击登录', '更换头像']) {
    await me.getByRole('button', { name }).click()
    await expect(app.page('pages/login/index')).toBeVisible()
    await page.goBack()
    await expect(me).toBeVisible()
  }
})
