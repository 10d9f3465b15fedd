/*
 * Tests the shared widgets on a gallery page that offers a button or section for each. `open`
 * shows that page; popups and the keyboard are then looked up in `app.layer`, apart from the page
 * itself. The tests cover typing, uploads, selection, paging, scrolling, the back button and
 * keyboard focus. Two helpers build pictures in memory, so that their sizes can be chosen to the
 * byte.
 */
import { expect, test, type App } from './app'

const open = (app: App) => app.open('widgets')

/**
 * `pictureOf` decodes this and lets `Buffer.concat` fill up with zeros to the wanted size. A size
 * below the decoded length would cut the picture off.
 */
const DOT = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
/** Returns a valid picture with `size` bytes. */
const pictureOf = (size: number) => ({
  name: 'error.png',
  mimeType: 'image/png',
  buffer: Buffer.concat([Buffer.from(DOT, 'base64')], size),
})

/** Returns a grey picture of 2000 × 1300 pixels and 8 MB, which the app must compress. */
function photo() {
  const [width, height] = [2000, 1300]
  // A header of 54 bytes, then three bytes for each pixel: 7,800,054 bytes in all. The value 160
  // in all three colours gives the grey. A row has 6000 bytes, a multiple of four, so BMP needs no
  // padding.
  const buffer = Buffer.alloc(54 + width * height * 3, 160)
  // Clears the header again, so that the fields not written below are zero.
  buffer.fill(0, 0, 54)
  buffer.write('BM')
  buffer.writeUInt32LE(buffer.length, 2)
  // The pixels start after the file header of 14 bytes and the info header of 40 bytes.
  buffer.writeUInt32LE(54, 10)
  buffer.writeUInt32LE(40, 14)
  buffer.writeInt32LE(width, 18)
  buffer.writeInt32LE(height, 22)
  buffer.writeUInt16LE(1, 26)
  // 24 bits a pixel, which must agree with the three bytes in the buffer's size.
  buffer.writeUInt16LE(24, 28)
  return { name: 'photo.bmp', mimeType: 'image/bmp', buffer }
}

test('a child types a word on the app’s own keyboard', async ({ app, page }) => {
  const gallery = await open(app)
  const field = gallery.getByRole('textbox', { name: '请输入单词' })
  const key = (name: string) => app.layer.getByRole('button', { name, exact: true })

  // The tap that opens the keyboard puts the cursor at the end. The next tap puts it before the tapped letter.
  await field.getByText('p').tap()
  await key('删除').tap()
  await key('e').tap()
  await expect(field).toHaveText('aple')
  // The word has a single p here, so the text finds one letter. The new p goes in front of it, and
  // the cursor then stands between the two.
  await field.getByText('p').tap()
  await key('p').tap()
  await expect(field).toHaveText('apple')

  // Upper case stays on after the page with symbols was used.
  await key('大小写').tap()
  await key('符').tap()
  await key('!').tap()
  await key('返回').tap()
  await key('Q').tap()
  // The cursor hasn't moved since the p was typed, so both characters land between the two
  // letters.
  await expect(field).toHaveText('ap!Qple')
  await key('确认').tap()
  await expect(gallery.getByText('已提交：“ap!Qple”')).toBeVisible()
  await expect(key('确认')).toBeHidden()

  await gallery.getByRole('button', { name: '打开', exact: true }).tap()
  await gallery.getByRole('button', { name: '清空' }).tap()
  await expect(field).toHaveText('')
  await key('O').tap()
  await key('space').tap()
  await key('K').tap()
  await expect(field).toHaveText('O K')
  await page.getByRole('button', { name: '收起' }).tap()
  await expect(gallery.getByText('键盘已收起')).toBeVisible()
})

test('a parent reports an error with a picture', async ({ app, page }) => {
  const { id } = await app.signIn()
  const gallery = await open(app)
  const card = app.layer.getByRole('dialog', { name: '反馈信息' })
  // The wait for the file chooser must start before the tap that opens it, or the event could be
  // missed.
  const add = async (file: ReturnType<typeof photo>) => {
    const chooser = page.waitForEvent('filechooser')
    await card.getByRole('button', { name: '添加图片' }).tap()
    await (await chooser).setFiles(file)
  }

  await gallery.getByRole('button', { name: '句子有误' }).tap()
  await expect(card.getByRole('checkbox')).toHaveCount(3)
  await card.getByRole('button', { name: '取消' }).tap()

  await gallery.getByRole('button', { name: '单词有误' }).tap()
  await card.getByRole('button', { name: '提交' }).tap()
  await expect(app.toast('请选择反馈类型')).toBeVisible()
  await card.getByText('音频错误').tap()
  await card.getByText('其他').tap()
  // Spaces alone don't count as a description.
  await card.getByRole('textbox').fill('   ')
  await card.getByRole('button', { name: '提交' }).tap()
  await expect(app.toast('请输入描述')).toBeVisible()
  await card.getByRole('textbox').fill(' 没有声音 ')

  await add(photo())
  await expect(card.getByAltText('已上传的图片')).toBeVisible()
  // Each picture is removed before the next one, as the button for adding is needed again.
  await card.getByRole('button', { name: '删除图片' }).tap()
  await add(pictureOf(1024 * 1024 + 1))
  await expect(app.toast('图片大小不能超过1MB')).toBeVisible()
  // The limit includes its own value: 1,048,576 bytes pass, one byte more was refused above.
  await add(pictureOf(1024 * 1024))
  await expect(card.getByAltText('已上传的图片')).toBeVisible()

  const sent = page.waitForRequest('**/englishWordFeedback/add')
  await card.getByRole('button', { name: '提交' }).tap()
  const { list, englishWordFeedback: report } = (await sent).postDataJSON()
  expect(list).toEqual(['4', '9'])
  // The text is sent with its outer spaces, unlike the check above, which ignores them. The
  // child's id is sent as a string.
  expect(report).toMatchObject({ title: ' 没有声音 ', wordId: 11, commitId: String(id), commitType: 3, type: 1, classify: '1' })
  expect(report.icon).not.toBe('')
  await expect(app.toast('感谢您的反馈，我们会尽快处理~')).toBeVisible()
  await expect(card).toBeHidden()

  // A form opened after a successful report must not contain anything of the last one.
  await gallery.getByRole('button', { name: '单词有误' }).tap()
  await expect(card.getByRole('textbox')).toHaveValue('')
  await expect(card.getByRole('checkbox', { checked: true })).toHaveCount(0)
  await expect(card.getByRole('button', { name: '添加图片' })).toBeVisible()
})

test('the form stays usable if the browser doesn’t report a cancelled file picker; a late choice still counts', async ({ app, page }) => {
  await app.signIn()
  await (await open(app)).getByRole('button', { name: '单词有误' }).tap()
  const card = app.layer.getByRole('dialog', { name: '反馈信息' })
  const chooser = page.waitForEvent('filechooser')
  await card.getByRole('button', { name: '添加图片' }).tap()
  const late = await chooser
  // Imitates the return from a file picker that was closed without any event. The chooser itself
  // stays unanswered until later.
  await page.evaluate(() => dispatchEvent(new Event('focus')))
  await expect(card.getByRole('button', { name: '提交' })).toBeEnabled()
  await late.setFiles(photo())
  await expect(card.getByAltText('已上传的图片')).toBeVisible()
})

test('closing the form cancels an upload that hangs', async ({ app, page }) => {
  await app.signIn()
  // A handler that neither answers nor continues leaves the request pending for good.
  await page.route('**/englishWordFeedback/img', () => {})
  const report = (await open(app)).getByRole('button', { name: '单词有误' })
  const card = app.layer.getByRole('dialog', { name: '反馈信息' })
  await report.tap()
  const chooser = page.waitForEvent('filechooser')
  await card.getByRole('button', { name: '添加图片' }).tap()
  await (await chooser).setFiles(pictureOf(200))
  await expect(page.getByText('上传中...')).toBeVisible()
  await card.getByRole('button', { name: '取消' }).tap()
  await expect(page.getByText('上传中...')).toBeHidden()
  // Opening the form again shows that the cancelled upload doesn't keep it locked.
  await report.tap()
  await expect(card.getByRole('button', { name: '提交' })).toBeEnabled()
})

test('in a selector with several columns, another choice in one column clears the later ones', async ({ app }) => {
  const gallery = await open(app)
  const sheet = app.layer.getByRole('dialog', { name: '选择' })
  const item = (name: string) => sheet.getByRole('option', { name, exact: true })

  await gallery.getByRole('button', { name: '三级' }).tap()
  await item('年级 13').tap()
  await item('单元 13.2').tap()
  await item('课 13.2.6').tap()
  await sheet.getByRole('button', { name: '确定' }).tap()
  await expect(gallery.getByText('年级 13，单元 13.2，课 13.2.6')).toBeVisible()

  // The selector opens with the previous choice, and with two items above it.
  await gallery.getByRole('button', { name: '三级' }).tap()
  await expect(item('年级 13')).toBeInViewport()
  await expect(item('年级 10')).not.toBeInViewport()
  // Tapping the chosen item above the columns goes back to it. One selected option remains, the
  // one of the first column.
  await sheet.getByRole('button', { name: '年级 13' }).tap()
  await expect(item('单元 13.1')).toBeVisible()
  await expect(sheet.getByRole('option', { selected: true })).toHaveCount(1)
  await sheet.getByRole('button', { name: '取消' }).tap()
  await expect(sheet).toBeHidden()

  // After cancelling, the previous choice is still there.
  await gallery.getByRole('button', { name: '三级' }).tap()
  await expect(sheet.getByRole('option', { selected: true })).toHaveText(['年级 13', '单元 13.2', '课 13.2.6'])
})

test('one button submits once on a double tap, another is disabled for a minute', async ({ app, page }) => {
  // Must come before the page is opened, so that its timers already run on the replaced clock.
  await page.clock.install()
  const gallery = (await open(app)).getByRole('region', { name: '按钮' })
  await gallery.getByRole('button', { name: '提交', exact: true }).dblclick()
  await expect(gallery.getByText('已提交 1 次')).toBeVisible()

  await gallery.getByRole('button', { name: '获取验证码' }).tap()
  // Leaves out the number of seconds, which changes while the test is looking.
  await expect(gallery.getByRole('button', { name: 's后重发' })).toBeDisabled()
  // One second more than the minute, so that the last tick is certainly over.
  await page.clock.runFor(61_000)
  await expect(gallery.getByRole('button', { name: '获取验证码' })).toBeEnabled()
})

test('a poster is saved to the album, unless the access is refused', async ({ app, page }) => {
  const gallery = await open(app)
  await gallery.getByRole('button', { name: '分享海报' }).tap()
  const layer = app.layer.getByRole('dialog', { name: '海报' })
  // Waits until the poster is ready, as shown by the status disappearing.
  await expect(layer.getByRole('status')).toBeHidden()

  await layer.getByRole('button', { name: '保存海报' }).tap()
  await page.getByRole('button', { name: '拒绝访问相册' }).tap()
  await expect(app.toast('保存失败')).toBeVisible()
  // A refusal must not close the poster, since the parent may try again, as the next step does.
  await expect(layer).toBeVisible()

  await layer.getByRole('button', { name: '保存海报' }).tap()
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: '保存', exact: true }).tap()
  await download
  await expect(app.toast('保存成功')).toBeVisible()
  // A tap near the corner of the screen, outside the poster, closes it.
  await page.touchscreen.tap(10, 60)
  await expect(layer).toBeHidden()
})

test('a back press closes the popup on top, then the one below it, then the page', async ({ app, page }) => {
  const gallery = await open(app)
  await gallery.getByRole('button', { name: '卡片' }).tap()
  const card = app.layer.getByRole('dialog', { name: '温馨提示' })
  // Opens the second popup from within the first, so that two of them lie on top of each other.
  await card.getByRole('button', { name: '继续学习' }).tap()
  const reward = app.layer.getByRole('dialog', { name: '你真棒!' })
  await expect(reward).toBeVisible()

  // Each step back may close one layer only; the checks in between make sure that none is skipped.
  await page.goBack()
  await expect(reward).toBeHidden()
  await expect(card).toBeVisible()
  await page.goBack()
  await expect(card).toBeHidden()
  await expect(gallery).toBeVisible()
  await page.goBack()
  await expect(gallery).toBeHidden()
})

test('a list loads page by page, and shows its end, a failure, or that it is empty', async ({ app }) => {
  const gallery = await open(app)
  const section = gallery.getByRole('region', { name: '分页列表' })
  const button = (name: string) => section.getByRole('button', { name })
  const rows = section.getByRole('listitem')

  await expect(rows).toHaveCount(4)
  await button('断开网络').tap()
  await button('下一页').tap()
  await expect(button('加载失败，点击重试')).toBeVisible()
  await button('恢复网络').tap()
  await button('加载失败，点击重试').tap()
  // The retry loads the page that has failed, so no rows are missing or doubled: 4, 8 and then 10,
  // where the list ends.
  await expect(rows).toHaveCount(8)
  await button('下一页').tap()
  await expect(rows).toHaveCount(10)
  await expect(section.getByText('没有更多了')).toBeVisible()
  await button('空列表').tap()
  await expect(section.getByText('暂无数据')).toBeVisible()
})

test('a page with a fixed head scrolls to positions and elements', async ({ app, page }) => {
  const gallery = await open(app)
  const area = gallery.locator('#h-root-box-content')
  const offset = () => area.evaluate((element) => element.scrollTop)
  const go = (name: string) => gallery.getByRole('button', { name }).tap()

  await go('到 120')
  await expect.poll(offset).toBe(120)
  // Scrolls away by hand, then asks for the same position again. An app that reacts only to a
  // changed target would stay at 300.
  await area.evaluate((element) => (element.scrollTop = 300))
  await go('到 120')
  await expect.poll(offset).toBe(120)
  await go('到第 6 段')
  // Measures how far the section's top lies below the top of the scrolling area, whatever the
  // scroll position is.
  const place = () =>
    page.evaluate(() => {
      const top = (selector: string) => document.querySelector(selector)!.getBoundingClientRect().top
      return Math.round(top('#shell-part-6') - top('#h-root-box-content'))
    })
  await expect.poll(place).toBe(40)
  await go('到第 1 段')
  // The area can't scroll above its beginning, so the first section ends at 0.
  await expect.poll(offset).toBe(0)
})

test('the browser’s back button calls the handler of the page', async ({ app, page }) => {
  // Opens the gallery by its address, with the device set to h5, instead of through `open`.
  await page.goto('/?device=h5#/widgets')
  const gallery = app.page('widgets')
  const section = gallery.getByRole('region', { name: '返回手势' })
  await section.getByRole('button', { name: '开启' }).tap()
  await page.goBack()
  await expect(section.getByText('已拦截 1 次')).toBeVisible()
  // Once the handler is switched off, the same button must leave the page again.
  await section.getByRole('button', { name: '关闭' }).tap()
  await page.goBack()
  await expect(gallery).toBeHidden()
})

test('a sheet that focuses its field slides in without scrolling the screen', async ({ app, page }) => {
  const gallery = await open(app)
  await page.evaluate(() => {
    // Marks the body as soon as anything inside the phone's layer scrolls. The class stays, so
    // even a short jump is noticed afterwards.
    const note = ({ target }: Event) => (target as Element).closest('#phone-layer') && document.body.classList.add('jumped')
    // Scroll events of elements don't bubble, so the listener has to use the capture phase.
    addEventListener('scroll', note, true)
  })
  await gallery.getByRole('button', { name: '兑换密码' }).click()
  const field = app.layer.getByPlaceholder('支付密码')
  await expect(field).toBeFocused()
  // Waits for the end of all animations in the layer. Checking the class earlier could miss a jump
  // during the slide.
  await app.layer.evaluate((layer) => Promise.all(layer.getAnimations({ subtree: true }).map(({ finished }) => finished)))
  await expect(page.locator('body')).not.toHaveClass(/jumped/)
})

test('an open dialog keeps the focus, and Escape returns it to the button that has opened the dialog', async ({ app, page }) => {
  const gallery = await open(app)
  const opener = gallery.getByRole('button', { name: '卡片' })
  const card = app.layer.getByRole('dialog', { name: '温馨提示' })
  const next = card.getByRole('button', { name: '继续学习' })
  const reward = app.layer.getByRole('dialog', { name: '你真棒!' })

  // Opens the dialog with the keyboard, so that the button has the focus to which Escape must
  // later return it.
  await opener.press('Enter')
  await expect(card).toBeFocused()
  await next.press('Enter')
  await expect(reward).toBeFocused()
  // After the last button, the focus leaves the document once, for the browser's own buttons.
  const reached = new Set<string>()
  // Six presses go round more than once, as the dialog on top has a single button.
  for (let presses = 0; presses < 6; presses++) {
    await page.keyboard.press('Tab')
    reached.add(await page.evaluate(() => document.activeElement!.closest('button, a, input, [tabindex]')?.textContent?.trim() ?? ''))
  }
  // Drops the empty entries from the moments when no control had the focus. Buttons of the dialog
  // below or of the page must not appear.
  expect([...reached].filter(Boolean)).toEqual(['收下'])

  // Closes the dialogs from the top down. Each one hands the focus to the button that has opened
  // it, the first time inside the lower dialog.
  await page.keyboard.press('Escape')
  await expect(reward).toBeHidden()
  await expect(next).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(card).toBeHidden()
  await expect(opener).toBeFocused()
})
