/*
 * Takes parents and guests through buying courses: finding one, choosing a student, paying,
 * filling in the form and inviting others. `signInMember` and `openPayPanel` prepare an account
 * and return a `balance` function, with which tests check how often and how much was charged. That
 * function sends its request outside the page, so routes that fake or block replies don't affect
 * it. Prices, balances and replies are changed between taps to show that a payment goes through
 * only on terms the parent has seen. Courses and payments are compared in yuan on screen but set
 * in cents on the server.
 */
import { readFile } from 'node:fs/promises'
import type { Locator, Page, Route } from '@playwright/test'
import dayjs from 'dayjs'
import jsQR from 'jsqr'
import { digestOf } from '../backend/rules/passwords'
import type { Payment } from '../backend/rules/wallet/payments'
import { expect, test, type App } from './app'
import { paidTrial } from './courses'
import { loseNextReply, loseReplies } from './network'
import { pickPhoto } from './settings'

const PRODUCT = 'pkg-extra/course-goods/detail'
const PAID = 'pkg-extra/course-goods/pay-success'
const COMPANION = 'pages/elegance/elegance'
const ORDERS = 'pkg-extra/order/index'

test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

/**
 * Leaves out hidden buttons of the same name, such as those on a page underneath, because
 * Playwright refuses to click when a locator matches several elements. `exact` applies to strings
 * only; a regular expression needs its own `^` and `$`.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
const panelOf = (app: App) => app.layer.getByRole('dialog', { name: '订单支付' })

/** Taps twice, before the app can react to the first tap. */
const tapTwice = (target: Locator) => target.evaluate((element: HTMLElement) => [element.click(), element.click()])

/** Signs in a member with one child and a balance of `yuan`. */
async function signInMember(app: App, { isWechatBound = true, yuan = 500 } = {}) {
  const { id, token } = await app.signIn({
    profile: { roleId: 2 },
    isWechatBound,
    payPassword: digestOf('123456'),
    moneyLog: [{ id: 1, type: 5, cents: yuan * 100, time: '2025-01-01 10:00:00' }],
    students: [{ id: Number(app.phone), name: '林小满', phone: app.phone, formal: true, isDefault: true }],
  })
  async function balance() {
    const reply = await app.browser.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: `Bearer ${token}` } })
    return ((await reply.json()) as { data: { points: number } }).data.points
  }
  return { id, balance }
}

/**
 * Signs in a member and opens the pay panel of a course. An hour costs 108 yuan, and at least four must be bought. Returns a function that
 * asks the server for the balance.
 */
async function openPayPanel(app: App, account: Parameters<typeof signInMember>[1] = {}) {
  const { balance } = await signInMember(app, account)
  await app.open(`${PRODUCT}?id=2`)
  await button(app.browser, '立即购买').click()
  // Waiting for the child's name ensures that the panel has loaded its data before a test taps on.
  // The pay button then shows 4 × 108 = 432.00.
  await expect(panelOf(app)).toContainText('林小满')
  return balance
}

async function signUp(app: App) {
  await app.signInOnLoginPage()
  await app.layer.getByRole('button', { name: '两个都是' }).click()
}

const expectCourses = (app: App) =>
  expect(app.page(COMPANION).getByRole('tab', { name: '伴学课程', selected: true }), 'the tab lists the courses').toBeVisible()

async function confirmWith(page: Page, password: string) {
  await page.getByPlaceholder('请输入支付密码').fill(password)
  await button(page, '确认').click()
}

test("a guest follows a friend's link, signs in, pays a trial lesson and fills in its form", async ({ app, page, request }) => {
  const friendPhone = app.phone.replace(/^139/, '136')
  // The friend has to exist on the server first, because the link carries the id that the server
  // assigns.
  const friend = await request.post('/test/parent', { data: { phone: friendPhone, profile: { name: '朵朵妈妈' } } })
  await app.open(`${PRODUCT}?id=1&inviterId=${((await friend.json()) as { id: number }).id}`)

  await signUp(app)

  await button(page, '立即购买').click()
  await expect(panelOf(app)).toContainText(`朵朵妈妈${friendPhone}`)
  await button(page, '立即支付 ￥29.90').click()
  // Without a student, the tap must lead to a hint and not to a payment.
  await expect(app.toast('请选择上课学生')).toBeVisible()

  await button(page, '请选择上课学生').click()
  await button(page, '添加上课学生').click()
  await page.getByLabel('姓名').fill('王小米')
  await page.getByLabel('联系方式').fill('138-0000-0071')
  await button(page, '保存').click()
  await app.page('pkg-extra/course-goods/student-list').getByText('王小米').click()
  // The hyphens typed above have been removed from the number.
  await expect(panelOf(app)).toContainText('王小米 13800000071')

  await page.getByRole('radio', { name: /小学数学/ }).click()
  await button(page, '立即支付 ￥29.90').click()
  // This new account isn't linked to WeChat yet, so the authorisation comes before the payment.
  // Tests that set `isWechatBound` skip this step.
  await button(page, '同意').click()
  await button(page, '支付').click()

  const form = app.page('pkg-extra/course-goods/order-submit')
  await button(page, /^学生年级/).click()
  await expect(page).toHaveURL(/orderId=\d+&required=1&num=1&subjectId=402/)
  await button(page, '三年级').click()
  await button(page, '确定').click()
  await form.getByRole('textbox', { name: '书本版本' }).fill('数学人教')
  await button(page, /^小学数学人教版三年级上/).click()
  await form.getByLabel('对老师要求').fill('多鼓励')
  // The server's answer to the form gets lost, yet the order must count as filled in and no longer
  // offer the button for it.
  await loseNextReply(page, 'addExperienceOrderRemark')
  await button(page, '提交').click()
  await expect(app.page(ORDERS).getByRole('article')).toContainText('真人一对一体验课')
  await expect(button(page, '填写信息')).toHaveCount(0)
})

test('a parent who has opened their own shared link can still enter a referrer', async ({ app, page }) => {
  const { id } = await app.signIn()
  await app.open(`${PRODUCT}?id=1&inviterId=${id}`)
  await button(page, '立即购买').click()
  await expect(panelOf(app).getByLabel('请输入推荐人手机号')).toBeEditable()
})

test('a parent opens a trial lesson from the home tab, signs in, pays and gets to its form', async ({ app, page, request }) => {
  const student = { id: Number(app.phone), name: '王小米', phone: app.phone, formal: false, isDefault: false }
  // Prepares the account while the page is still a guest. Signing in later with the same phone
  // finds this student, so none has to be added.
  await request.post('/test/parent', { data: { phone: app.phone, isWechatBound: true, students: [student] } })
  await app.open()
  await page.getByText('真人伴学', { exact: true }).click()
  await page.getByRole('tab', { name: '伴学课程' }).click()
  await button(page, /^自然拼读小班体验课.*会员价 ¥6.6 起 体验课$/).click()
  await button(page, '立即购买').click()
  await button(page, '登录').click()
  await signUp(app)
  await button(page, '立即购买').click()
  await expect(panelOf(app)).toContainText('王小米')
  // The list advertises the member price of 6.6, but this account was created without the member's
  // role and pays 9.90. The member in the next test is offered 6.60.
  await button(page, '立即支付 ￥9.90').click()
  await button(page, '支付').click()
  await expect(button(page, /^学生年级/)).toBeVisible()
})

test('a course is not paid for at a price that the parent has not seen, or after it was taken off sale', async ({ app, page, request }) => {
  const { id: parentId, balance } = await signInMember(app)
  // Amounts are in cents, so `19_90` stands for 19.90 yuan.
  const change = (to: object) => request.post('/test/course', { data: { parentId, courseId: 5, ...to } })
  // Some servers send no total.
  await page.route('**/getCourseGoods', async (route) => {
    const response = await route.fetch()
    // Edits the text of the reply and leaves the rest of it untouched. The handler stays active,
    // so the list has to manage without a total throughout this test.
    await route.fulfill({ response, body: (await response.text()).replace(/"total":\d+,/, '') })
  })
  const tab = await app.open(COMPANION)
  await tab.getByRole('tab', { name: '伴学课程' }).click()
  const course = button(page, /^自然拼读小班体验课/)
  await expect(course).toContainText('¥6.6')
  // The list has already loaded, so from here on the screen shows 6.6 while the server asks for
  // 19.90.
  await change({ cents: 19_90 })
  await course.click()

  // A route added later runs first, so this one aborts a single request before the handler above
  // sees it. The panel therefore still offers the outdated 6.60, and the tap has to discover the
  // new price.
  await page.route('**/getCourseGoods', (route) => route.abort(), { times: 1 })
  await button(page, '立即购买').click()
  await button(page, '立即支付 ￥6.60').click()
  await expect(app.toast('价格已更新')).toBeVisible()
  await button(page, '立即支付 ￥19.90').click()
  await page.getByPlaceholder('请输入支付密码').waitFor()
  // Changes the price at the last moment, when the password field is already open. The
  // confirmation must then be refused and the panel must show 29.90.
  await change({ cents: 29_90 })
  await confirmWith(page, '123456')
  await expect(page.getByPlaceholder('请输入支付密码')).toBeHidden()
  await expect(panelOf(app)).toContainText('立即支付 ￥29.90')

  await button(page, '关闭').click()
  await button(page, '返回').click()
  await expect(course, 'the tab asks again').toContainText('¥29.9')
  await course.click()
  await button(page, '立即购买').click()
  await button(page, '立即支付 ￥29.90').waitFor()
  await change({ offSale: true })
  await button(page, '立即支付 ￥29.90').click()
  await expect(app.page(PRODUCT)).toContainText('该课程已下架')
  // The whole 500 is left, so none of the attempts above was charged.
  expect(await balance()).toBe(500)
})

test('if the minimum number of hours rises, the parent sees the new price before they pay', async ({ app, page, request }) => {
  const { id: parentId, balance } = await signInMember(app, { yuan: 2000 })
  await app.open(`${PRODUCT}?id=2`)
  await button(page, '立即购买').click()
  await expect(panelOf(app)).toContainText('林小满')
  // The panel is open with four hours. The first tap must only raise the order to ten hours, 10 ×
  // 108 = 1080, and the second tap pays that price: 2000 − 1080 = 920.
  await request.post('/test/course', { data: { parentId, courseId: 2, minHours: 10 } })
  await button(page, '立即支付 ￥432.00').click()
  await button(page, '立即支付 ￥1080.00').click()
  await confirmWith(page, '123456')
  await expect(app.page(PAID)).toContainText('购买课时10')
  expect(await balance()).toBe(920)
})

test('a guest opens a course on the second page, and returns to the same place in the list', async ({ app, page }) => {
  let failures = 1
  await page.route('**/getCourseGoods', async (route) => {
    const { pageNum } = route.request().postDataJSON() as { pageNum: number }
    // The counter is touched only for page 2, because `&&` stops earlier for other pages. It falls
    // from 1 to 0 on the first request, which is aborted, and the repeated request is answered.
    if (pageNum === 2 && failures-- > 0) return route.abort()
    // Page 1 holds the courses 10 to 19 and page 2 those from 20 to 29, so course 24 can be
    // reached only after the second page has loaded.
    const list = Array.from({ length: 10 }, (_, index) => ({
      id: pageNum * 10 + index,
      title: `第${pageNum * 10 + index}课`,
      images: '',
      type: 1,
    }))
    await route.fulfill({ json: { code: 0, data: { list, pageNum, total: 30, totalPage: 3 } } })
  })
  const tab = await app.open(COMPANION)
  await tab.getByRole('tab', { name: '伴学课程' }).click()
  // Course 19 is the last on the first page, so scrolling to it makes the list ask for the next
  // one.
  await button(page, '第19课').scrollIntoViewIfNeeded()
  await button(page, '加载失败，点击重试').click()
  await button(page, '第24课').click()
  await expect(app.page(PRODUCT).getByRole('heading', { name: '第24课' })).toBeVisible()
  // The list hands the course over through this entry, and it must be gone once the product page
  // shows the course.
  expect(await page.evaluate(() => localStorage.getItem('COURSE_GOODS_DETAIL'))).toBeNull()
  await button(page, '返回').click()
  // Being in the viewport is more than being in the list: both the loaded pages and the scroll
  // position must have survived.
  await expect(button(page, '第24课')).toBeInViewport()
})

test('an invited friend sees the courses after signing in', async ({ app }) => {
  await app.open(`${COMPANION}?inviterId=10001`)
  await signUp(app)
  await expectCourses(app)
})

test('a new course adds lessons and class hours, and its finished lessons earn the partner a commission', async ({
  app,
  page,
  request,
}) => {
  const partnerPhone = app.phone.replace(/^139/, '137')
  const partner = await request.post('/test/parent', { data: { phone: partnerPhone, profile: { roleId: 3 } } })
  await app.signIn({
    isWechatBound: true,
    students: [{ id: Number(app.phone), name: '王小米', phone: app.phone, formal: false, isDefault: false }],
  })
  await app.open(`${PRODUCT}?id=2`)
  await button(page, '立即购买').click()
  await expect(panelOf(app)).toContainText('王小米')
  // The link named no inviter, so the partner becomes the referrer through the phone number
  // entered here.
  await page.getByPlaceholder('请输入推荐人手机号').fill(partnerPhone)
  await button(page, /^立即支付/).click()
  await button(page, '支付').click()
  await app.page(PAID).getByText('返回').click()
  await expectCourses(app)

  await page.getByText('我的', { exact: true }).click()
  await button(page, '我的课程').click()
  const courses = app.page('pkg-extra/my-course/index')
  // The four remaining hours are the minimum number bought, and each gives one lesson in the next
  // tab.
  await expect(courses.getByRole('button', { name: '剩余课时' }).locator('b')).toHaveText('4')
  await courses.getByRole('tab', { name: '待上课程' }).click()
  await expect(courses.getByRole('article')).toHaveCount(4)

  // Sent with the phone alone, to read back the payment that the page has just made. It comes
  // after the last step on the page, because such a request ends the session that the page is
  // using.
  const family = await request.post('/test/parent', { data: { phone: app.phone } })
  const { payments } = (await family.json()) as { payments: Payment[] }
  // Moving the payment 40 days back puts its lessons in the past, so that they count as finished
  // and earn a commission.
  const payTime = dayjs().subtract(40, 'day').format('YYYY-MM-DD HH:mm:ss')
  await request.post('/test/parent', { data: { phone: app.phone, payments: payments.map((order) => ({ ...order, payTime })) } })
  const { id, token } = (await partner.json()) as { id: number; token: string }
  const commissions = await request.post('/oku-api/parent/scheduleCommissionRecord/list', {
    headers: { authorization: `Bearer ${token}` },
    data: { parentId: id, beginTime: '2000-01-01 00:00:00', endTime: '2999-01-01 00:00:00', pageNum: 1, pageSize: 10 },
  })
  // The four lessons earn 51.2 together, which is 12.8 per lesson on average.
  expect(await commissions.json()).toMatchObject({ data: { total: 4, commissionTotal: 51.2 } })
})

test('a required form shows a tip instead of closing on a swipe, and a failed upload can be repeated', async ({ app, page }) => {
  await app.signIn({ payments: [paidTrial(31)] })
  const form = await app.open('pkg-extra/course-goods/order-submit?orderId=31&required=1')
  const notice = form.getByText('为了快速匹配')
  await notice.dispatchEvent('touchstart', { touches: [{ identifier: 0, clientX: 40, clientY: 150 }] })
  // The finger moves 200 pixels to the right and only 10 down, which makes a horizontal swipe. A
  // lifted finger is no longer listed in `touches`, so the end of the swipe is given in
  // `changedTouches`.
  await notice.dispatchEvent('touchend', { changedTouches: [{ identifier: 0, clientX: 240, clientY: 160 }] })
  await button(page, '我知道了').click()

  async function upload() {
    await button(page, '上传图片').click()
    await pickPhoto(app, () => page.getByRole('menuitem', { name: '从相册选择' }).click())
  }
  // Only the first upload fails. The second call of `upload` goes through the same menu again, so
  // the button must still work after the failure.
  await page.route('**/uploadImage', (route) => route.abort(), { times: 1 })
  await upload()
  await expect(app.toast('图片上传失败')).toBeVisible()
  await upload()
  await expect(button(page, '查看书本图片')).toBeVisible()
})

test('a payment from the wallet is made once, after a wrong password and a lost reply', async ({ app, page }) => {
  const balance = await openPayPanel(app)
  await button(page, '立即支付 ￥432.00').click()
  await confirmWith(page, '654321')
  await expect(app.toast('支付密码错误')).toBeVisible()

  // The result page must not wait for the profile, which never loads here.
  await page.route('**/getUserInfo*', () => {})
  await loseNextReply(page, 'createYeePayOrder')
  await confirmWith(page, '123456')
  await expect(app.page(PAID)).toContainText('支付成功购买课时4科目小学英语上课学生林小满')
  // 500 − 432 = 68. Together with the single order below, this shows that the lost reply didn't
  // lead to a second payment.
  expect(await balance()).toBe(68)
  await button(page, '查看订单').click()
  await expect(app.page(ORDERS).getByRole('article')).toHaveCount(1)
})

test('the outcome of a payment without a reply is looked up before the next payment, or when the app restarts', async ({ app, page }) => {
  const balance = await openPayPanel(app, { yuan: 1000 })
  async function payWithoutReply() {
    // The requests reach the server and only the replies are lost, so the payment is made although
    // the app can't know it.
    const restoreReplies = await loseReplies(page, 'createYeePayOrder')
    await button(page, /^立即支付/).click()
    await confirmWith(page, '123456')
    await expect(app.toast('支付还没有结果')).toBeVisible()
    restoreReplies()
  }
  await payWithoutReply()
  await button(page, '取消').click()
  // The parent now asks for five hours, but the earlier payment for four is settled first and no
  // new one is made. The order list must show one article, with ×4.
  await button(page, '增加课时').click()
  await button(page, /^立即支付/).click()
  await expect(app.toast('上一笔支付已成功')).toBeVisible()
  await expect(app.page(ORDERS).getByRole('article')).toHaveText([/×4/])
  expect(await balance()).toBe(568)

  await app.open(`${PRODUCT}?id=2`)
  await button(page, '立即购买').click()
  await payWithoutReply()
  // The reload clears the app's memory, so the open payment must have been stored to be looked up
  // at the start. Two payments of 432 leave 1000 − 864 = 136.
  await page.reload()
  await expect(app.toast('上一笔支付已成功')).toBeVisible()
  expect(await balance()).toBe(136)
})

test('if the balance has fallen, the payment stops, and is not made in another way without a new tap', async ({ app, page }) => {
  await openPayPanel(app)
  // The handler reads this variable at every request, so a new value takes effect with the next
  // tap.
  let points = 100
  await page.route('**/getUserInfo*', async (route) => {
    const { data } = (await (await route.fetch()).json()) as { data: object }
    await route.fulfill({ json: { code: 0, data: { ...data, points } } })
  })
  await button(page, '立即支付 ￥432.00').click()
  await expect(app.toast('余额不足，请使用微信支付或组合支付')).toBeVisible()
  // The stopped payment selects the combined method, but the parent has to tap again to use it.
  // The split is now 100 from the balance and 332 by WeChat.
  await expect(page.getByRole('radio', { name: /^组合支付（钱包余额扣100/ })).toBeChecked()

  // With 50 left, WeChat would have to take 382 instead of the 332 implied before, so this tap
  // must stop too and not ask for the password.
  points = 50
  await button(page, '立即支付 ￥432.00').click()
  await expect(app.toast('组合支付金额异常，请重新选择支付方式')).toBeVisible()
  await expect(page.getByRole('radio', { name: /^组合支付（钱包余额扣50/ })).toBeChecked()
  await expect(page.getByPlaceholder('请输入支付密码')).toBeHidden()
})

test('a price above the balance is paid from balance and WeChat, and if WeChat fails, nothing is charged', async ({ app, page }) => {
  const balance = await openPayPanel(app)
  const chosen = page.getByRole('radiogroup', { name: '支付方式' }).getByRole('radio', { checked: true })
  await button(page, '增加课时').click()
  // Five hours cost 540, which is 40 more than the balance. Back at four, 432 fits into 500 and
  // the wallet alone is chosen again.
  await expect(chosen).toHaveText('组合支付（钱包余额扣500，微信扣40）')
  await button(page, '减少课时').click()
  await expect(chosen).toHaveText('钱包余额支付（余额：500）')

  // For the variant "一对多", at least eight hours must be bought. After switching back to "一对一", there are still eight.
  await page.getByRole('radio', { name: /一对多/ }).click()
  await page.getByRole('radio', { name: /一对一/ }).click()
  // Eight hours cost 8 × 108 = 864: 500 come from the balance and the remaining 364 from WeChat.
  await button(page, '立即支付 ￥864.00').click()
  await confirmWith(page, '123456')
  await button(page, '支付失败').click()
  await expect(app.toast('微信支付未完成')).toBeVisible()
  // The share from the balance must not be kept if the WeChat share fails.
  expect(await balance()).toBe(500)

  // The password field is still open and filled in, so the payment can be repeated from here, for
  // the same 364.
  await button(page, '确认').click()
  await expect(page.getByRole('dialog', { name: '微信支付' })).toContainText('¥364.00')
  await button(page, '取消支付').click()

  // If the parent pays by WeChat alone, the balance is not used.
  await button(page, '取消').click()
  await page.getByRole('radio', { name: '微信支付', exact: true }).click()
  await button(page, /^立即支付/).click()
  await expect(page.getByRole('dialog', { name: '微信支付' })).toContainText('¥864.00')
  await button(page, '取消支付').click()

  await page.getByRole('radio', { name: /^组合支付/ }).click()
  await button(page, /^立即支付/).click()
  await confirmWith(page, '123456')
  await button(page, '支付').click()
  await expect(app.page(PAID)).toContainText('购买课时8')
  expect(await balance()).toBe(0)
})

test('the panel does not preselect payment from the balance if it has become too small', async ({ app, page }) => {
  await openPayPanel(app)
  await page.goBack()
  // The panel must have closed before the balance changes, so that opening it again makes a new
  // choice of the payment method.
  await expect(panelOf(app)).toBeHidden()
  await page.route('**/getUserInfo*', async (route) => {
    const { data } = (await (await route.fetch()).json()) as { data: object }
    await route.fulfill({ json: { code: 0, data: { ...data, points: 100 } } })
  })
  await button(page, '立即购买').click()
  await expect(page.getByRole('radiogroup', { name: '支付方式' }).getByRole('radio', { checked: true })).toHaveText(/^组合支付/)
})

test('after the tap on the pay button, nothing in the panel can be changed, and closing it stops the payment', async ({ app, page }) => {
  await openPayPanel(app)
  // The promise delivers the intercepted request itself and leaves it unanswered. This holds the
  // payment between the tap and the price check for as long as the test needs.
  const prices = new Promise<Route>((hold) => void page.route('**/getCourseGoods', hold, { times: 1 }))
  await button(page, '立即支付 ￥432.00').click()
  const held = await prices
  for (const choice of [/林小满/, '增加课时']) await expect(button(page, choice)).toBeDisabled()
  await page.goBack()
  // Releases the price check after the panel was closed. The old payment must not continue and
  // open its password field in the panel that is opened next.
  await held.fallback()
  await button(page, '立即购买').click()
  await expect(panelOf(app)).toBeVisible()
  await expect(page.getByPlaceholder('请输入支付密码')).toBeHidden()
})

test('if the parent has signed in on another device, a tap on the pay button says so, and the next tap asks them to sign in', async ({
  app,
  page,
}) => {
  await openPayPanel(app)
  // Signing in again with the same phone invalidates the session in the page, which the app learns
  // only from its next request.
  await page.request.post('/test/parent', { data: { phone: app.phone } })
  await button(page, '立即支付 ￥432.00').click()
  await expect(app.toast('您的账号已被其他设备登录，请重新登录')).toBeVisible()
  await expect(app.page('pages/login/index')).toBeVisible()
  // Returns to the course without signing in. The app now knows that the parent is a guest, so the
  // tap asks for the login and doesn't repeat the message.
  await page.goBack()
  await button(page, /^立即支付/).click()
  await button(page, '登录').click()
  await signUp(app)
  await button(page, '立即支付 ￥432.00').click()
  await expect(page.getByPlaceholder('请输入支付密码')).toBeVisible()
})

test('a payment is for the child shown at the tap, even if another window then chooses another one', async ({ app, page }) => {
  await openPayPanel(app)
  await button(page, '立即支付 ￥432.00').click()
  await page.getByPlaceholder('请输入支付密码').waitFor()
  const other = { id: 2, sourceType: 'temporary', nickname: '王小米', phone: '13800000071' }
  // Writes what another window would store. The page is then hidden and shown again, because the
  // app picks up the change when it becomes visible.
  await page.evaluate((child) => localStorage.setItem('COURSE_SELECTED_STUDENT', JSON.stringify(child)), other)
  for (const hidden of [true, false]) await app.setHidden(hidden)
  await expect(panelOf(app)).toContainText('王小米')
  await confirmWith(page, '123456')
  // The panel already shows 王小米, but the payment began with 林小满 and must keep that child.
  await expect(app.page(PAID)).toContainText('上课学生林小满')
})

test('a double tap opens the WeChat authorisation once', async ({ app, page }) => {
  await openPayPanel(app, { isWechatBound: false })
  await tapTwice(button(page, '立即支付 ￥432.00'))
  await button(page, '同意').click()
  await expect(page.getByPlaceholder('请输入支付密码')).toBeVisible()
  // A second authorisation from the other tap would leave another button here. The check follows
  // the password field, when the first one is complete.
  await expect(button(page, '同意')).toHaveCount(0)
})

test('a student is added once, despite a double tap or a lost reply', async ({ app, page }) => {
  await app.signIn()
  const list = await app.open('pkg-extra/course-goods/student-list')
  let sent = 0
  // Counts the requests sent, since a duplicate that the server merges would not show in the list.
  page.on('request', (request) => request.url().includes('addTemporaryStudent') && sent++)
  async function add(name: string) {
    await button(page, '添加上课学生').click()
    await page.getByLabel('姓名').fill(name)
    await page.getByLabel('联系方式').fill('13800000071')
    await tapTwice(button(page, '保存'))
  }
  await add('王小米')
  await expect(list.getByRole('article')).toHaveText([/王小米/])
  await loseNextReply(page, 'addTemporaryStudent')
  await add('王小麦')
  await expect(list.getByRole('article')).toHaveText([/王小米/, /王小麦/])
  // Two students in two requests: neither the double taps nor the lost reply caused another, so
  // the second student must have been found by loading the list.
  expect(sent).toBe(2)
})

test('an order that was not paid at the cashier opens the order list, not the success page', async ({ app, page }) => {
  await openPayPanel(app)
  await page.getByRole('radio', { name: '微信支付' }).click()
  // Adds 24 hours to the initial four: 28 × 108 = 3024. At this amount the payment goes through
  // the cashier.
  for (let hours = 4; hours < 28; hours++) await button(page, '增加课时').click()
  await button(page, '立即支付 ￥3024.00').click()
  await button(page, '确定').click()
  await expect(app.toast('正在确认支付结果')).toBeVisible()
  await expect(app.page(ORDERS).getByRole('article')).toContainText('未支付 ￥3024')
  // Once the order list is open, no pending order may remain stored, or it would be looked up
  // again later.
  expect(await page.evaluate(() => localStorage.getItem('COURSE_PAY_ORDER_ID'))).toBeNull()
})

test('a guest sees the course that the list has passed on, and must sign in to buy it', async ({ app, page }) => {
  // Plays the part of the list by storing the course before the page opens.
  await app.store({ COURSE_GOODS_DETAIL: JSON.stringify({ id: 9, title: '试听课', type: 0 }) })
  await expect(await app.open(`${PRODUCT}?id=9`)).toContainText('试听课')
  await button(page, '立即购买').click()
  await button(page, '登录').click()
  // The encoded path contains the course's id, so that the parent returns to this course after
  // signing in.
  await expect(page).toHaveURL(/login\/index\?redirect=%2Fpkg-extra%2Fcourse-goods%2Fdetail%3Fid%3D9$/)
})

test("a guest who shares a course's poster signs in first and returns to the course", async ({ app, page }) => {
  await app.store({ COURSE_GOODS_DETAIL: JSON.stringify({ id: 5, title: '试听课', type: 0 }) })
  const product = await app.open(`${PRODUCT}?id=5`)
  async function sharePoster() {
    await product.getByText('分享', { exact: true }).click()
    await page.getByRole('menuitem', { name: '分享海报' }).click()
  }
  await sharePoster()
  await button(page, '登录').click()
  await signUp(app)
  // Signing in leads back to the course but doesn't continue the sharing, so the menu has to be
  // opened again.
  await sharePoster()
  await expect(app.layer.getByRole('dialog', { name: '邀请海报' })).toBeVisible()
})

test('a guest who invites friends must sign in, even if the records failed to load', async ({ app, page }) => {
  // Fails every request for the records, not just the first, so the button must work without them.
  await page.route('**/getInvitationRecord*', (route) => route.abort())
  const invite = await app.open('pkg-extra/course-goods/invite')
  await expect(invite).toContainText('加载失败')
  await button(page, '面对面扫码').click()
  await expect(app.page('pages/login/index')).toBeVisible()
})

test('a course that failed to load can be reloaded, and may be off sale', async ({ app, page }) => {
  await app.signIn()
  await page.route('**/getCourseGoods', (route) => route.abort(), { times: 1 })
  const product = await app.open(`${PRODUCT}?id=6`)
  await button(page, '重新加载').click()
  // Reloading gets a real answer this time, which is that course 6 is not on sale. The page was
  // opened directly, so the way back must lead to the list of courses.
  await expect(product).toContainText('该课程已下架')
  await button(page, '返回').click()
  await expectCourses(app)
})

test("the QR code of the saved poster contains the parent's id, also after drawing has failed once", async ({ app, page }) => {
  const { id } = await app.signIn()
  await app.open('pkg-extra/course-goods/invite')
  await page.route('**/courseGoods/poster.png', (route) => route.abort(), { times: 2 })
  await button(page, '面对面扫码').click()
  await expect(app.toast('生成海报失败，请重试')).toBeVisible()
  await button(page, '点击保存海报').click()
  // The wait starts before the tap, because the download may begin at once.
  const download = page.waitForEvent('download')
  await button(page, '保存').click()
  await expect(app.toast('已保存到手机')).toBeVisible()

  // The picture is read as base64 text, because it has to be passed into the page as part of a
  // data URL.
  const png = await readFile(await (await download).path(), 'base64')
  // Enlarges the corner with the QR code, so that it can be decoded.
  const dots = await page.evaluate(async (picture) => {
    const poster = Object.assign(new Image(), { src: `data:image/png;base64,${picture}` })
    await poster.decode()
    const context = new OffscreenCanvas(400, 400).getContext('2d')!
    context.drawImage(poster, poster.width - 130, poster.height - 130, 130, 130, 0, 0, 400, 400)
    // The pixels leave the page as one string of numbers and are turned back into bytes below: 400
    // × 400 pixels with four channels make 640,000 values.
    return context.getImageData(0, 0, 400, 400).data.join()
  }, png)
  // The end of the pattern is anchored, so an id that merely begins with the right digits fails.
  // If no code is found, the value is undefined and the check fails as well.
  expect(jsQR(Uint8ClampedArray.from(dots.split(','), Number), 400, 400)?.data).toMatch(new RegExp(`elegance\\?inviterId=${id}$`))
})
