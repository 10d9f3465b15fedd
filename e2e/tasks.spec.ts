/*
 * Runs one test for each entry of the `tasks` table: sign in with the data that the task needs,
 * open the page by the task's button, do the work, return and claim. The helpers above the table
 * do the work by the app's own buttons and must end in the task centre or on the home tab, where
 * the shared test takes over. Texts and right answers come from the backend's content, so they
 * follow changes there. Balances are read from the server, not from the screen.
 */
import type { Locator } from '@playwright/test'
import { bookById } from '../backend/content'
import { articleById } from '../backend/content/articles'
import { sentenceTextsOf } from '../backend/content/sentences'
import { today } from '../backend/rules/ledger'
import { expect, test, type App } from './app'
import { loseNextReply } from './network'
import { pickPhoto } from './settings'
import { LessonOnScreen, LEVEL, wordsOfLevel, writeAll } from './study'

/* Does every task of the task centre: opens it with its button, completes it and claims the coins. */

const HOME = 'pages/index/index'
const TASKS = 'pkg-extra/task/index'
const BOOK = 4101
const profile = { viewStatus: 1, updateStatus: 1, cityName: '杭州市', roleInfoVOList: [{ id: 5, name: '家长' }] }

interface Task {
  name: string
  coins: number
  tab?: '成长任务'
  /** Data that the account needs for this task. */
  account?: Parameters<App['signIn']>[0]
  opens: string
  /** Does the task on the opened page, and returns to the task centre or the home tab by the app's own buttons. */
  work?: (page: Locator, app: App) => Promise<void>
}

/**
 * With a string the whole name must match, so "确定" does not press "确定修改". Playwright ignores
 * `exact` for a pattern, which is why those carry their own anchors where needed.
 */
const press = (within: Locator, name: string | RegExp) => within.getByRole('button', { name, exact: true }).click()
const leave = (page: Locator) => press(page, '返回')

/**
 * Goes through the whole level: spells each word in the lesson, writes the dictation that follows,
 * then leaves by way of the map.
 */
async function learnWords(map: Locator, app: App) {
  await press(map, /^1-1/)
  const lesson = new LessonOnScreen(app.page('pkg-study/analysis/index'))
  const words = await wordsOfLevel(app)
  for (const word of words) {
    // Waits for the word before spelling it, because the lesson moves on by itself and the chunks
    // of the previous word could still be showing.
    await expect(lesson.word(word)).toBeVisible()
    await lesson.step('拼写').click()
    await lesson.spell(word)
  }
  await writeLevel(app)
  await press(app.layer, '返回关卡')
  await leave(map)
}

/** Does the dictation of the level, and claims the first medal. */
async function writeLevel(app: App) {
  // The dictation wants the words in the order of the level, and `writeAll` checks the progress
  // before each one.
  const words = (await wordsOfLevel(app)).map(({ name }) => name)
  await writeAll(app, words)
  await press(app.layer, /^领取\d+学币$/)
  await press(app.layer, '确定')
}

async function review(reviews: Locator, app: App) {
  await press(reviews, '复习')
  await writeLevel(app)
  await leave(reviews)
}

async function buildSentences(map: Locator, app: App) {
  await expect(map.getByRole('button', { name: /^1 / })).toBeVisible()
  await press(map, '开始闯关')
  const builder = app.page('pkg-study/sentence-builder/index')
  // Leaves out blocks that are already placed or on their way out. A word that occurs twice in a
  // sentence thus gets a fresh block for its second tap.
  const pool = builder.getByRole('group', { name: '单词块' }).locator('button:not(.placed, .disappearing)')
  for (const { chinese, english } of sentenceTextsOf(bookById(BOOK)!)[0]!.sentences) {
    await expect(builder.getByText(chinese)).toBeVisible()
    for (const word of english.match(/[\w']+/g)!) await pool.getByText(word, { exact: true }).first().click()
  }
  await press(app.layer, '确定')
  await leave(map)
}

async function readArticle(guide: Locator, app: App) {
  const { englishTitle, readingQuestions } = articleById(41010011)!
  const [articles, hub, quiz] = [
    app.page('ai-reading/index'),
    app.page('ai-reading/introduction'),
    app.page('pkg-study/reading-comprehension/index'),
  ]
  await guide.getByRole('checkbox', { name: 'Unit 1' }).click()
  await press(guide, '开始阅读训练')
  await articles.getByRole('button', { name: englishTitle }).click()
  await press(hub, '阅读练习')
  for (const { title, options, answer } of readingQuestions) {
    await expect(quiz.getByText(title)).toBeVisible()
    // Answers count from 1 and the options from 0, so answer 2 is options[1].
    await quiz.getByRole('button', { name: options[answer - 1] }).click()
    // The button has another name on the last question, and the pattern covers both.
    await press(quiz, /下一题|完成答题/)
  }
  await press(app.page('pkg-study/yueduloder/index'), '返回阅读训练')
  // Leaves the pages from the top down, in the reverse order of opening, until the task centre is
  // in front.
  for (const page of [hub, articles, guide]) await leave(page)
}

async function sharePoster(calendar: Locator, app: App) {
  await press(calendar, '分享打卡')
  const poster = app.layer.getByRole('dialog', { name: '海报' })
  await expect(poster).toBeVisible()
  // Going back must close the poster only. The calendar stays open and is left by its own button.
  await app.browser.goBack()
  await expect(poster).toBeHidden()
  await leave(calendar)
}

async function changeName(form: Locator) {
  await press(form, /用户名/)
  await form.getByLabel('用户名').fill('明明妈妈')
  await press(form, '确定修改')
}

async function changeAvatar(form: Locator, app: App) {
  await press(form, /更换头像/)
  await pickPhoto(app, () => app.browser.getByRole('menuitem', { name: '从相册选择' }).click())
  // Waits until the picture has an uploaded address. Sending the form earlier could save it
  // without the new avatar.
  await expect(form.locator('.face')).toHaveAttribute('src', /uploads/)
  await press(form, '确定修改')
}

/**
 * The review is dated today, so there is something to review as soon as the page opens.
 */
const dueReview = { reviews: [{ id: 1, bookId: BOOK, groupId: Number(LEVEL.groupId), day: today() }] }
/**
 * 600 seconds are exactly the ten minutes that the task asks for, so this also tests the limit
 * itself.
 */
const tenMinutes = { days: { [today()]: { seconds: 600, newWords: 7, sentences: 0, reviews: 0, readings: 0, done: [] } } }

const tasks: Task[] = [
  { name: '完成一关单词学习', coins: 5, opens: 'pkg-study/wordlearning/index', work: learnWords },
  { name: '完成一关句子学习', coins: 5, opens: 'pkg-study/juzilearning/index', work: buildSentences },
  { name: '完成一次抗遗忘复习', coins: 5, account: dueReview, opens: 'pkg-study/forgetting-curve/index', work: review },
  { name: '今日学习满10分钟', coins: 5, account: tenMinutes, opens: HOME },
  { name: '完成一篇AI阅读', coins: 5, opens: 'pkg-study/reading-guide/index', work: readArticle },
  { name: '分享打卡日历', coins: 3, opens: 'check-calendar/index', work: sharePoster },
  { name: '查看学习报告', coins: 2, opens: 'pkg-study/record/index', work: leave },
  { name: '新人见面礼', coins: 20, tab: '成长任务', opens: HOME },
  { name: '修改昵称', coins: 5, tab: '成长任务', opens: 'pkg-extra/info/index', work: changeName },
  { name: '更换头像', coins: 5, tab: '成长任务', opens: 'pkg-extra/info/index', work: changeAvatar },
  { name: '添加助教老师', coins: 10, tab: '成长任务', opens: 'pkg-extra/reading-camp/index', work: leave },
]

async function coinsOf(app: App, token: string) {
  const reply = await app.browser.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: `Bearer ${token}` } })
  return ((await reply.json()) as { data: { integral: number } }).data.integral
}

// Entries without a tab belong to the daily tasks. The loop runs while the file is loaded, so each
// entry becomes a test of its own that can fail or be repeated alone.
for (const { name, coins, tab = '日常任务', account, opens, work } of tasks) {
  test(`${name} can be done on the page that its button opens, and earns ${coins} coins once`, async ({ app }) => {
    // Triples the time limit, as some tasks go through a whole level or article.
    test.slow()
    // The account's own data comes last and so wins over the common fields. Today already counts
    // as signed in, which keeps the separate coin of the daily sign-in out of these tests.
    const { token } = await app.signIn({ profile, bookId: BOOK, signIns: [today()], ...account })
    const [home, centre] = [app.page(HOME), app.page(TASKS)]
    const row = centre.getByRole('listitem').filter({ hasText: name })

    // The home tab completes its own tasks as soon as it shows, so these tests begin in the task centre. For the other tasks, the home tab
    // first loads the current textbook.
    if (opens === HOME) await app.open(TASKS)
    else {
      await expect((await app.open()).getByText(/总单词数：[1-9]/)).toBeVisible()
      await press(home, '任务中心')
    }
    await centre.getByRole('tab', { name: tab }).click()
    await press(row, '去完成')
    await expect(app.page(opens)).toBeVisible()
    if (work) await work(app.page(opens), app)
    else await expect(home.getByText(/总单词数：[1-9]/)).toBeVisible()

    // Some tasks end on the home tab and others in the task centre. isVisible on the next line
    // does not wait, so one of the two must be showing before it is asked.
    await expect(home.or(centre)).toBeVisible()
    if (await home.isVisible()) await press(home, '任务中心')
    await centre.getByRole('tab', { name: tab }).click()
    const claim = row.getByRole('button', { name: '领取', exact: true })
    await expect(claim).toBeVisible()
    // Read just before the claim, so coins that the account got earlier do not count in the
    // difference.
    const before = await coinsOf(app, token)
    // Two quick clicks may send two claims, yet the balance must rise by the reward once: from 20
    // to 25 for 5 coins, not to 30.
    await claim.dblclick()
    await expect(row.getByRole('button', { name: '已领取' })).toBeVisible()
    expect(await coinsOf(app, token)).toBe(before + coins)
  })
}

test('the daily sign-in can be done in the task centre, and earns a coin', async ({ app }) => {
  const { token } = await app.signIn({ profile })
  const centre = await app.open(TASKS)
  await press(centre, '去签到')
  await press(app.layer, '立即签到')
  await expect(app.toast('签到成功')).toBeVisible()
  await expect(centre.getByRole('button', { name: '已签到' })).toBeVisible()
  // The account starts without coins, so the balance equals the reward.
  expect(await coinsOf(app, token)).toBe(1)
})

test('coins are credited and shown as claimed even if the reply was lost', async ({ app, page }) => {
  // The word task is already done today but not yet claimed, so the centre offers its claim button
  // at once.
  const { token } = await app.signIn({ profile, tasks: { day: today(), daily: { WORD_STUDY: 1 }, once: {} } })
  const centre = await app.open(TASKS)
  // Set up before the tap, so that it is the reply to this claim that gets lost. The app has to
  // find out that the coins were credited, and the balance of 5 shows that they were credited only
  // once.
  await loseNextReply(page, 'completeTask')
  await press(centre, '领取')
  await expect(app.toast('领取成功')).toBeVisible()
  await expect(centre.getByRole('button', { name: '已领取' })).toBeVisible()
  expect(await coinsOf(app, token)).toBe(5)
})
