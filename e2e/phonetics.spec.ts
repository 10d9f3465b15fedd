/*
 * Checks the chart of phonetic symbols and the lessons that start from it. `openGroup` needs the
 * chart on the screen and leads into a lesson, and `readAloud` makes one attempt at the current
 * symbol. The tests with scores first hand the server a list of scores for the signed-in parent,
 * then interrupt the lesson by leaving, reloading or losing replies, and check at which of the
 * eight steps it continues and how many coins it gives.
 */
import type { Locator, Route } from '@playwright/test'
import { anotherPhone, expect, test, waitForSpeechService, type App } from './app'
import { loseReplies } from './network'

const CHART = 'pkg-extra/soundmarks/index'
const LESSON = 'monophthong-learning/monophthong'
const RESULT = 'monophthong-learning/monophthong-complete'

const button = (screen: Locator, name: string | RegExp) => screen.getByRole('button', { name, exact: true })

async function openGroup(app: App, name: string) {
  await expect(app.page(CHART).getByText('辅音（28个）')).toBeVisible()
  await button(app.page(CHART), '跟读学习').click()
  await button(app.layer, name).click()
  return app.page(LESSON)
}

async function readAloud(lesson: Locator) {
  await waitForSpeechService(lesson.page())
  // After an attempt, the button shows a score such as "40分" in place of the invitation, so the
  // pattern accepts both and the method can be called again.
  await button(lesson, /点击跟读|分$/).click()
  await button(lesson, '读完了').click()
}

test('the chart plays the video of the tapped symbol, with sound', async ({ app }) => {
  // The back-end creates a video when it is first requested.
  test.slow()
  await app.signIn()
  const chart = await app.open(CHART)
  const video = chart.locator('video')
  await expect(chart.getByText('音标学习-长元音： /iː/')).toBeVisible()
  // The pattern covers the whole name, so only buttons labelled with a symbol between slashes
  // count.
  await expect(button(chart, /^\/.+\/$/)).toHaveCount(48)
  await expect(video).toHaveJSProperty('paused', true)

  await button(chart, '/ŋ/').click()
  await expect(chart.getByText('音标学习-鼻音： /ŋ/')).toBeInViewport()
  await expect(chart.getByRole('button', { pressed: true })).toHaveText('/ŋ/')
  // The video has to play to its end; the long limit covers its creation and its length.
  await expect(video).toHaveJSProperty('ended', true, { timeout: 90000 })
  await expect(video).toHaveJSProperty('videoWidth', 640)
  // Chromium counts the decoded bytes of sound here; 0 would mean a silent video.
  await expect(video).not.toHaveJSProperty('webkitAudioDecodedByteCount', 0)
})

test('a lesson gives scores, continues after a break, survives lost replies, and can be shared', async ({ app, page, browser }) => {
  test.slow()
  const { id } = await app.signIn()
  await page.request.post('/test/speech', { data: { parent: id, answers: [{ score: 40 }, { score: 65 }] } })
  await app.open(CHART)
  const lesson = await openGroup(app, '双元音')
  await expect(lesson.getByText('从 /e/ 滑向 /ɪ/')).toBeVisible()
  await button(lesson, '下一步').click()
  await readAloud(lesson)
  await expect(lesson.getByText('40分')).toBeVisible()
  await readAloud(lesson)
  await expect(lesson.locator('.marked')).toHaveText(['ai', 'ai', 'a', 'a'])

  // The chart asks the server again after the lesson. The group is reopened only when that reply
  // is complete, because the lesson must then continue at 2/8.
  const reloaded = page.waitForResponse('**/selectPhoneticAll')
  await button(lesson, '返回').click()
  await (await reloaded).finished()
  await openGroup(app, '双元音')
  for (let index = 2; index <= 8; index++) {
    await expect(lesson.getByText(`${index}/8`)).toBeVisible()
    await button(lesson, '点读').click()
    // After the eighth step, this button submits the lesson, so it is pressed only once the
    // replies are being lost.
    if (index < 8) await button(lesson, '下一个').click()
  }

  const restoreReplies = await loseReplies(page, 'phoneticSubmit')
  await button(lesson, '下一个').click()
  await expect(button(lesson, '重新提交')).toBeVisible({ timeout: 20000 })
  // Replies must get through again before the retry, which would otherwise fail too.
  restoreReplies()
  await button(lesson, '重新提交').click()
  const result = app.page(RESULT)
  await expect(result.getByText('恭喜获得1学币')).toBeVisible()
  await expect(button(result, '/eɪ/ 95分')).toBeVisible()
  // The id of the stored result is in the address of the page; the guest needs it to open the same
  // result.
  const [, stored] = /result=(\d+)/.exec(page.url())!
  await button(result, '分享海报').click()
  await expect(app.layer.getByRole('dialog', { name: '海报' }).locator('.paper:not(.busy)')).toBeVisible()
  await button(app.layer, '保存海报').click()
  await page.getByRole('button', { name: '保存', exact: true }).click()
  await expect(app.toast('保存成功')).toBeVisible()

  const guest = await anotherPhone(browser)
  const shared = await guest.open(`${RESULT}?userId=${id}&phoneticId=${stored}`)
  await expect(shared).toContainText('95分', { timeout: 30000 })
  // The guest sees the scores, but neither the coins nor the button for sharing.
  await expect(shared).not.toContainText(/学币|分享海报/)
  await guest.browser.close()
})

test('scores are kept despite a lost connection, a restart and a slow request, and count at the end', async ({ app, page }) => {
  test.slow()
  const { id } = await app.signIn()
  await page.request.post('/test/speech', { data: { parent: id, answers: [{ score: 95 }, { score: 95 }] } })
  await app.open(CHART)
  const lesson = await openGroup(app, '双元音')
  for (const next of ['2/8', '3/8']) {
    await button(lesson, '下一步').click()
    await readAloud(lesson)
    await button(lesson, '下一个').click()
    await expect(lesson.getByText(next)).toBeVisible()
  }
  const kept = '**/phoneticSubmitStudyOut'
  // From here on, saving the scores fails, so the reloaded lesson has to find its place at 3/8
  // without it.
  await page.route(kept, (route) => route.abort())
  await page.reload()
  await expect(lesson.getByText('3/8')).toBeVisible()

  await page.unroute(kept)
  const held: Route[] = []
  // The handler neither answers nor continues the route, so the request hangs until `continue()`
  // is called below.
  await page.route(kept, (route) => void held.push(route), { times: 1 })
  await button(lesson, '返回').click()
  await expect.poll(() => held.length).toBe(1)
  const charted = page.waitForResponse('**/selectPhoneticAll')
  await app.open(CHART)
  // The chart now has data from before the held request reached the server. The lesson must not
  // fall back to them.
  await (await charted).finished()
  const arrived = page.waitForResponse(kept)
  await held[0]!.continue()
  await (await arrived).finished()

  await openGroup(app, '双元音')
  // Continues at 3, since the first two steps were done before the interruptions.
  for (let index = 3; index <= 8; index++) {
    await expect(lesson.getByText(`${index}/8`)).toBeVisible()
    await button(lesson, '点读').click()
    await button(lesson, '下一个').click()
  }
  await expect(app.page(RESULT).getByText('恭喜获得2学币')).toBeVisible()
})
