import { expect, test, type App } from './app'
import { LessonOnScreen, wordsOfLevel, writeAll } from './study'

/*
 * A child's way from the first textbook to the first review, in one test. The numbers and stars at the end result from the earlier steps,
 * not from a prepared account.
 */

const BOOK = 4101
const UNIT = { bookId: '4101', unitId: '4101001' }
const LEVELS = [
  { ...UNIT, groupId: '410100101', level: '1-1' },
  { ...UNIT, groupId: '410100102', level: '1-2' },
]
/** A level of another unit, whose review is due today. */
const REVIEWED = { bookId: '4101', unitId: '4101003', groupId: '410100301' }

const today = () => new Date().toLocaleDateString('sv')

/** Studies a level: the first word in all three steps, the others only by spelling. Returns the words. */
async function study(app: App, level: (typeof LEVELS)[number]) {
  const lesson = new LessonOnScreen(app.page('pkg-study/analysis/index'))
  const words = await wordsOfLevel(app, level)
  for (const [done, word] of words.entries()) {
    await expect(lesson.word(word)).toBeVisible()
    if (done) await lesson.step('拼写').click()
    else {
      await lesson.readAloud()
      await lesson.choice(word).click()
    }
    await lesson.spell(word)
  }
  return words.map(({ name }) => name)
}

/** Does the dictation of a level, and takes the medal and the coins. */
async function writeLevel(app: App, words: string[]) {
  await writeAll(app, words)
  const medal = app.layer.getByRole('button', { name: /^领取\d+学币$/ })
  const cleared = app.layer.getByRole('dialog', { name: '你真棒!' })
  await expect(medal.or(cleared)).toBeVisible()
  if (await medal.isVisible()) await medal.click()
  await expect(cleared.getByRole('img', { name: '3颗星' })).toBeVisible()
  await expect(cleared).toContainText(`${words.length} 学币`)
  await cleared.getByRole('button', { name: '确定' }).click()
}

test('a child chooses a textbook, finishes two levels, must do the unit test, and does a review', async ({ app, page }) => {
  test.setTimeout(240_000)
  const profile = { viewStatus: 1, cityName: '杭州市', roleInfoVOList: [{ id: 5, name: '家长' }] }
  const { id } = await app.signIn({
    profile,
    signIns: [today()],
    reviews: [{ id: 1, bookId: BOOK, groupId: Number(REVIEWED.groupId), day: today() }],
  })
  await page.request.post('/test/speech', { data: { parent: id, answers: [{ score: 95 }, { score: 95 }] } })

  const books = await app.open('pkg-extra/textbook/index')
  await books.getByRole('article').filter({ hasText: '彩虹版-三年级上册' }).getByRole('button', { name: '选择教材' }).click()
  const home = app.page('pages/index/index')
  await home.getByRole('button', { name: '单词学习' }).click()
  const map = app.page('pkg-study/wordlearning/index')
  await app.layer.getByRole('button', { name: '开启新挑战' }).click()
  await map.getByRole('button', { name: /^1-1/ }).click()

  const learned: string[] = []
  for (const level of LEVELS) {
    const words = await study(app, level)
    await writeLevel(app, words)
    learned.push(...words)
    if (level === LEVELS[0]) await app.layer.getByRole('button', { name: '下一关' }).click()
  }

  await app.layer.getByRole('button', { name: '返回关卡' }).click()
  for (const { level } of LEVELS) {
    await expect(map.getByRole('button', { name: new RegExp(`^${level}`) }).getByRole('img', { name: '3颗星' })).toBeVisible()
  }
  await map.getByRole('button', { name: /^2-1/ }).click()
  await app.layer.getByRole('dialog', { name: '单元测试' }).getByRole('button', { name: '去单元测试' }).click()
  const choice = app.layer.getByRole('dialog', { name: '选择测试' })
  await expect(choice).toBeVisible()

  await page.goBack()
  await expect(choice).toBeHidden()
  for (const below of [map, home]) {
    await page.goBack()
    await expect(below).toBeVisible()
  }
  await expect(home.getByRole('button', { name: '新记单词' })).toContainText(`${learned.length}`)
  await home.getByRole('button', { name: '21天抗遗忘' }).click()
  const reviews = app.page('pkg-study/forgetting-curve/index')
  await expect(reviews.getByRole('heading', { name: today() })).toBeVisible()
  await reviews.getByRole('button', { name: '复习' }).first().click()
  await writeAll(
    app,
    (await wordsOfLevel(app, REVIEWED)).map(({ name }) => name),
  )
  await app.layer.getByRole('button', { name: '确定' }).click()
  // The levels learned today are listed for review on later days.
  await expect(
    reviews
      .getByRole('heading')
      .filter({ hasText: /\d{4}-\d\d-\d\d/ })
      .first(),
  ).toBeVisible()
  await expect(reviews.getByRole('heading', { name: today() })).toHaveCount(0)
})
