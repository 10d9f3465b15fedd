/*
 * Checks the report of a paper in a browser; the first test compares it with the very reply that
 * the page has received. `openReport` walks to the report as a child would and returns the screen
 * together with the data of that reply, so the expected numbers aren't fixed here. The other tests
 * change or replace the reply with a route, which has to be in place before `openReport` causes
 * the request.
 */
import type { Locator } from '@playwright/test'
import type { PaperReport } from '../src/api/papers'
import { expect, test, type App } from './app'

const REPORT = 'pkg-intensive-training/paper-report'
const REQUEST = '**/newHomeworkStudent/*'

/** Goes from the page "我的课程" to the report of the first paper of a finished mathematics lesson. */
async function openReport(app: App) {
  await app.signIn({ demo: true })
  const courses = await app.open('pkg-extra/my-course/index')
  await courses.getByRole('article').filter({ hasText: '王老师' }).last().getByRole('button', { name: '强化训练' }).click()
  // The wait begins before the click, since a reply that came earlier would be missed.
  const answered = app.browser.waitForResponse(REQUEST)
  await app.page('pkg-intensive-training/index').getByRole('button', { name: '答卷报告' }).first().click()
  const { data } = (await (await answered).json()) as { data: PaperReport }
  return { report: app.page(REPORT), data }
}

/** Returns the labels of a chart that are cut off or overlap. */
const unreadableLabelsOf = (chart: Locator) =>
  chart.evaluate((box) => {
    const frame = box.getBoundingClientRect()
    // The box of a label is a few pixels higher than its letters.
    const slack = 3
    // `at` is created once for each label, so two labels can be told apart by identity below, even
    // if their texts are the same.
    const labels = [...box.querySelectorAll('text')].map((label) => ({ text: label.textContent, at: label.getBoundingClientRect() }))
    // Labels meet vertically only if their boxes share more than 6 pixels: with `a` from 10 to 30,
    // a `b` from 25 to 45 is accepted (25 + 6 > 30), but one from 20 to 40 is not.
    const meet = (a: DOMRect, b: DOMRect) =>
      a.left < b.right && b.left < a.right && a.top + 2 * slack < b.bottom && b.top + 2 * slack < a.bottom
    // A label may rise 3 pixels above the chart; at 4 pixels it counts as cut off. The lower edge
    // isn't compared.
    const isCut = ({ left, right, top }: DOMRect) => left < frame.left || right > frame.right || top + slack < frame.top
    return labels.filter(({ at }) => isCut(at) || labels.some((other) => other.at !== at && meet(at, other.at))).map(({ text }) => text)
  })

test('the report of a paper shows its numbers and seven charts, and scrolls to its sections', async ({ app }) => {
  const { report, data } = await openReport(app)
  const points = data.knowledgeHomeworkVOList
  await expect(report).toContainText(`测评正确率为 ${data.correctNumRate}% 。`)
  await expect(report.locator('caption')).toHaveText(points.map(({ knowledgeName }) => knowledgeName))
  await expect(report.getByRole('region', { name: '待加强' })).toContainText(`：${data.homeworkKnowledgeStudyReportVO!.strongerKnowledge}`)

  const charts = report.locator('div[role=img]')
  // `all()` doesn't wait for elements, so the count is awaited first.
  await expect(charts).toHaveCount(7)
  for (const chart of await charts.all()) {
    await chart.scrollIntoViewIfNeeded()
    await expect(chart.locator('svg path').first()).toBeAttached()
  }
  for (const ring of await report.locator('figure [role=img]').all()) {
    await ring.scrollIntoViewIfNeeded()
    await expect(ring).toBeInViewport({ ratio: 0.9 })
  }

  const area = report.locator('#h-root-box-content')
  const distance = async () => Math.abs((await report.locator('#section-2').boundingBox())!.y - (await area.boundingBox())!.y)
  const tab = report.getByRole('button', { name: '学习方案' })
  await tab.click()
  await expect.poll(distance).toBeLessThan(1)
  // The area is scrolled back without the tab, which therefore stays the current one. A tap on it
  // must scroll again nonetheless.
  await area.evaluate((element) => element.scrollTo(0, 0))
  await expect(tab).toHaveAttribute('aria-current', 'true')
  await tab.click()
  await expect.poll(distance).toBeLessThan(1)
})

test('in charts with many long names, no label is cut off or overlaps another', async ({ app, page }) => {
  await page.route(REQUEST, async (route) => {
    const json = (await (await route.fetch()).json()) as { data: PaperReport }
    const [first] = json.data.knowledgeHomeworkVOList
    // Twelve copies of the first point get different names. Those with the index 0, 4 and 8 have
    // ten questions, the others one.
    json.data.knowledgeHomeworkVOList = Array.from({ length: 12 }, (_, index) => ({
      ...first!,
      knowledgeName: `二元一次方程组的解法${index}`,
      questionReportDTOList: Array.from({ length: index % 4 ? 1 : 10 }),
    }))
    await route.fulfill({ json })
  })
  const { report } = await openReport(app)
  for (const name of ['题数', '累计正确率']) {
    const chart = report.getByRole('img', { name })
    await chart.scrollIntoViewIfNeeded()
    await expect(chart).toContainText('二元一次')
    await expect.poll(() => unreadableLabelsOf(chart)).toEqual([])
  }
})

test('an incomplete report shows an error and no numbers; a complete one stays on the screen if reloading fails', async ({ app, page }) => {
  const incomplete = { json: { code: 200, data: { useTime: 3725, knowledgeHomeworkVOList: [] } } }
  // Only the first request gets this reply, so the retry below reaches the server.
  await page.route(REQUEST, (route) => route.fulfill(incomplete), { times: 1 })
  const { report } = await openReport(app)
  await expect(app.toast('获取答卷报告失败')).toBeVisible()
  await expect(report).not.toContainText('用时')

  await report.getByRole('button', { name: '点击重试' }).click()
  const plan = report.getByRole('heading', { name: '学习方案' })
  await plan.scrollIntoViewIfNeeded()
  await page.route(REQUEST, (route) => route.fulfill(incomplete))
  const reloaded = page.waitForResponse(REQUEST)
  await app.setHidden(true)
  await app.setHidden(false)
  // Waits for the whole body; otherwise the check below could pass before the incomplete reply has
  // arrived.
  await (await reloaded).finished()
  await expect(plan).toBeInViewport()
})
