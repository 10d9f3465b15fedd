/*
 * Both measurements first bring the app to rest just before the interesting moment, then set that
 * moment off from outside. `longestFrame` runs inside the page and is started without `await`
 * shortly before, so that its time window spans the work; awaited at once, it would end before the
 * work begins.
 */
import type { Page } from '@playwright/test'
import { digestOf } from '../../backend/rules/passwords'
import type { TrainingPaperEntry } from '../../src/api/papers'
import { ADDRESS, drawnAt, selectorIn, type SlowPhone } from './slowPhone'

/* Measures the return to a list of many pages, and a list with hundreds of rows in one answer. */

const GIFTS = 'pkg-extra/wallet/point-gift'
const GIFT_COUNT = 600
const PAPERS = 'pkg-intensive-training/index'
const PAPER_COUNT = 390

const payPassword = digestOf('123456')

/** Returns the longest time between two frames within `duration` milliseconds from now. */
const longestFrame = (page: Page, duration: number) =>
  page.evaluate(
    (duration) =>
      new Promise<number>((resolve) => {
        // The wait for the first frame counts, too. With frames 16, 33 and 133 ms after the start,
        // the gaps are 16, 17 and 100, and the result is 100.
        let last = performance.now()
        const end = last + duration
        let longest = 0
        requestAnimationFrame(function step() {
          const now = performance.now()
          longest = Math.max(longest, now - last)
          last = now
          // Checked after the gap was counted, so a long frame that runs past the end is still
          // included.
          if (now < end) requestAnimationFrame(step)
          else resolve(longest)
        })
      }),
    duration,
  )

/** Scrolls through all gifts, makes another one while the app is in the background, and returns to the app. */
export async function measureReturn(phone: SlowPhone) {
  const page = phone.browser
  const balanceGifts = Array.from({ length: GIFT_COUNT }, (_, index) => {
    return { id: index + 1, code: `CODE${index + 1}`, cents: 100_00, status: 0, expiredTime: '2999-01-01 00:00:00' }
  })
  const moneyLog = [{ id: 1, type: 1, cents: 1000_00, time: '2025-01-01 10:00:00' }]
  const { token } = await phone.signIn({ payPassword, balanceGifts, moneyLog })
  const rows = (await phone.open(GIFTS)).getByRole('listitem')
  for (let count = 0; count < GIFT_COUNT; count = await rows.count()) {
    await rows.last().scrollIntoViewIfNeeded()
    await page.waitForTimeout(20)
  }

  await phone.setHidden(true)
  const gift = `/oku-api/parent/points/createPointsTransfer?points=987&payPassword=${payPassword}`
  // Sent by Playwright and not by the page, so the app doesn't learn of the new gift from this
  // request.
  await page.request.post(gift, { headers: { authorization: `Bearer ${token}` } })
  let requests = 0
  page.on('request', (request) => request.url().includes('getPointsTransfer') && requests++)
  const frame = longestFrame(page, 3000)
  const began = await page.evaluate(() => performance.now())
  await phone.setHidden(false)
  // No prepared gift can match, as their codes stop at CODE600. Only the new one brings 987 into
  // the first row.
  await rows.first().filter({ hasText: '987' }).waitFor()
  const shown = await page.evaluate(() => performance.now())
  // `requests` is read after `await frame`, so it counts what the page sends during the whole 3
  // seconds, not only until the new gift shows.
  return { updated: shown - began, frame: await frame, requests }
}

export async function measurePapers(phone: SlowPhone) {
  const page = phone.browser
  await phone.signIn()
  await phone.store({ MY_COURSE_SELECTED_STUDENT: { id: 1 } })
  const list = Array.from({ length: PAPER_COUNT }, (_, index): Partial<TrainingPaperEntry> => {
    return { id: index + 1, homeworkStudentId: index + 1, title: `分数加减法 ${index + 1}`, teacherName: '王老师', isFinish: 1 }
  })
  let answer = () => {}
  // The executor runs at once, so `answer` already resolves the promise when the route is set up.
  // Requests after that call are answered without a wait.
  const isReady = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/getAllSchedule', async (route) => {
    await isReady
    await route.fulfill({ json: { code: 0, data: { list } } })
  })
  await page.goto(`${ADDRESS}#/${PAPERS}?isAll=1`)
  // Measure only how the papers are drawn, not how the app starts.
  await page.waitForTimeout(4000)
  const frame = longestFrame(page, 5000)
  answer()
  // Its time isn't used. It rejects if no paper appears, so that an empty page can't pass as a
  // fast one.
  await drawnAt(page, selectorIn(PAPERS, 'article:first-of-type'))
  return { frame: await frame }
}
