/*
 * Browser tests of the way from a purchase to its order: the form that follows a trial lesson, the
 * list of orders, and the choice of the student to buy for. A test gets its order either by a real
 * purchase through `buyTrial` or by signing in with ready-made payments. It then stages failed,
 * lost or fixed answers by routes and checks pages, toasts and what is left in `localStorage`.
 * Drafts are stored under a key with the order's number, so the order comes first, then the draft,
 * and the form is opened last.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import type { YeePayOrderResult } from '../src/api/payments'
import { digestOf } from '../backend/rules/passwords'
import { orderNumberOf } from '../backend/rules/wallet/payments'
import { expect, test, type App } from './app'
import { paidTrial } from './courses'
import { loseNextReply } from './network'

const FORM = 'pkg-extra/course-goods/order-submit'
const ORDERS = 'pkg-extra/order/index'
const STUDENTS = 'pkg-extra/course-goods/student-list'
const PIXEL = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==', 'base64')

/**
 * `exact` only matters for a string, which would otherwise also match a part of a longer name. A
 * RegExp needs its own anchors.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
/**
 * The function runs in the browser and can't see `key`, so it receives it as an argument. A
 * missing item gives null.
 */
const stored = (page: Page, key: string) => page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null') as unknown, key)

/** Signs in the demo parent and buys a trial lesson from the balance. Returns the order's number. */
async function buyTrial(app: App) {
  const { token } = await app.signIn({ demo: true })
  const reply = await app.browser.request.post('/oku-api/parent/yeePay/createYeePayOrder', {
    headers: { authorization: `Bearer ${token}` },
    data: {
      type: 1,
      payment: 1,
      num: 1,
      courseGoodsItemId: 11,
      studentName: '陈朵朵',
      phone: '13800000002',
      payPassword: digestOf('123456'),
    },
  })
  return ((await reply.json()) as { data: YeePayOrderResult }).data.orderId
}

test('the form of a trial lesson opens from the order list, and its data is shown in the order', async ({ app, page }) => {
  await buyTrial(app)
  await app.open(ORDERS)
  await button(page, '填写信息').click()
  const form = app.page(FORM)
  await button(page, '提交').click()
  await expect(app.toast('请选择学生年级')).toBeVisible()

  await button(page, /^学生年级/).click()
  await button(page, '三年级').click()
  await button(page, '确定').click()
  await form.getByRole('textbox', { name: '书本版本' }).fill('英语人教')
  await button(page, '小学英语人教版三年级下').click()

  await button(page, '上传图片').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '从相册选择' }).click()
  await (await chooser).setFiles({ name: 'book.png', mimeType: 'image/png', buffer: PIXEL })
  // `naturalWidth` is 0 as long as no picture is decoded, so 1 shows that the browser can display
  // the uploaded file.
  await expect(button(page, '查看书本图片').locator('img')).toHaveJSProperty('naturalWidth', 1)

  const exam = form.getByRole('group', { name: '第1次考试' })
  await exam.getByRole('button').click()
  await page.getByRole('menuitem', { name: '月考' }).click()
  await exam.getByLabel('孩子分数').fill('95')
  // The total is typed key by key, so it is 8 for a moment. If the score of 95 were capped right
  // then, it would drop to 8 and stay there. The expected 80 requires that it is compared with the
  // complete total.
  await exam.getByLabel('试卷总分').pressSequentially('80')
  await exam.getByLabel('试卷总分').blur()
  await expect(exam.getByLabel('孩子分数')).toHaveValue('80')

  await button(page, /^期望上课时间/).click()
  await button(page, /^\d\d-\d\d \(周.\)$/)
    .nth(2)
    .click()
  await button(page, '10:00-11:00').click()
  await button(page, '确定').click()
  // The second tap on 幽默风趣 takes it back. So the order shows 温柔 and 亲和力, followed by the free text
  // 多鼓励.
  for (const tag of ['温柔', '幽默风趣', '亲和力', '幽默风趣']) await button(page, tag).click()
  await form.getByLabel('对老师要求').fill('多鼓励')

  // Only the first attempt fails. The second tap enters nothing anew, so the form must have kept
  // its data.
  await page.route('**/addExperienceOrderRemark', (route) => route.abort(), { times: 1 })
  await button(page, '提交').click()
  await expect(app.toast('提交失败，请稍后重试')).toBeVisible()
  await button(page, '提交').click()
  await expect(app.toast('提交成功')).toBeVisible()
  await expect(form).toBeHidden()

  const card = app.page(ORDERS).getByRole('article').filter({ hasText: '学段科目：小学英语' }).filter({ hasText: '×1' }).first()
  await expect(card).toBeVisible()
  await expect(button(page, '填写信息')).toHaveCount(0)
  await card.getByRole('heading').click()
  const detail = app.page('pkg-extra/order/course-detail')
  for (const text of ['余额支付', '陈朵朵', '小学英语人教版', '月考80分80', '10:00-11:00', '温柔，亲和力，多鼓励'])
    await expect(detail).toContainText(text)
})

test('a required form can’t be left before it is sent, and keeps its draft despite failed requests', async ({ app, page }) => {
  const orderId = await buyTrial(app)
  const draftKey = `EXPERIENCE_ORDER_FORM_DRAFT_${orderId}`
  const day = dayjs().add(5, 'day')
  const classDate = day.format('YYYY-MM-DD')
  await app.store({ [draftKey]: { gradeId: 170, edition: '初中数学火星版', remark: '周末上课', classDate, timeSlotId: 5 } })
  let failSlots = () => {}
  const slots = new Promise<void>((resolve) => (failSlots = resolve))
  // This request stays open until `failSlots` is called. The remark is edited in the meantime, so
  // the failure arrives after the change and must not bring back 周末上课 from the draft.
  await page.route('**/getExperienceTimeSetList', (route) => slots.then(() => route.abort()), { times: 1 })
  const form = await app.open(`${FORM}?orderId=${orderId}&required=1`)

  await button(page, '返回').click()
  await button(page, '我知道了').click()
  await expect(form.getByLabel('对老师要求')).toHaveValue('周末上课')
  await form.getByLabel('对老师要求').fill('晚上上课')
  await button(page, '上传图片').click()
  // The file picker hides the page. Then the draft is saved.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '拍照' }).click()
  await (await chooser).setFiles([])

  failSlots()
  await expect(app.toast('网络错误')).toBeVisible()
  await expect(form.getByLabel('对老师要求')).toHaveValue('晚上上课')
  await button(page, '选择书本版本').click()
  const books = page.getByRole('dialog', { name: '选择书本版本' })
  await expect(books).toContainText('暂无匹配版本')
  await books.getByRole('button', { name: '关闭' }).click()
  // `toMatch` accepts only a string: the draft saved by the page is still text after the
  // `JSON.parse` in `stored`. The pattern also needs the remark to stand before the date.
  expect(await stored(page, draftKey)).toMatch(RegExp(`晚上上课.*${classDate}`))
  await button(page, /^期望上课时间/).click()
  await expect(app.toast('暂无可选上课时间')).toBeVisible()
  await expect(button(page, RegExp(`^期望上课时间 ${day.format('MM-DD')} .* 18:00-19:00$`))).toBeVisible()

  // The server stores the form, but the page sees a failed request. A single tap must nevertheless
  // lead to the list of orders.
  await loseNextReply(page, 'addExperienceOrderRemark')
  await button(page, '提交').click()
  await expect(app.page(ORDERS)).toBeVisible()
  // Neither the draft nor the entry about a pending submission may outlive a form that the server
  // already has.
  expect([await stored(page, draftKey), await stored(page, 'PENDING_EXPERIENCE_ORDER_SUBMIT')]).toEqual([null, null])
})

test('if the chosen lesson time has passed, the form asks for another one', async ({ app, page }) => {
  const orderId = await buyTrial(app)
  const day = dayjs().add(2, 'day')
  const draft = { gradeId: 170, edition: '初中数学火星版', classDate: day.format('YYYY-MM-DD'), timeSlotId: 5 }
  await app.store({ [`EXPERIENCE_ORDER_FORM_DRAFT_${orderId}`]: draft })
  const form = await app.open(`${FORM}?orderId=${orderId}`)
  await expect(form).toContainText(RegExp(`${day.format('MM-DD')} .* 18:00-19:00`))

  // Moves the page's clock to the chosen day, at the time of day at which the test runs; timers go
  // on as usual. This has to happen after the draft was shown, since the test is about a time that
  // becomes invalid while the form is open. Afterwards the date is gone, and the second tap sends
  // the form without one.
  await page.clock.setFixedTime(day.toDate())
  await button(page, '提交').click()
  await expect(app.toast('原来的上课时间已不可选，请重新选择')).toBeVisible()
  await expect(form).not.toContainText(day.format('MM-DD'))
  await button(page, '提交').click()
  await expect(app.page(ORDERS)).toBeVisible()
})

test('the form is required even if the server has not registered the payment yet', async ({ app, page }) => {
  const order = { ...paidTrial(31), status: 0 }
  await app.signIn({ payments: [order] })
  const checked = page.waitForResponse('**/getCourseGoodsOrder')
  await app.open(`${FORM}?orderId=${orderNumberOf(order)}&required=1`)
  // Going back earlier would prove little: the form might be required only because no answer had
  // arrived. After this wait, the page has seen the order with status 0 and must still insist.
  await checked
  await button(page, '返回').click()
  await button(page, '我知道了').click()
  await expect(app.page(FORM)).toContainText('必填')
})

const SENT_FORM = { experienceOrderId: 31, gradeId: 130, edition: '小学语文人教版', remark: '', classDate: '', startTime: '', endTime: '' }
for (const [order, payment] of [
  ['a refunded order', { ...paidTrial(31), status: 5 }],
  ['an order whose form was sent', { ...paidTrial(31), item: { ...paidTrial(31).item, form: SENT_FORM } }],
] as const)
  test(`the required form of ${order} can be left`, async ({ app, page }) => {
    await app.signIn({ payments: [payment] })
    await app.open(`${FORM}?orderId=31&required=1`)
    // The address says `required=1`, but the order needs no form. The page has to find that out
    // itself, or the parent couldn't leave it.
    await expect(app.toast('该订单无需填写信息')).toBeVisible()
    await button(page, '返回').click()
    await expect(app.page('pages/index/index')).toBeVisible()
  })

test('a required form that can’t be sent, as there are no lesson times, can be left after a warning', async ({ app, page }) => {
  await app.signIn({ payments: [paidTrial(31)] })
  // An answer without any times, unlike a failed request, lifts the duty: the first attempt to go
  // back brings the warning, the second one leaves the page.
  await page.route('**/getExperienceTimeSetList', (route) => route.fulfill({ json: { code: 0, data: [] } }))
  await app.open(`${FORM}?orderId=31&required=1`)
  await button(page, '返回').click()
  await button(page, '我知道了').click()
  await expect(app.page(FORM)).not.toContainText('必填')
  await button(page, '返回').click()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('the required form of a refunded order can be left, even if the first request about the order failed', async ({ app, page }) => {
  await app.signIn({ payments: [{ ...paidTrial(31), status: 5 }] })
  await page.route('**/getUnfilledExperienceCourseOrders', (route) => route.abort(), { times: 1 })
  await app.open(`${FORM}?orderId=31&required=1`)
  await expect(app.toast('网络错误')).toBeVisible()
  // As the first request failed, the page knows nothing about the order yet. This tap makes it ask
  // again; the dialog still appears, and only the next tap on 返回 leaves.
  await button(page, '返回').click()
  await expect(app.toast('该订单无需填写信息')).toBeVisible()
  await button(page, '我知道了').click()
  await button(page, '返回').click()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('an order on the second page is found if the tab hides all orders of the first page', async ({ app, page }) => {
  await app.signIn()
  await page.route('**/getCourseGoodsOrder', (route) => {
    const { pageNum } = route.request().postDataJSON() as { pageNum: number }
    // Orders 0 to 9 have used 2 of 2 lessons, order 10 none. Page 1 is `slice(0, 10)`, which the
    // tab hides completely, and page 2 is `slice(10, 20)` with order 10 alone. The list must
    // therefore load page 2 although nobody can scroll.
    const orders = Array.from({ length: 11 }, (_, id) => ({ id, title: `课程${id}`, status: 1, num: 2, useNum: id < 10 ? 2 : 0 }))
    return route.fulfill({ json: { code: 0, data: { list: orders.slice(pageNum * 10 - 10, pageNum * 10), total: 11, pageNum } } })
  })
  const list = await app.open(ORDERS)
  await expect(list.getByRole('article')).toHaveCount(10)
  await list.getByRole('tab', { name: '待收货' }).click()
  await expect(list.getByRole('article')).toHaveText([/课程10/])
})

test('an exchange shows its tracking number, and each category remembers its tab', async ({ app, page }) => {
  await app.signIn({ demo: true })
  const list = await app.open(ORDERS)
  await list.getByRole('tab', { name: '待审核' }).click()
  // Leaves the goods orders with 待审核 selected. On return, both the selected tab and the single
  // article are checked, so the filter has to be applied too, not only the highlight.
  await list.getByRole('tab', { name: '学币订单' }).click()
  const shipped = list.getByRole('article').filter({ hasText: '查看物流' }).first()
  await shipped.getByRole('button', { name: '查看物流' }).click()
  const parcel = page.getByRole('dialog', { name: '快递单号' })
  const trackingNumber = await parcel.locator('p').innerText()
  await parcel.click()
  await expect(parcel).toBeHidden()

  await shipped.getByRole('heading').click()
  await expect(app.page('pkg-extra/order/detail')).toContainText(`物流信息${trackingNumber}`)
  await button(page, '返回').click()
  await list.getByRole('tab', { name: '商品订单' }).click()
  await expect(list.getByRole('tab', { name: '待审核' })).toHaveAttribute('aria-selected', 'true')
  await expect(list.getByRole('article')).toHaveCount(1)
})

test('a student is added, made the default, deleted, linked and chosen for a purchase', async ({ app, page }) => {
  await app.signIn({ demo: true })
  await app.open('pkg-extra/course-goods/detail?id=2')
  await button(page, '立即购买').click()
  const panel = page.getByRole('dialog', { name: '订单支付' })
  await panel.getByRole('button', { name: /林小满/ }).click()
  const list = app.page(STUDENTS)
  const card = (name: string) => list.getByRole('article').filter({ hasText: name })
  const chosen = () => stored(page, 'COURSE_SELECTED_STUDENT')
  async function enter(name: string, phone: string, action: string) {
    await page.getByLabel('姓名').fill(name)
    await page.getByLabel('联系方式').fill(phone)
    await button(page, action).click()
  }

  // The checkbox only changes the default. A tap on the card's heading, as at the end of this
  // test, chooses the student and returns to the payment.
  await card('林小川').getByRole('checkbox').click()
  await expect(card('林小川')).toContainText('已默认')
  await expect(list).toBeVisible()

  await button(page, '添加上课学生').click()
  await enter('周舟', '139-0000', '保存')
  await expect(app.toast('请输入正确的手机号')).toBeVisible()
  // Everything but digits is dropped and the rest is cut to 11: 139-0000-00019 has 12 digits and
  // becomes 13900000001. The 7 digits of the attempt before were too few. The blanks around the
  // name vanish as well.
  await enter(' 周舟 ', '139-0000-00019', '保存')
  await expect(card('周舟')).toContainText('13900000001')
  expect(await chosen()).toMatchObject({ nickname: '周舟', sourceType: 'temporary' })
  await card('周舟').getByRole('button', { name: '删除' }).click()
  await button(page, '确定').click()
  await expect(card('周舟')).toHaveCount(0)

  await button(page, '关联已有学生').click()
  await enter('无名', app.phone, '确认')
  await expect(app.toast('未找到匹配学生')).toBeVisible()
  const twins = [1, 2].map((id) => ({ id, username: `twin${id}` }))
  // Registered only after the search for 无名, which needs the real answer. Two matches make the
  // page ask which student is meant.
  await page.route('**/queryStudentList*', (route) => route.fulfill({ json: { code: 0, data: twins } }))
  await enter('林小满', app.phone, '确认')
  await button(page, /twin2/).click()
  await expect(panel).toContainText('林小满 (学生账号twin2)')
  // The answer held just ids and user names, so the name and phone stored here are those that were
  // typed.
  expect(await chosen()).toEqual({ id: 2, sourceType: 'formal', nickname: '林小满', phone: app.phone, username: 'twin2', isDefault: 0 })

  await panel.getByRole('button', { name: /twin2/ }).click()
  await card('陈朵朵').getByRole('heading').click()
  await expect(panel).toContainText('陈朵朵 13800000002')
})
