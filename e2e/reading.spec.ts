/*
 * Checks the reading exercises: the quiz, the translation of an article, the wrong-question book,
 * the export as a PDF, and what the screens do with empty data. The expected texts and right
 * answers come from the back-end's own article, so a change of that article carries over to the
 * tests. Many tests cut the connection, lose replies, or reload the page in the middle of the
 * work, then check that nothing is lost or counted twice. Routes are set just before the step they
 * should affect, and lifted where the app must recover.
 */
import { readFile } from 'node:fs/promises'
import type { Route } from '@playwright/test'
import dayjs from 'dayjs'
import { articleById, sentencesOf } from '../backend/content/articles'
import type { WrongQuestionQuery } from '../src/api/aiReading'
import { expect, test, type App } from './app'
import { loseReplies } from './network'

const GUIDE = 'pkg-study/reading-guide/index'
const HUB = 'ai-reading/introduction'
const QUIZ = 'pkg-study/reading-comprehension/index'
const RESULT = 'pkg-study/yueduloder/index'
const BOOK = 'pkg-extra/cuotiji/index'
const TRANSLATION = 'ai-reading/article-translation'
const COMPARISON = 'ai-reading/comparison'

const ID = 41010011
/**
 * Throughout, this one article supplies the questions, sentences and titles that the screens are
 * compared with.
 */
const ARTICLE = articleById(ID)!

async function signIn(app: App) {
  // The chosen textbook is stored on the phone before the sign-in, and is the same one as in the
  // account.
  await app.store({ booklist: { bookId: 4101 } })
  return app.signIn({ bookId: 4101, shelf: [4101] })
}

const press = (app: App, route: string, name: string) => app.page(route).getByRole('button', { name, exact: true }).click()

/** Answers all reading questions from the index `from` on correctly, and submits them. */
async function answerFrom(app: App, from: number) {
  const quiz = app.page(QUIZ)
  for (const { title, options, answer } of ARTICLE.readingQuestions.slice(from)) {
    await expect(quiz.getByText(title)).toBeVisible()
    await expect(quiz.getByText('题目解析'), 'the explanation is hidden until the child has answered').toBeHidden()
    await quiz.getByRole('button', { name: options[answer - 1] }).click()
    await quiz.getByRole('button', { name: /下一题|完成答题/ }).click()
  }
}

/** Hides and shows the app, as when the child looks at another app. */
async function glanceAway(app: App) {
  await app.setHidden(true)
  await app.setHidden(false)
}

test('a child does a quiz with one mistake, and later clears the wrong question', async ({ app, page }) => {
  test.slow()
  const { token } = await signIn(app)
  const guide = await app.open(GUIDE)
  await press(app, GUIDE, '开始阅读训练')
  await expect(app.toast('请选择单元')).toBeVisible()
  await guide.getByRole('checkbox', { name: 'Unit 1' }).click()
  await press(app, GUIDE, '开始阅读训练')
  await app.page('ai-reading/index').getByRole('button', { name: ARTICLE.englishTitle }).click()
  await press(app, HUB, '阅读练习')

  const quiz = app.page(QUIZ)
  await press(app, QUIZ, '下一题')
  await expect(app.toast('请先答题哦~')).toBeVisible()
  await quiz.getByRole('button', { name: 'A dog.' }).click()
  // The second tap comes after the question is answered. The first choice, A, has to stand.
  await quiz.getByRole('button', { name: 'A cat.' }).click()
  await expect(quiz).toContainText(/我的答案：\s*A\s*正确答案：\s*B.*题目解析/)
  await press(app, QUIZ, '下一题')
  // The first question is already answered wrongly, so four of the five are right: 80% and 4
  // coins.
  await answerFrom(app, 1)

  const result = app.page(RESULT)
  await expect(result).toContainText(/恭喜你在本单元阅读练习关卡中获得\s*4\s*个学币/)
  await expect(result.getByRole('img', { name: '正确率' }).locator('svg')).toContainText('80%')
  await press(app, RESULT, '查看解析')
  await expect(app.page(QUIZ)).toContainText(/查看解析.*我的答案：\s*A/)
  await press(app, QUIZ, '返回')
  await press(app, RESULT, '返回阅读训练')
  await press(app, HUB, '返回')
  await press(app, 'ai-reading/index', '返回')
  await press(app, GUIDE, '错题集')

  const book = app.page(BOOK)
  // Of the options, only the one that the child chose wrongly has the picture for a mistake.
  await expect(book.getByRole('listitem').filter({ has: page.getByAltText('错误') })).toHaveText('A. A dog.')
  await expect(book.getByRole('button', { name: '清理句型分析' })).toBeDisabled()
  await expect(book.getByText('查看解析')).toHaveCount(0)
  await press(app, BOOK, '展开')
  await press(app, BOOK, '清理阅读练习')
  // To clear the entry, the whole quiz is done again, this time without a mistake.
  await answerFrom(app, 0)
  // The second quiz of the day gives no coins, which the last check confirms with the account on
  // the server.
  await expect(result).toContainText('本模块每天仅可获得一次学币')
  await press(app, RESULT, '返回错题集')
  await expect(book.getByText('已清理')).toBeVisible()
  await expect(book.getByRole('button', { name: '展开' })).toBeVisible()
  await press(app, BOOK, '查看解析')
  await expect(book.getByText(ARTICLE.readingQuestions[0]!.explanation)).toBeVisible()

  // Asks the server directly, because the screen could show a number that was never stored.
  const me = await page.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: token } })
  expect(await me.json()).toMatchObject({ data: { integral: 4 } })
})

test('a quiz whose replies are lost counts once, and shows its coins', async ({ app, page }) => {
  await signIn(app)
  const sent: unknown[] = []
  page.on('request', (request) => request.url().endsWith('/aiQuestionSubmit') && sent.push(request.postDataJSON()))
  // The requests arrive, but the app doesn't learn of it and has to send its work again.
  const restoreReplies = await loseReplies(page, 'aiQuestionSubmit')
  const quiz = await app.open(`${QUIZ}?mode=readingQuestions&id=${ID}`)
  await answerFrom(app, 0)
  const again = quiz.getByRole('button', { name: '重新提交' })
  await expect(again).toBeVisible()
  restoreReplies()
  // A double tap on the button may send only one more request.
  await again.dblclick()
  await expect(app.page(RESULT)).toContainText(/恭喜你.*5\s*个学币/)
  // Counts the attempts without a reply together with the successful one.
  expect(sent).toHaveLength(5)
  // As text, all requests are equal, so a repetition can't be taken for a different quiz.
  expect(new Set(sent.map((work) => JSON.stringify(work))).size).toBe(1)
  expect(sent[0]).toMatchObject({ aiReadingId: ID, categoryType: 1, number: 5, num: 5, wrongQuestion: 0, bookId: 4101 })
})

test('a quiz finished offline is submitted when the phone is online again, even if the child has left it', async ({ app, page }) => {
  await signIn(app)
  await app.open(`${HUB}?id=${ID}`)
  await press(app, HUB, '阅读练习')
  // The questions must have loaded before the connection is cut, or there would be nothing to
  // answer.
  await expect(app.page(QUIZ).getByText(ARTICLE.readingQuestions[0]!.title)).toBeVisible()
  await page.route('**/oku-api/**', (route) => route.abort())
  await answerFrom(app, 0)
  await expect(app.page(QUIZ)).toContainText('都做完啦')
  await press(app, QUIZ, '返回')
  // Nothing is pressed from here on: the app has to submit the finished quiz by itself, though its
  // screen is closed.
  await page.unroute('**/oku-api/**')
  await expect(app.toast('阅读练习提交成功')).toBeVisible()
})

test('a quiz without questions opens the article instead, which shows its key words even without sentences', async ({ app, page }) => {
  await signIn(app)
  const data = { sentenceQuestions: [], wordList: ['zoo'] }
  await page.route('**/getAiQuestion*', (route) => route.fulfill({ json: { code: 0, data } }))
  await app.open(`${QUIZ}?mode=sentenceQuestions&id=${ID}`)
  // The quiz sends the child on without a tap, and keeps the id of the article.
  await expect(page).toHaveURL(`/#/${HUB}?id=${ID}`)
  await expect(app.page(HUB).getByRole('button', { name: 'zoo' })).toBeVisible()
})

test('an article list that failed to load can be reloaded', async ({ app, page }) => {
  await signIn(app)
  // Only the first request for the list fails, so the retry gets the real articles.
  await page.route('**/getAiReadingArticles', (route) => route.abort(), { times: 1 })
  const guide = await app.open(GUIDE)
  await guide.getByRole('checkbox', { name: 'Unit 2' }).click()
  await press(app, GUIDE, '开始阅读训练')
  const list = app.page('ai-reading/index')
  await list.getByRole('button', { name: '点击重试' }).click()
  await expect(list).toContainText('已加载全部')
})

test('the guide shows the textbook that was chosen from it', async ({ app }) => {
  await signIn(app)
  const guide = await app.open(GUIDE)
  await guide.getByRole('checkbox', { name: 'Unit 1' }).click()
  await press(app, GUIDE, '切换教材')
  await app.page('pkg-extra/textbook/index').getByRole('button', { name: '选择教材' }).nth(1).click()
  await expect(guide).toContainText('三年级下册')
  // The unit was ticked for the previous textbook, so the choice must not carry over to the new
  // one.
  await expect(guide.getByRole('checkbox', { name: 'Unit 1 At the zoo' })).not.toBeChecked()
})

test('the wrong-question book loads page by page, keeps rows unfolded, filters, and reloads when pulled', async ({ app, page }) => {
  await signIn(app)
  const asked: WrongQuestionQuery[] = []
  let offline = false
  // Plays the server with pages of ten rows. Without a filter there are 15, so page 2 is
  // `slice(10, 20)` with the ids 10 to 14; with the status 1 there is a single row. Queries are
  // recorded even while `offline` aborts them.
  await page.route('**/searchAiWrongQuestionPage', (route) => {
    const query = route.request().postDataJSON() as WrongQuestionQuery
    asked.push(query)
    const all = Array.from({ length: query.status === 1 ? 1 : 15 }, (_, id) => ({ id, englishTitle: `Story ${id}`, clearStatus: 1 }))
    const data = { list: all.slice(query.pageNum * 10 - 10, query.pageNum * 10), total: all.length }
    return offline ? route.abort() : route.fulfill({ json: { code: 0, data } })
  })
  const book = await app.open(BOOK)
  const rows = book.getByRole('article')
  // `top` is handed over as an argument, because the function runs in the page and can't see
  // variables of the test.
  const scrollTo = (top: number) => book.locator('.list-box').evaluate((area, top) => area.scrollTo({ top }), top)
  await expect(rows).toHaveCount(10)

  offline = true
  await scrollTo(1e5)
  await expect(app.toast('网络错误')).toBeVisible()
  offline = false
  // Playwright scrolls the row into view before the click. This leaves the end of the list, so the
  // next scroll can reach it again and ask for the page that failed.
  await rows.first().click()
  await scrollTo(1e5)
  await expect(rows).toHaveCount(15)
  await expect(book.getByText('没有更多数据了')).toBeAttached()

  await rows.last().getByRole('button', { name: '展开' }).click()
  const known = asked.length
  await glanceAway(app)
  // Both loaded pages are fetched again, in order and once each; reloading only the first would
  // cut the list to ten rows.
  await expect.poll(() => asked.slice(known).map(({ pageNum }) => pageNum)).toEqual([1, 2])
  await expect(rows.last().getByRole('button', { name: '收起' })).toBeInViewport()

  await press(app, BOOK, '全部')
  await app.layer.getByText('已清理').click()
  await app.layer.getByRole('button', { name: '确定' }).click()
  await expect(rows).toHaveCount(1)

  await press(app, BOOK, '请选择日期')
  const today = app.layer.getByRole('gridcell', { name: '今天' })
  await today.click()
  // The first tap sets the start of the period and the second its end, here on the same day.
  await today.click()
  await expect(today).toContainText('开始/结束')
  await app.layer.getByRole('button', { name: '确认' }).click()
  const day = dayjs().format('YYYY-MM-DD')
  // The new date keeps the status chosen before, and the list begins again at page 1.
  await expect.poll(() => asked.at(-1)).toMatchObject({ bookId: 4101, pageNum: 1, status: 1, startDate: day, endDate: day })

  const before = asked.length
  offline = true
  await page.mouse.move(200, 200)
  await page.mouse.down()
  await page.mouse.move(200, 400, { steps: 4 })
  await page.mouse.up()
  // Pulling asks once, and the failure must neither leave the sign for loading nor remove the row.
  await expect.poll(() => asked.length).toBe(before + 1)
  await expect(book.locator('.refreshing')).toHaveCount(0)
  await expect(rows).toHaveCount(1)
})

test('a translation is kept despite a lost connection and a restart, and can be compared and repeated', async ({ app, page }) => {
  test.slow()
  await signIn(app)
  await app.open(`${HUB}?id=${ID}`)
  await press(app, HUB, '文章翻译')
  const screen = app.page(TRANSLATION)
  const field = screen.getByRole('textbox')
  const sentences = sentencesOf(ARTICLE)
  await expect(screen).toContainText(sentences[0]!.english)
  // Blanks alone don't count as a translation.
  await field.fill('  ')
  await press(app, TRANSLATION, '提交')
  await expect(app.toast('请输入翻译内容')).toBeVisible()

  // Translations can't reach the server from here until the route is lifted near the end.
  await page.route('**/aiSentenceTranslateOut', (route) => route.abort())
  // `%` and `&` have a meaning in addresses, so the text shows whether it survives unchanged on
  // its way between screens.
  await field.fill('100% 是猫 & 狗')
  await press(app, TRANSLATION, '提交')
  await expect(screen).toContainText(sentences[0]!.chinese)
  await glanceAway(app)
  // After the first sentence was submitted, coming back to the app leads on to the second.
  await expect(screen).toContainText(sentences[1]!.english)
  await field.fill('写了一半')
  await press(app, TRANSLATION, '返回')
  await page.reload()
  await press(app, HUB, '文章翻译')
  // The draft was never submitted, and still outlasts both leaving the screen and the reload.
  await expect(field).toHaveValue('写了一半')

  // The first sentence is done, and the fill replaces the draft of the second.
  for (const sentence of sentences.slice(1)) {
    await field.fill(sentence.chinese)
    await press(app, TRANSLATION, '提交')
    // After the last sentence, coming back must leave the button in place, as it leads to the
    // comparison.
    if (sentence === sentences.at(-1)) await glanceAway(app)
    await press(app, TRANSLATION, '下一句')
  }
  const firstRow = app.page(COMPARISON).getByRole('listitem').first()
  await expect(firstRow).toContainText('100% 是猫 & 狗')
  // In the first round the connection is still cut, so the comparison has to come from what the
  // phone has kept. In the second, the translations can be sent.
  for (const isOnline of [false, true]) {
    if (isOnline) await page.unroute('**/aiSentenceTranslateOut')
    await press(app, COMPARISON, '返回')
    await expect(app.page(HUB)).toBeVisible()
    // After the reload, the page can't show data from before the translation.
    await page.reload()
    await expect(app.page(HUB)).toContainText('单词数')
    // The button that opened the empty translation before now leads to the comparison.
    await press(app, HUB, '文章翻译')
    await expect(firstRow).toContainText('100% 是猫 & 狗')
  }

  await press(app, COMPARISON, '重新翻译')
  await expect(screen).toContainText(sentences[0]!.english)
  await expect(field).toHaveValue('')
})

test('text typed before the article has loaded is added to the saved draft', async ({ app, page }) => {
  await signIn(app)
  const field = (await app.open(`${TRANSLATION}?id=${ID}`)).getByRole('textbox')
  await expect(app.page(TRANSLATION)).toContainText(sentencesOf(ARTICLE)[0]!.english)
  await field.fill('这是')
  const asked: Route[] = []
  // Holds the request for the article back, so that the child can type while it is loading.
  await page.route('**/getAiQuestion*', (route) => void asked.push(route))
  await page.reload()
  await field.fill('猫')
  // `asked[0]` exists only once the request has been made.
  await expect.poll(() => asked.length).toBe(1)
  await asked[0]!.continue()
  // The saved text comes first and the new text follows; neither may replace the other.
  await expect(field).toHaveValue('这是猫')
})

test('the questions are exported as a PDF; the answer to an expired login is not saved as a PDF', async ({ app, page }) => {
  await signIn(app)
  await app.open(`${HUB}?id=${ID}`)
  // This reply is JSON in place of a file, and is given once, so the second attempt exports the
  // real document.
  await page.route('**/aiQuestionPdf*', (route) => route.fulfill({ json: { code: 2008, msg: '登录已过期' } }), { times: 1 })
  await press(app, HUB, '打印')
  await expect(app.toast('导出失败')).toBeVisible()

  await press(app, HUB, '打印')
  await expect(app.layer.getByText('Lumetta AI阅读-《Where Is Mimi?》.pdf')).toBeVisible({ timeout: 30_000 })
  // The wait begins before the tap that starts the download, and is awaited after it.
  const download = page.waitForEvent('download')
  await app.layer.getByRole('button', { name: '打开PDF' }).click()
  expect((await download).suggestedFilename()).toMatch(/^article_\d+\.pdf$/)
  // The first five bytes identify a PDF whatever the name of the file.
  expect((await readFile(await (await download).path())).subarray(0, 5).toString()).toBe('%PDF-')
})

const EMPTY_ARTICLE = { id: ID, paragraphs: [] }
// Each row has a route, the empty data for its first request, and a text that appears only after
// real data have loaded. Both `null` and an article without paragraphs must count as empty.
for (const [route, data, text] of [
  [`${HUB}?id=${ID}`, null, ARTICLE.englishTitle],
  [`ai-reading/article?id=${ID}`, EMPTY_ARTICLE, ARTICLE.englishTitle],
  [`${TRANSLATION}?id=${ID}`, EMPTY_ARTICLE, sentencesOf(ARTICLE)[0]!.english],
  [`${QUIZ}?mode=readingQuestions&id=${ID}`, EMPTY_ARTICLE, ARTICLE.readingQuestions[0]!.title],
] as const) {
  test(`${route} offers a retry if the article is empty`, async ({ app, page }) => {
    await signIn(app)
    // The retry is not intercepted, so it gets the full article.
    await page.route('**/getAiQuestion*', (request) => request.fulfill({ json: { code: 0, data } }), { times: 1 })
    const screen = await app.open(route)
    await screen.getByRole('button', { name: '点击重试' }).click()
    await expect(screen).toContainText(text)
    await expect(screen).not.toContainText('点击重试')
  })
}

for (const route of [QUIZ, 'ai-reading/example']) {
  test(`${route} without parameters shows a button to go back`, async ({ app }) => {
    await signIn(app)
    // The screen gets no id to load, and was opened directly, so going back has to end on the
    // start page.
    await app.open(route)
    await press(app, route, '返回上一页')
    await expect(app.page('pages/index/index')).toBeVisible()
  })
}
