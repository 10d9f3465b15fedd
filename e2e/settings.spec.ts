/*
 * Takes a parent through the account settings: passwords, phone number, profile and real-name
 * check. The tests work through the visible pages and then compare the collected request bodies,
 * which shows whether something was sent once, again or not at all. Several of them lose, hold or
 * abort replies to see what the pages do when the outcome is unknown. A collector only sees
 * requests made after it was set up, so it comes before the steps that send.
 */
import type { Route } from '@playwright/test'
import { expect, test, type App } from './app'
import { loseNextReply } from './network'
import { fillCard, fillIdentity, fillRealName, pickPhoto, press, REAL_NAME_PAGE, setPayPassword, waitForReview } from './settings'

const MENU = 'pkg-extra/settings/index'
const PHONE_PAGE = 'pkg-extra/settings/change-phone'

/** Returns a list to which the body of every later request to `endpoint` is added. */
function sentTo(app: App, endpoint: string) {
  const bodies: unknown[] = []
  // Compares only the path, so a query string does not matter. The slash at the start of
  // `endpoint` makes the last path segment match as a whole, not just its ending.
  app.browser.on('request', (request) => new URL(request.url()).pathname.endsWith(endpoint) && bodies.push(request.postDataJSON()))
  return bodies
}

/**
 * The callback runs inside the page and cannot see variables of the test, so the key is passed as
 * an argument. The result is null if nothing is stored.
 */
const stored = (app: App, key: string) => app.browser.evaluate((name) => localStorage.getItem(name), key)

async function signInWithPassword(app: App, password: string) {
  const login = app.page('pages/login/index')
  await login.getByPlaceholder('请输入手机号码').fill(app.phone)
  await login.getByPlaceholder('请输入密码').fill(password)
  await login.getByRole('checkbox').click()
  await login.getByRole('button', { name: '登录', exact: true }).click()
  // The token is stored some time after the tap, so the value is polled. The pattern is not
  // anchored, so the 48 hexadecimal digits may be wrapped in other text.
  await expect.poll(() => stored(app, 'token')).toMatch(/[\da-f]{48}/)
}

test('a parent sets both passwords, deactivates the account and signs in with the login password', async ({ app }) => {
  await app.signIn()
  const codes = sentTo(app, '/getPayPasswordCode')
  const changes = sentTo(app, '/updatePassword')
  const menu = await app.open(MENU)

  await press(menu, '支付密码管理')
  const pay = app.page('pkg-extra/settings/pay-password')
  // The countdown shows that opening the page has already requested a code.
  await expect(pay.getByText(/\d+s后重发/)).toBeVisible()
  // Typed without clicking a field, so the page must have set the focus itself. The letter is
  // dropped and the rest cut to four digits: 12a345 becomes 1234.
  await app.browser.keyboard.type('12a345')
  await expect(pay.getByLabel('请输入短信验证码')).toHaveValue('1234')
  await press(pay, '返回')
  await press(menu, '支付密码管理')
  await setPayPassword(app, '135790')
  // The page was opened twice, but the second visit fell within the countdown and must not request
  // another code.
  expect(codes).toHaveLength(1)

  // The exact name is needed because the entry for the payment password contains the same words.
  await menu.getByRole('button', { name: '密码管理 未设置密码', exact: true }).click()
  const form = app.page('pkg-extra/settings/password')
  await form.getByLabel('请输入短信验证码').fill('1234')
  // The spaces around the password must be removed before it is saved: the sign-in at the end uses
  // it without them.
  await form.getByLabel('请输入新密码').fill(' secret1 ')
  await form.getByLabel('请确认新密码').fill(' secret1 ')
  // Both clicks of the double tap hit the button, but just one change may be sent, as the count
  // below checks.
  await form.getByRole('button', { name: '确认' }).dblclick({ delay: 40 })
  // Both password entries offer a change only once both passwords are set.
  await expect(menu.getByText('修改密码')).toHaveCount(2)
  expect(changes).toHaveLength(1)

  await press(menu, '注销账号')
  const logoff = app.page(PHONE_PAGE)
  await logoff.getByLabel('请输入手机号').fill(app.phone)
  await logoff.getByLabel('请输入验证码').fill('1')
  await press(logoff, '确定')
  await press(app.browser, '确定注销')
  await app.page('pages/login/index').getByRole('button', { name: '密码登录' }).click()
  // The end of the code countdown is kept in storage, and must not outlive the account that
  // requested the code.
  expect(await stored(app, 'PAY_PWD_CODE_COUNTDOWN_END')).toBeNull()
  await signInWithPassword(app, 'secret1')
})

test('a focused field stays visible when the keyboard opens, and when another field is tapped', async ({ app, page }) => {
  await app.signIn()
  const form = await app.open('pkg-extra/settings/password')
  const last = form.getByLabel('请确认新密码')
  // Imitates the keyboard by shrinking the window from 844 to 508 pixels, which takes 336 pixels
  // from the bottom.
  const openKeyboard = (isOpen = true) => page.setViewportSize({ width: 390, height: isOpen ? 508 : 844 })
  const isSeen = (input: Element) => {
    const { left, top, bottom } = input.getBoundingClientRect()
    // Looks up what is drawn one pixel inside the upper and lower edge. A point outside the window
    // gives null, and a covered one gives the covering element, so the field must be in view and
    // uncovered at both.
    return [top + 1, bottom - 1].every((y) => document.elementFromPoint(left + 1, y) === input)
  }
  await last.click()
  await openKeyboard()
  await expect.poll(() => last.evaluate(isSeen)).toBe(true)

  await openKeyboard(false)
  await form.getByLabel('请输入短信验证码').click()
  await openKeyboard()
  // The keyboard is already open, so no resize follows this tap; the field must come into view
  // because of the focus alone.
  await last.click({ position: { x: 20, y: 4 } })
  await expect.poll(() => last.evaluate(isSeen)).toBe(true)
})

test('a forgotten password is reset from the login page', async ({ app }) => {
  // Posts the phone number straight to the server, so the browser stays signed out, as it is for
  // someone who forgot the password.
  await app.browser.request.post('/test/parent', { data: { phone: app.phone } })
  const login = await app.open('pages/login/index')
  await press(login, '密码登录')
  await press(login, '忘记密码')
  const form = app.page('pkg-extra/forget-password/index')
  await form.getByLabel('请输入手机号').fill(app.phone)
  await form.getByLabel('请输入验证码').fill('9999')
  await form.getByLabel('请输入新密码').fill('another1')
  await form.getByLabel('请再次输入新密码').fill('another1')
  await press(form, '确认')
  await expect(app.toast('重置密码失败')).toBeVisible()
  // Only the code is entered again, so the form must have kept the phone number and both passwords
  // after the refusal.
  await form.getByLabel('请输入验证码').fill('1234')
  await press(form, '确认')
  await signInWithPassword(app, 'another1')
})

for (const hasOldPhone of [true, false]) {
  test(`the phone number can be changed ${hasOldPhone ? 'with' : 'without'} access to the old one, but not twice in a row`, async ({
    app,
  }) => {
    const { id } = await app.signIn()
    // The case without the old phone also loses the reply to the change, so the app has to find
    // out by itself that it succeeded.
    if (!hasOldPhone) await loseNextReply(app.browser, 'updateParentInfo')
    // Swaps only the prefix: 13900001234 becomes 15800001234, so the last four digits stay the
    // same. A number with another prefix would remain unchanged, and the test would then change
    // nothing.
    const phone = app.phone.replace(/^139/, '158')
    const changes = sentTo(app, '/updateParentInfo')
    const menu = await app.open(MENU)
    await press(menu, '手机号')
    await press(app.browser, '继续更换')

    const form = app.page(PHONE_PAGE)
    await form.getByLabel('请输入验证码').fill('1234')
    if (!hasOldPhone) await press(form, '原手机号已不可用?')
    // The label differs between the two ways, and the optional character in the pattern matches
    // both.
    await form.getByLabel(/请输入原?手机号/).fill(app.phone)
    await press(form, '确定')
    await expect(form.getByText('新手机号验证')).toBeVisible()
    await form.getByLabel('请输入手机号').fill(phone)
    await form.getByLabel('请输入验证码').fill('1234')
    await press(form, '确定')

    // The entry already shows the new number, masked; pressing it again must only bring up the
    // message about waiting.
    await press(menu, `手机号 158****${phone.slice(-4)}`)
    await expect(app.toast('后再更换')).toBeVisible()
    // Spreading `false` adds no property, so without the old phone the body must have no
    // `smsCode`, although a code was typed before switching. A single entry also shows that the
    // lost reply led to no second change.
    expect(changes).toEqual([{ id, phone, newSmsCode: '1234', ...(hasOldPhone && { smsCode: '1234' }) }])
  })
}

test('a guest can read the agreements, and must sign in for the other settings', async ({ app }) => {
  const menu = await app.open(MENU)
  await press(menu, '隐私协议')
  const policy = app.page('pkg-extra/privacy-policy/index')
  // The text is inside an iframe, which ordinary locators of the page do not search.
  await expect(policy.frameLocator('iframe').getByText('我们收集的信息')).toBeVisible()
  await press(policy, '返回')
  await press(menu, '实名认证')
  // After signing in, the guest is to return to the settings menu, not to the entry that was
  // pressed.
  await expect(app.browser).toHaveURL(/login\/index\?redirect=%2Fpkg-extra%2Fsettings%2Findex$/)
})

test('name and avatar are saved together; a forbidden name or a failed reload shows a message', async ({ app }) => {
  const { id } = await app.signIn()
  const changes = sentTo(app, '/updateParentInfo')
  const profile = await app.open('pkg-extra/info/index')
  await press(profile, '确定修改')
  await expect(app.toast('未修改任何内容')).toBeVisible()

  await press(profile, '更换头像')
  await pickPhoto(app, () => app.browser.getByRole('menuitem', { name: '从相册选择' }).click())
  // Waits until the uploaded picture is shown, so that the following steps do not overlap with the
  // upload.
  await expect(profile.locator('.face')).toHaveAttribute('src', /uploads/)
  await press(profile, '用户名')
  await profile.getByLabel('用户名').fill('我是客服呀')
  await press(profile, '确定修改')
  await expect(app.toast('该名称不可用')).toBeVisible()
  await profile.getByLabel('用户名').fill(' 明明妈妈 ')
  // Fails only the first reload of the profile. The change itself has been sent by then, so the
  // next press sends it a second time.
  await app.browser.route('**/getUserInfo', (route) => route.abort(), { times: 1 })
  await press(profile, '确定修改')
  await expect(app.toast('网络错误')).toBeVisible()
  await press(profile, '确定修改')
  await expect(app.toast('保存成功')).toBeVisible()
  const change: unknown = { id, name: '明明妈妈', imagePath: expect.stringMatching(/^uploads/) }
  // Two equal bodies: one from the save whose reload failed and one from the repeat. The press
  // without changes and the forbidden name must not have sent anything, and the spaces around the
  // name are gone.
  expect(changes).toEqual([change, change])
})

test('saving waits for the upload of the avatar, and saves nothing if it fails', async ({ app }) => {
  const { id } = await app.signIn()
  const changes = sentTo(app, '/updateParentInfo')
  const profile = await app.open('pkg-extra/info/index')
  await press(profile, '用户名')
  const name = profile.getByLabel('用户名')
  await name.fill('明明妈妈')

  async function saveDuringUpload() {
    // The promise resolves with the held request, so the caller decides whether the upload fails
    // or goes on. It is set up before the photo is picked, as the upload may start right away.
    const upload = new Promise<Route>((resolve) => void app.browser.route('**/uploadImage', resolve, { times: 1 }))
    await press(profile, '更换头像')
    await pickPhoto(app, () => app.browser.getByRole('menuitem', { name: '从相册选择' }).click())
    await press(profile, '确定修改')
    await expect(app.browser.getByText('上传中...')).toBeVisible()
    return upload
  }
  await (await saveDuringUpload()).abort()
  // The first attempt must be over before the next begins, or its progress message could be taken
  // for the new one.
  await expect(app.browser.getByText('上传中...')).toBeHidden()
  await expect(name).toHaveValue('明明妈妈')
  await (await saveDuringUpload()).continue()
  await expect(app.toast('保存成功')).toBeVisible()
  // One entry in total: the aborted upload must not have led to a save, not even of the name
  // alone.
  expect(changes).toEqual([{ id, name: '明明妈妈', imagePath: expect.stringMatching(/^uploads/) }])
})

test('the real-name form is kept as a draft, sent once with photos and bank, and approved', async ({ app }) => {
  const { token } = await app.signIn()
  const applications = sentTo(app, '/applyRealName')
  const menu = await app.open(MENU)
  const form = app.page(REAL_NAME_PAGE)
  // The menu entry opens a dialog first, and the form follows only after its button is pressed.
  const openForm = () => press(menu, '实名认证').then(() => press(app.browser.getByRole('dialog'), '立即认证'))
  await openForm()
  await fillIdentity(app)
  await press(form, '返回')

  await openForm()
  // Goes on without filling in anything, which works only if the details were restored from the
  // draft.
  await press(form, '下一步')
  await fillCard(app)
  await loseNextReply(app.browser, 'applyRealName')
  await press(form, '提交认证')
  await expect(app.toast('实名认证已提交（待审核）')).toBeVisible()
  await expect(form.getByLabel('姓名')).toBeDisabled()
  // Matching a list also compares its length, so losing the reply must not lead to a second
  // application. Within the entry, only the fields named here are compared.
  expect(applications).toMatchObject([
    { idCard: '11010119880808001X', district: '330106', bankCode: 'CCB', ybBackImage: expect.stringMatching(/^provider/) },
  ])

  await waitForReview(app, token)
  await press(form, '返回')
  await expect(menu.getByText('已认证')).toBeVisible()
  // The draft holds personal details, and must be gone from storage once the application is
  // through.
  expect(await stored(app, 'realname_auth_form_draft_v2')).toBeNull()
})

test('a lost real-name form can be sent again, even if the server refuses to look up an application that does not exist', async ({
  app,
}) => {
  await app.signIn()
  await app.browser.route('**/getApplyRealName', async (route) => {
    const response = await route.fetch()
    const { data } = (await response.json()) as { data: unknown }
    // Replaces only an empty result by an error. The HTTP status stays 200 and the refusal is in
    // the body, so the page must look at `code` to notice it.
    return data ? route.fulfill({ response }) : route.fulfill({ json: { code: 500, msg: '未查询到实名信息' } })
  })
  const form = await app.open(REAL_NAME_PAGE)
  // Aborted before it reaches the server, so no application exists yet, and the lookup that
  // follows is refused.
  await app.browser.route('**/applyRealName', (route) => route.abort(), { times: 1 })
  await fillIdentity(app)
  await press(form, '下一步')
  await fillCard(app)
  await press(form, '提交认证')
  await expect(app.toast('提交失败')).toBeVisible()
  // Sent again without filling in anything, so the failure must have left the form as it was.
  await press(form, '提交认证')
  await expect(form.getByText('审核中，请耐心等待')).toBeVisible()
})

test('a refused real-name form shows the reason, and can be sent again', async ({ app }) => {
  const { token } = await app.signIn()
  const form = await app.open(REAL_NAME_PAGE)
  await fillRealName(app, '6222020000070000')
  await waitForReview(app, token)
  // The page still shows the state from before the decision; reloading makes it ask for the
  // result.
  await app.browser.reload()
  await expect(form.getByText('拒绝原因：银行卡信息核验未通过')).toBeVisible()
  await press(form, '绑定银行卡')
  await expect(app.toast('请先点击重新认证')).toBeVisible()
  await press(form, '重新认证')
  // The identity details must still be there after the refusal; only the bank card is entered
  // anew.
  await press(form, '下一步')
  await fillCard(app)
  await press(form, '提交认证')
  await expect(form.getByText('审核中，请耐心等待')).toBeVisible()
})

test('a verified parent changes the bank card, and is still shown as verified if reloading fails', async ({ app }) => {
  await app.signIn({ demo: true })
  const form = await app.open(REAL_NAME_PAGE)
  await press(form, '去更新银行卡')
  await fillCard(app, '6217900000008884')
  // Corrects one digit in the middle of the number.
  for (const key of ['Home', ...Array<string>(6).fill('ArrowRight'), 'Backspace', '0']) await form.getByLabel('账号').press(key)
  // No limit on the number of times, so every later lookup fails, and the page has to rely on the
  // state it already knows.
  await app.browser.route('**/getApplyRealName', (route) => route.abort())
  await press(form, '保存银行卡')
  // The confirmation masks the middle of the number, so the corrected digit cannot be seen in it.
  await expect(app.browser.getByText('6217 **** **** 8884')).toBeVisible()
  await press(app.browser, '确认更新')
  await expect(app.toast('已提交')).toBeVisible()
  await expect(form.getByText('实名认证已通过')).toBeVisible()
})
