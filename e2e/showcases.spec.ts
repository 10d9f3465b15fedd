/*
 * Opens showcase and task pages by route, mostly as a guest, and checks what the visitor sees or
 * what the app sends. Article pages take their title and HTML from the link itself, so several
 * tests build a query string and look at the rendered result. Tests that expect a request start
 * waiting for it before they open the page.
 */
import { expect, test } from './app'

const TAB = 'pages/elegance/elegance'

test('a guest reads about a school, and returns to the same tab and menu item', async ({ app }) => {
  const tab = await app.open(TAB)
  await tab.getByRole('tab', { name: '名校风采' }).click()
  await tab.getByRole('button', { name: '初中', exact: true }).click()
  await tab.getByText('启明星中学').click()
  const article = app.page('pkg-extra/elegance/school-detail')
  await expect(article.getByRole('cell', { name: '兴趣主题阅读' })).toBeVisible()
  await article.getByRole('button', { name: '返回' }).click()
  await expect(tab.getByText('银杏湾中学')).toBeVisible()
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 375, height: 667 } })

  test('the title of a short article is readable when the page is scrolled to its end', async ({ app, page }) => {
    const article = await app.open(`pkg-extra/elegance/coach-detail?title=a&detail=${encodeURIComponent('<p>b</p>'.repeat(15))}`)
    const title = article.getByRole('heading', { name: '教练风采展示' })
    await expect(title).toHaveCSS('color', 'rgb(255, 255, 255)')
    const titleShot = () => page.screenshot({ clip: { x: 100, y: 52, width: 175, height: 26 } })
    const before = await titleShot()
    // The browser clamps 999 to the farthest possible position, so scrollTop returns the length
    // the page can really scroll. The two checks below keep it between 40 and 80 pixels: enough to
    // move the card behind the title, yet still a short article.
    const length = await article.locator('.page-scroller').evaluate((area) => (area.scrollTo(0, 999), area.scrollTop))
    expect(length).toBeGreaterThan(40)
    expect(length).toBeLessThan(80)
    // The white card, which is behind the title now, must not show through.
    await expect.poll(async () => before.equals(await titleShot())).toBe(true)
  })
})

test('an article from a malicious link runs no code', async ({ app, page }) => {
  // The percent sign in the style survives one decoding of the link. A second decoding would meet
  // "%;" or the like, which is no valid escape, and throw.
  const detail = `<p style="width:100%">你好</p><img src="/none.png" onerror="document.title='hacked'"><iframe srcdoc="<script>top.document.title='hacked'</script>"></iframe>`
  const article = await app.open(`pkg-extra/elegance/coach-detail?title=100%&detail=${encodeURIComponent(detail)}`)
  await expect(article.getByText('你好')).toBeVisible()
  await expect(article.getByRole('heading', { name: '100%' })).toBeVisible()
  await expect(article.locator('iframe, [onerror]')).toHaveCount(0)
  expect(await page.title()).not.toBe('hacked')
})

test('an invited guest is sent to the login page only once', async ({ app }) => {
  const tab = await app.open(`${TAB}?inviterId=10001`)
  await app.page('pages/login/index').getByRole('button', { name: '返回' }).click()
  await tab.getByRole('tab', { name: '学员风采' }).click()
  await expect(tab.getByText('进步之星')).toBeVisible()
  // Switching tabs after leaving the login page must not bring it back, although the inviter is
  // still in the link.
  await expect(app.page('pages/login/index')).toHaveCount(0)
})

test('an invited parent is linked to the inviter', async ({ app, page }) => {
  const { id } = await app.signIn()
  const binding = page.waitForRequest('**/addTemporaryUserRelation')
  // The scene value is encoded once more than a plain query: it decodes to "inviterId=10001", and
  // the id must then be sent as a number.
  await app.open(`${TAB}?scene=inviterId%3D10001`)
  expect((await binding).postDataJSON()).toEqual({ ancestorId: 10001, descendantId: id })
})

test('opening the tutor’s page completes the task', async ({ app, page }) => {
  await app.signIn()
  // Matches the body as well as the address, since updates of other tasks may use the same
  // endpoint.
  const marking = page.waitForRequest((request) => request.url().endsWith('/updateTaskStatus') && request.postDataJSON().taskId === 104)
  const camp = await app.open('pkg-extra/reading-camp/index?from=task')
  await expect(camp.getByRole('heading', { name: '添加助教' })).toBeVisible()
  await marking
})
