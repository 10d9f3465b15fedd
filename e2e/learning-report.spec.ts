/*
 * Drives the learning report page through a browser: opening it from a finished lesson, choosing
 * another month or textbook, tapping charts, and getting answers that fail, lack data or arrive
 * late. Most tests sign in with demo data and check the numbers shown on the page, while routes on
 * the report's requests delay, change or break the answers. Choices in the picker dialogs are
 * relative steps, so a step means something different depending on the selection left by the steps
 * before it. Routes and waits are set up before the action that sends the request, or the request
 * could slip past them.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, test } from './app'
import { waitForPaint } from './network'

const REPORT = 'pkg-extra/learn-situation/pages/index/index'
const SITUATION = '**/findStudyCentre'

/**
 * Two empty cases must be kept apart: an answer without data shows the text 0, while a missing
 * answer leaves no such element, so the tests then expect a count of 0.
 */
const questionsOf = (report: Locator) => report.getByText('总做题数量').locator('b')
const sunburstOf = (report: Locator) => report.getByRole('img', { name: '各知识点学前学后' })

/** Opens the picker of a button, and moves one of its columns by some steps. */
async function pick(page: Page, opener: Locator, column: number, steps: number) {
  await opener.click()
  const wheel = page.getByRole('dialog').locator('.van-picker-column').nth(column)
  // A locator is looked up again on each use, so after a click this is the newly chosen item and
  // its neighbour is one step further. With steps = -2, the loop clicks the preceding item twice.
  const chosen = wheel.locator('.van-picker-column__item--selected')
  for (let step = 0; step < Math.abs(steps); step++) {
    await chosen.locator(`xpath=${steps > 0 ? 'following' : 'preceding'}-sibling::li[1]`).click()
  }
  await page.getByRole('button', { name: '确定' }).click()
  // Picks follow one another directly. Without this wait, the next one could find the dialog that
  // is still closing.
  await expect(page.getByRole('dialog')).toBeHidden()
}
const stepYear = (page: Page, steps: number) => pick(page, page.getByRole('button', { name: '按月查询' }), 0, steps)
const stepBook = (page: Page, steps: number) => pick(page, page.getByRole('button', { name: '三年级上册' }), 0, steps)

/** Makes the requests for the current month ask for the last four weeks: at the beginning of a month, there may be no data yet. */
async function lengthenPresentMonth(page: Page) {
  // The Swedish locale writes dates as YYYY-MM-DD, so comparing the strings also compares the
  // dates. On 2026-03-02, day(28) is 2026-02-02.
  const day = (ago: number) => new Date(Date.now() - ago * 86_400_000).toLocaleDateString('sv')
  await page.route(SITUATION, (route) => {
    const query = route.request().postDataJSON() as { endTime: string }
    // A period that ended before yesterday passes unchanged, so a month of last year still has no
    // data. Otherwise the query is sent with a start 28 days ago and an end today.
    return route.fallback(query.endTime < day(1) ? {} : { postData: { ...query, weekTime: day(28), endTime: day(0) } })
  })
}

test('a finished lesson opens its own report, which renders its charts when they are scrolled into view', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const courses = await app.open('pkg-extra/my-course/index')
  const asked = page.waitForRequest(SITUATION)
  await courses.getByRole('article').filter({ hasText: '王老师' }).nth(1).getByRole('button', { name: '学习报告' }).click()
  const query = (await asked).postDataJSON() as { createTime: string }
  // Additional fields would fail this comparison too, so the request for a single lesson must not
  // carry the weekTime or endTime of a monthly one.
  expect(query).toEqual({ studentId: expect.any(Number), classId: 501, bookId: 3101, createTime: expect.any(String) })

  const report = app.page(REPORT)
  await expect(report).toContainText(/林小满小学数学.*上课时间：19:00-20:00.*授课老师：王老师/)
  await expect(report.getByRole('heading', { name: `${query.createTime}学情概览` })).toBeVisible()
  await expect(report.getByRole('heading', { name: `${query.createTime}错题` })).toBeAttached()
  await expect(questionsOf(report)).toHaveText(/^[1-9]/)
  await expect(report.getByRole('button')).toHaveCount(1)

  // all() doesn't wait for elements to appear. The checks above make sure that the report has been
  // filled before the charts are collected.
  const charts = await report.locator('div[role=img]').all()
  expect(charts.length).toBeGreaterThan(20)
  // The last chart is still empty because nothing has scrolled to it yet. This must be checked
  // before the loop, which makes every chart draw itself.
  await expect(charts.at(-1)!.locator('svg')).toHaveCount(0)
  for (const chart of charts) {
    await chart.scrollIntoViewIfNeeded()
    await expect(chart.locator('svg path').first()).toBeAttached()
  }
})

test('the report of a Chinese lesson shows three levels, that of an English lesson only word tables', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const courses = await app.open('pkg-extra/my-course/index')
  const openLessonOf = (teacher: string) =>
    courses.getByRole('article').filter({ hasText: teacher }).getByRole('button', { name: '学习报告' }).first().click()
  const report = app.page(REPORT)

  await openLessonOf('沈老师')
  await expect(report).toContainText(/林小满小学语文.*授课老师：沈老师.*闯关/)
  await expect(report.locator('#section-3')).toContainText(/初阶.*中坚.*巅峰/)

  await page.goBack()
  await openLessonOf('陈老师')
  await expect(report).toContainText(/上课时间：17:00-18:00.*授课老师：陈老师.*单词速记王-记忆/)
  // This comes after the check for expected text, because on a page that is still empty the
  // absence of a text would pass at once.
  await expect(report).not.toContainText('单词数')
})

test('the numbers change with the chosen month and textbook', async ({ app, page }) => {
  await app.signIn({ demo: true })
  // The report sends its first request while it opens, so the route has to exist by then.
  await lengthenPresentMonth(page)
  const report = await app.open(`${REPORT}?bookId=3101`)
  await expect(questionsOf(report)).toHaveText(/^[1-9]/)
  await report.getByRole('button', { name: '学习成果' }).click()
  await expect(sunburstOf(report)).toContainText('秒')

  await stepYear(page, -1)
  await expect(report.getByRole('heading', { name: /学情概览/ })).toContainText(String(new Date().getFullYear() - 1))
  await expect(questionsOf(report)).toHaveText('0')
  await expect(sunburstOf(report)).toHaveCount(0)
  // Hiding and showing the app loads the report again. The chosen year must survive this, so the
  // heading is compared once the new answer has arrived completely.
  const reloaded = page.waitForResponse(SITUATION)
  await app.setHidden(true)
  await app.setHidden(false)
  await (await reloaded).finished()
  await expect(report.getByRole('heading', { name: /学情概览/ })).toContainText(String(new Date().getFullYear() - 1))
  await stepYear(page, 1)

  // The address is the same for all textbooks, so the request is recognized by the class in its
  // body. The next textbook belongs to class 502.
  const secondClass = page.waitForRequest(
    (request) => request.url().endsWith('findStudyCentre') && request.postData()!.includes('"classId":502'),
  )
  await stepBook(page, 1)
  await secondClass
  await stepBook(page, 1)
  await expect(report).toContainText('林小满小学语文')
  await expect(report.getByRole('cell', { name: '闯关' })).toBeAttached()

  // One request fails and the retry gets through. The word count must appear in spite of the
  // failure, as it doesn't depend on this answer.
  await page.route('**/findStudyProcess', (route) => route.abort(), { times: 1 })
  await stepBook(page, 1)
  await expect(report).toContainText(/单词数 [1-9]/)
  await report.getByRole('button', { name: '点击重试' }).click()
  await expect(report.getByRole('navigation')).toHaveCount(0)
  await report.getByRole('button', { name: '切换' }).click()
  await expect(report).toContainText(/同步句子汇总统计.*句子数 [1-9]/)
  await report.getByRole('tab', { name: '单词库' }).click()
  await expect(report.getByRole('table')).toHaveAccessibleName('单词库-记忆')
})

test('a tap on a chart shows the numbers of a day until the next tap or scroll; the ring chart ignores taps', async ({ app, page }) => {
  await app.signIn({ demo: true })
  await lengthenPresentMonth(page)
  const report = await app.open(`${REPORT}?bookId=3101`)
  const centreOf = async (chart: Locator) => {
    // Charts draw themselves when scrolled into view, so the path is awaited before measuring. The
    // box is relative to the viewport, as are the coordinates of a tap, so the result holds until
    // the page scrolls again.
    await chart.evaluate((box) => box.scrollIntoView({ block: 'center' }))
    await expect(chart.locator('path').first()).toBeAttached()
    const { x, y, width, height } = (await chart.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  const ring = await centreOf(sunburstOf(report))
  // The tap is 60 pixels beside the centre, as the middle of a ring is empty. Its lack of effect
  // is checked at the end of the test.
  await page.touchscreen.tap(ring.x + 60, ring.y)

  const trend = report.getByRole('img', { name: '总做题量' })
  const figures = trend.getByText('练习题数')
  const { x, y } = await centreOf(trend)
  await page.touchscreen.tap(x, y)
  await expect(figures).toBeVisible()
  await page.touchscreen.tap(x, y - 180)
  await expect(figures).toBeHidden()

  await page.touchscreen.tap(x, y)
  await expect(figures).toBeVisible()
  // The touchscreen of Playwright can only tap, so the drag is sent through the DevTools protocol,
  // which ties this test to Chromium. The finger moves up by 100 pixels in three steps, and
  // touchEnd carries no points.
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x, y })
  for (const moved of [20, 60, 100]) await touch('touchMove', { x, y: y - moved })
  await touch('touchEnd')
  await expect(figures).toBeHidden()
  await expect(sunburstOf(report).locator('path[fill-opacity], path[opacity]')).toHaveCount(0)
})

test('after a failed, incomplete or late answer, no numbers of another report are shown', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const report = await app.open(`${REPORT}?bookId=3101`)
  await expect(questionsOf(report)).toHaveText(/\d/)

  await page.route(SITUATION, (route) => route.abort(), { times: 1 })
  // Counting the textbooks from 0, the steps of this test lead from 0 to 2, then to 1, to 2 again
  // and back to 0.
  await stepBook(page, 2)
  await expect(app.toast('网络错误')).toBeVisible()
  // Only what needs this answer is missing.
  await expect(report).toContainText(/林小满小学语文.*坚持学习了.*错题记录.*总知识点/)
  await expect(questionsOf(report)).toHaveCount(0)

  // A second failure doesn't remove what has arrived before.
  await page.route('**/getAllAiPlanByBookIds', (route) => route.abort(), { times: 1 })
  const failed = page.waitForEvent('requestfailed')
  const retry = report.getByRole('button', { name: '点击重试' })
  await retry.click()
  // The retry button may still be the one from before the tap, so the checks below mean something
  // only after the second failure.
  await failed
  await expect(retry).toBeVisible()
  await expect(report).toContainText(/坚持学习了.*错题记录.*总知识点/)
  await retry.click()
  await expect(questionsOf(report)).toHaveText(/\d/)

  // The answer reports success but has a single field. The report must reject it as a whole, and
  // not show the 7.
  await page.route(SITUATION, (route) => route.fulfill({ json: { code: 200, data: { studyQuestionNumber: 7 } } }), { times: 1 })
  await stepBook(page, -1)
  await expect(app.toast('学情报告数据不完整')).toBeVisible()
  await expect(questionsOf(report)).toHaveCount(0)

  // The promise resolves when the request is caught, with a function that lets it continue. The
  // answer for textbook 2 is thus held back while another textbook is chosen.
  const release = await new Promise<() => Promise<void>>((resolve, reject) => {
    page
      .route(SITUATION, (route) => resolve(() => route.fallback()), { times: 1 })
      .then(() => stepBook(page, 1))
      .catch(reject)
  })
  // The step above was not awaited to its end, so its dialog may still be open here.
  await expect(page.getByRole('dialog')).toBeHidden()
  await stepBook(page, -2)
  await expect(report.getByRole('cell', { name: '学前小测' })).toBeAttached()
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('findStudyCentre'))
  await release()
  await late
  // Before the page has handled the late answer, the cell would be absent anyway, and the check
  // below would prove nothing.
  await waitForPaint(page)
  await expect(report.getByRole('cell', { name: '闯关' })).toHaveCount(0)
})

test('a report shows the name of its own child, not of the one chosen on the phone', async ({ app }) => {
  const { token } = await app.signIn({ demo: true })
  // The stored child has another id and name. The id in the address, read from the server with the
  // parent's token, must win.
  await app.store({ MY_COURSE_SELECTED_STUDENT: { id: 987654, nickname: '别人' } })
  const reply = await app.browser.request.get('/oku-api/parent/getStudentByParentId?type=1', {
    headers: { authorization: `Bearer ${token}` },
  })
  const { data } = (await reply.json()) as { data: { id: number }[] }
  await expect(await app.open(`${REPORT}?studentId=${data[0]!.id}`)).toContainText('林小满小学')
})

test('a parent without students sees that there is no textbook', async ({ app }) => {
  await app.signIn()
  const report = await app.open(REPORT)
  await expect(report).toContainText('暂无课程书本')
  await expect(report.getByRole('button', { name: '按月查询' })).toContainText('本月')
})
