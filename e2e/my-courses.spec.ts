/*
 * Browser tests of the lessons of a parent's students and of a shareholder's commission income.
 * Each test signs in, opens its page through the `app` fixture and works on the locator it gets
 * back, while `page` serves dialogs and network routes. Faults are staged by routes that fail,
 * hold back or replace answers. A route meant for the first load has to be registered before
 * `app.open`, as opening the page sends the requests; a wait for a request likewise starts before
 * the action that causes it.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, test } from './app'
import { waitForPaint } from './network'

test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

const MY_COURSES = 'pkg-extra/my-course/index'
const COMMISSIONS = 'pkg-extra/institution-course/index'

const button = (within: Locator | Page, name: string) => within.getByRole('button', { name })

/** Delays the answers to requests whose body passes `test`, until the returned function is called. */
async function holdAnswers(page: Page, path: string, test: (body: Record<string, unknown>) => boolean) {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(`**/${path}`, async (route) => {
    // A held request hasn't reached the server yet, while those that fail the test go on at once
    // and overtake it. `fallback` hands over to a route registered earlier, if there is one, and
    // otherwise to the network.
    if (test(route.request().postDataJSON() as Record<string, unknown>)) await released
    await route.fallback()
  })
  return async () => {
    // The wait starts before the release, or a fast answer could be missed. Whichever request to
    // `path` finishes first ends it, so the others should be done by then.
    const answered = page.waitForEvent('requestfinished', (request) => request.url().endsWith(path))
    release()
    await answered
    await waitForPaint(page)
  }
}

test('the used hours equal the number of finished lessons, whose buttons open further pages', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const courses = await app.open(MY_COURSES)
  const lessons = courses.getByRole('article')
  await expect(lessons).toHaveCount(10)
  const used = Number(await button(courses, '已用课时').locator('b').innerText())
  // The first load shows 10 lessons, so a number above 40 means that the loop below has to load
  // more. If the page showed `-`, `Number` would give NaN and this check would fail.
  expect(used).toBeGreaterThan(40)
  // Scrolls repeatedly: while a list is loading, reaching its end doesn't load more.
  await expect(async () => {
    await lessons.first().scrollIntoViewIfNeeded()
    await lessons.last().scrollIntoViewIfNeeded()
    await page.mouse.wheel(0, 2000)
    // The short timeout ends a vain attempt soon, so that `toPass` can scroll again.
    await expect(lessons).toHaveCount(used, { timeout: 500 })
  }).toPass()

  await button(courses, '剩余课时').click()
  await expect(page.getByRole('dialog', { name: '剩余课时' })).toContainText(/小学数学一对一（正式课）: \d+课时/)
  await button(page, '确定').click()

  await courses.getByRole('tab', { name: '待上课程' }).click()
  for (const [name, message] of [
    ['课程回放', '暂无课程回放'],
    ['学习报告', '课程结束后可查看'],
    ['强化训练', '课程结束后可进行强化训练'],
    ['上课链接', '链接已复制'],
  ] as const) {
    await button(lessons.first(), name).click()
    await expect(app.toast(message)).toBeVisible()
  }
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain('/site/classroom.html?lesson=')
  await button(lessons.first(), '课程预习').click()
  await expect(page.getByRole('dialog')).toContainText('请登录学生端查看预习内容')
  await button(page, '确定').click()

  await courses.getByRole('tab', { name: '已上课程' }).click()
  await button(lessons.first(), '强化训练').click()
  await expect(page).toHaveURL(/pkg-intensive-training\/index\?courseId=\d+$/)
})

test('a late answer with the lessons of one child is not shown for the other', async ({ app, page }) => {
  await app.signIn({ demo: true })
  let first: unknown
  // Remembers the first student asked for and holds each request for them. With the ids 7 and then
  // 9, `first` becomes 7, so 7 waits and 9 passes.
  const release = await holdAnswers(page, 'getStudentScheduleInfo', ({ studentId }) => studentId === (first ??= studentId))
  const asked = page.waitForRequest('**/getStudentScheduleInfo')
  const courses = await app.open(MY_COURSES)
  // If the switch came before this request, the other child could become the `first` one.
  await asked
  await button(courses, '林小满同学').click()
  await expect(page.getByText('当前二人')).toBeVisible()
  await page.getByRole('radio', { name: '林小川同学' }).click()
  await button(page, '确认').click()

  await expect(button(courses, '林小川同学')).toBeVisible()
  const lessons = courses.getByRole('article')
  await expect(lessons.first()).toBeVisible()
  const own = await lessons.allInnerTexts()
  // The first child fills a page of 10, so a shorter list belongs to the other.
  expect(own.length).toBeLessThan(10)
  await release()
  expect(await lessons.allInnerTexts()).toEqual(own)
})

test('lessons that failed to load can be reloaded', async ({ app, page }) => {
  await app.signIn({ demo: true })
  await page.route('**/getStudentScheduleInfo', (route) => route.abort(), { times: 1 })
  const courses = await app.open(MY_COURSES)
  await expect(app.toast('获取课程列表失败')).toBeVisible()
  await button(courses, '点击重试').click()
  await expect(courses.getByRole('article')).toHaveCount(10)
})

test('without a network, the page shows no empty data, and one tap loads everything', async ({ app, page }) => {
  await app.signIn({ demo: true })
  await page.route('**/oku-api/**', (route) => route.abort())
  const courses = await app.open(MY_COURSES)
  const used = button(courses, '已用课时').locator('b')
  await expect(button(courses, '点击重试')).toBeVisible()
  // A 0 here, or a text with 暂无, would claim that there are no lessons, though nothing is known
  // yet.
  await expect(used).toHaveText('-')
  await expect(courses).not.toContainText('暂无')
  await page.unroute('**/oku-api/**')
  await button(courses, '点击重试').click()
  await expect(courses.getByRole('article')).toHaveCount(10)
  await expect(used).toHaveText(/[1-9]/)
})

test('a ticked student who is not confirmed yet stays ticked after a phone call', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const students = await app.open('pkg-extra/my-course/student-select')
  const second = students.getByRole('radio').nth(1)
  await second.click()
  const asked = page.waitForResponse('**/getStudentByParentId*')
  await app.setHidden(true)
  await app.setHidden(false)
  await (await asked).finished()
  // The page asks for the students again when it is shown. The check has to wait until the new
  // list is rendered, as that is what could clear the tick.
  await waitForPaint(page)
  await expect(second).toBeChecked()
})

test('a parent without students sees a message', async ({ app }) => {
  await app.signIn()
  const courses = await app.open(MY_COURSES)
  await expect(app.toast('暂无学生，请先添加上课学生')).toBeVisible()
  await expect(courses).toContainText('暂无学生，请先选择同学')
})

test('a shareholder filters the commissions by days and name, and the total income stays the same', async ({ app, page }) => {
  await app.signIn({ demo: 'shareholder' })
  const income = await app.open(COMMISSIONS)
  const rows = income.getByRole('article')
  const figures = income.locator('.figures')
  await expect(figures).toContainText(/总计课时收入\s*[1-9]/)
  const shown = await figures.innerText()

  // Chooses the days from the first of last month to the first of this month.
  await button(income, '至').click()
  const calendar = page.getByRole('dialog', { name: '请选择时间' })
  // A locator is evaluated at each use: this is the first of last month after the left arrow, and
  // the first of this month after the right one.
  const firstDay = calendar.getByRole('gridcell').first()
  await calendar.locator('.van-icon-arrow-left').click()
  await firstDay.click()
  await calendar.locator('.van-icon-arrow').click()
  await firstDay.click()
  await calendar.locator('.van-calendar__confirm').click()
  await expect(rows).toHaveCount(10)
  await expect(rows.first()).toContainText('消耗课时：1.0课时')

  const search = income.getByRole('searchbox')
  const release = await holdAnswers(page, 'scheduleCommissionRecord/list', ({ studentName }) => studentName === '许')
  const asked = page.waitForRequest('**/scheduleCommissionRecord/list')
  await search.fill('许')
  await asked
  await search.fill(' 顾一凡 ')
  await search.press('Enter')
  await expect(rows.first()).toContainText('顾一凡')
  // The answer for 许 now comes last, although its search was replaced. A row without 顾一凡 would
  // show that the page had used it.
  await release()
  await expect(rows.filter({ hasNotText: '顾一凡' })).toHaveCount(0)

  await search.fill('没有这个人')
  await expect(income).toContainText('暂无记录')
  expect(await figures.innerText()).toBe(shown)
})

for (const failures of [0, 1]) {
  test(`the total income and that of this month are shown, after ${failures} failed requests`, async ({ app, page }) => {
    const data = { total: 0, list: [], commissionTotal: 300, queryCommissionTotal: 20 }
    let requests = 0
    // With one failure, request 1 is aborted (1 > 1 is false) and request 2 is answered (2 > 1).
    // The test taps nothing, so the page has to ask again by itself.
    await page.route('**/scheduleCommissionRecord/list', (route) =>
      ++requests > failures ? route.fulfill({ json: { code: 0, data } }) : route.abort(),
    )
    await app.signIn({ demo: 'shareholder' })
    await expect((await app.open(COMMISSIONS)).locator('.figures')).toHaveText(/总计课时收入\s*300\s*本月课时收入\s*20/)
  })
}
