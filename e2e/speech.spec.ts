import type { Page } from '@playwright/test'
import { expect, speechService, test, type App } from './app'
import { drawn } from './network'

/* Chromium's made-up microphone beeps: the speech service takes that for a voice. */

/** The gallery's reading, ready for the microphone. `strict`: no score is made up when none comes. */
async function openReading(app: App, strict = false) {
  const reading = (await app.open('widgets')).getByRole('region', { name: '跟读评分' })
  if (strict) await reading.getByRole('button', { name: '无回复时补分' }).click()
  await reading.getByRole('button', { name: '打开评分' }).click()
  const microphone = reading.locator('.microphone')
  return {
    reading,
    microphone,
    async read() {
      await speechService(app.browser)
      await microphone.click()
      // At least a second, so that there is something to hear.
      await expect(reading.getByText(/^[1-9]s$/)).toBeVisible()
      await reading.getByRole('button', { name: '读完了' }).click()
    },
  }
}

const planAnswers = (page: Page, parent: number, ...answers: object[]) => page.request.post('/test/speech', { data: { parent, answers } })

test('a reading is heard, scored, and can be heard again', async ({ app }) => {
  await app.signIn()
  const { reading, microphone, read } = await openReading(app, true)
  await read()
  await expect(microphone).toHaveText(/^[1-9]\d*分$/)
  await reading.getByRole('button', { name: '你的读音' }).click()
  await expect(reading.locator('.playing')).toBeVisible()
  await expect(reading.locator('.playing')).toBeHidden()
})

test('a held-back answer: a score is made up, and the true one still counts', async ({ app, page }) => {
  const { id } = await app.signIn()
  await planAnswers(page, id, { score: 95, hold: true })
  const { microphone, read } = await openReading(app)
  await read()
  await expect(microphone).toHaveText(/^(6\d|7\d|80)分$/)
  await page.request.post('/test/speech/release', { data: { parent: id } })
  await expect(microphone).toHaveText('95分')
})

test('a dropped connection ends the reading, and the next one works', async ({ app, page }) => {
  const { id } = await app.signIn()
  await planAnswers(page, id, { drop: true }, { score: 50 })
  const { reading, microphone, read } = await openReading(app, true)
  await read()
  await expect(app.toast('语音服务连接失败，请重试')).toBeVisible()
  await expect(reading.getByText('空闲')).toBeVisible()
  await expect(async () => {
    if (await reading.getByText('空闲').isVisible()) await microphone.click()
    await expect(reading.getByText('录音中')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await reading.getByRole('button', { name: '读完了' }).click()
  await expect(microphone).toHaveText('50分')
})

test('a service that refuses is told to the child', async ({ app, page }) => {
  await app.signIn()
  await page.request.post('/test/speech/refuse', { data: { refuse: true } })
  const signed = page.waitForResponse('**/getVerificationJson')
  const { microphone } = await openReading(app)
  await (await signed).finished()
  await drawn(page)
  await microphone.click()
  await expect(app.toast('语音服务连接失败，请重试')).toBeVisible()
})
