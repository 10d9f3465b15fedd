/*
 * Gives an account study days relative to today and compares the figures on the record page with
 * them. The other tests cover a record that may not be seen and one whose requests fail, where the
 * page must offer a retry instead of numbers.
 */
import dayjs from 'dayjs'
import { expect, test } from './app'

const RECORD = 'pkg-study/record/index'
const studied = (newWords: number) => ({ seconds: 600, newWords, sentences: 3, reviews: 2, readings: 1, done: [] })
const daysAgo = (days: number) => dayjs().subtract(days, 'day')

test('the record shows the totals, the numbers of today and those of earlier weeks', async ({ app }) => {
  // The totals add up both days, 7 + 240 = 247, whereas the numbers of today come from the first
  // day alone: 3 sentences and 7 new words.
  await app.signIn({ days: { [daysAgo(0).format('YYYY-MM-DD')]: studied(7), [daysAgo(7).format('YYYY-MM-DD')]: studied(240) } })
  const me = await app.open('pages/me/me')
  await me.getByRole('button', { name: '学习记录' }).click()
  const record = app.page(RECORD)
  await expect(record.getByRole('region', { name: '累计学习' })).toContainText('247')
  await expect(record.getByRole('region', { name: '今日新增' }).locator('b')).toHaveText(['3', '7'])

  const words = record.getByRole('region', { name: '周单词学习量' })
  await words.scrollIntoViewIfNeeded()
  await expect(words.getByRole('button', { name: '下一周' })).toBeDisabled()
  // Seven days ago lies in the previous week whatever weekday it is today, so one tap is enough.
  await words.getByRole('button', { name: '上一周' }).click()
  await expect(words).toContainText(daysAgo(7).format('MM-DD'))
  await expect(words).toContainText('250')

  await record.getByRole('button', { name: '打卡日历' }).click()
  await expect(app.page('check-calendar/index')).toBeVisible()
})

test('the record of a parent outside the team is refused', async ({ app }) => {
  await app.signIn()
  const record = await app.open(`${RECORD}?userId=10001`)
  await expect(app.toast('该用户不是您的团队成员')).toBeVisible()
  await expect(record.getByRole('button', { name: '点击重试' }).first()).toBeVisible()
  await expect(record.getByRole('region', { name: '累计学习' })).toHaveCount(0)
})

test('a record that failed to load shows no numbers, and one tap reloads all of it', async ({ app, page }) => {
  await app.signIn()
  // Aborting the requests makes them fail as a lost network would, without any reply from the
  // server.
  await page.route(/oku-api.*(studyCentre|getSignStatus)/, (route) => route.abort())
  const record = await app.open(RECORD)
  const retry = record.getByRole('button', { name: '加载失败，点击重试' })
  // Each part that failed has its own retry button. Tapping just the last one must clear them all.
  await expect(retry).toHaveCount(8)
  await expect(record).not.toContainText(/累计打卡|总学习天数/)
  // An equal pattern removes the route set above. It has to go before the tap, or the retry would
  // fail too.
  await page.unroute(/oku-api.*(studyCentre|getSignStatus)/)
  await retry.last().click()
  await expect(retry).toHaveCount(0)
  await expect(record).toContainText(/累计打卡 0 天.*总学习天数/)
})
