/*
 * Reads aloud on the page of widgets and checks the score, the playback and the messages for a
 * failing connection. Tests that need a certain answer plan it at the local speech service for the
 * signed-in parent, then open the reading and call `read`, which records and stops. The strict
 * mode matters where only a score from the service may count.
 */
import type { Page } from '@playwright/test'
import { expect, test, waitForSpeechService, type App } from './app'
import { waitForPaint } from './network'

/* Chromium's fake microphone beeps, which the local speech service takes for a voice. */

/** Switches on reading aloud on the page `widgets`. With `strict`, the app makes up no score if the speech service sends none. */
async function openReading(app: App, strict = false) {
  const reading = (await app.open('widgets')).getByRole('region', { name: '跟读评分' })
  if (strict) await reading.getByRole('button', { name: '无回复时补分' }).click()
  await reading.getByRole('button', { name: '打开评分' }).click()
  const microphone = reading.locator('.microphone')
  return {
    reading,
    microphone,
    async read() {
      await waitForSpeechService(app.browser)
      await microphone.click()
      // Records for at least a second, so that the speech service hears a voice.
      await expect(reading.getByText(/^[1-9]s$/)).toBeVisible()
      await reading.getByRole('button', { name: '读完了' }).click()
    },
  }
}

/**
 * Answers belong to one parent, so the sign-in must come first to supply the id. They are used in
 * order, one for each reading: a drop followed by a score of 50 fails the first and scores the
 * second.
 */
const planAnswers = (page: Page, parent: number, ...answers: object[]) => page.request.post('/test/speech', { data: { parent, answers } })

test('a reading gets a score, and its recording can be played', async ({ app }) => {
  await app.signIn()
  const { reading, microphone, read } = await openReading(app, true)
  await read()
  // In strict mode no score is made up, so any number from 1 upwards must have come from the
  // service.
  await expect(microphone).toHaveText(/^[1-9]\d*分$/)
  await reading.getByRole('button', { name: '你的读音' }).click()
  await expect(reading.locator('.playing')).toBeVisible()
  await expect(reading.locator('.playing')).toBeHidden()
})

test('if the score is late, the app makes one up, and replaces it by the real one', async ({ app, page }) => {
  const { id } = await app.signIn()
  await planAnswers(page, id, { score: 95, hold: true })
  const { microphone, read } = await openReading(app)
  await read()
  // Accepts 60 to 80 only. The planned 95 is outside this range, so the check can pass only with a
  // made-up score while the real one is held.
  await expect(microphone).toHaveText(/^(6\d|7\d|80)分$/)
  await page.request.post('/test/speech/release', { data: { parent: id } })
  await expect(microphone).toHaveText('95分')
})

test('a lost connection ends the reading, and the next reading works', async ({ app, page }) => {
  const { id } = await app.signIn()
  await planAnswers(page, id, { drop: true }, { score: 50 })
  const { reading, microphone, read } = await openReading(app, true)
  await read()
  await expect(app.toast('语音服务连接失败，请重试')).toBeVisible()
  await expect(reading.getByText('空闲')).toBeVisible()
  // A tap soon after the lost connection may have no effect, so the block repeats until recording
  // shows. It taps only when idle, as another tap could disturb a recording that has begun. The
  // short inner timeout leaves time for further attempts.
  await expect(async () => {
    if (await reading.getByText('空闲').isVisible()) await microphone.click()
    await expect(reading.getByText('录音中')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await reading.getByRole('button', { name: '读完了' }).click()
  await expect(microphone).toHaveText('50分')
})

test('if the speech service refuses the connection, the child sees a message', async ({ app, page }) => {
  await app.signIn()
  await page.request.post('/test/speech/refuse', { data: { refuse: true } })
  const signed = page.waitForResponse('**/getVerificationJson')
  const { microphone } = await openReading(app)
  // Waits for the whole signed reply and then for a paint, so that the tap meets a page that
  // already has what it needs to connect.
  await (await signed).finished()
  await waitForPaint(page)
  await microphone.click()
  await expect(app.toast('语音服务连接失败，请重试')).toBeVisible()
})
