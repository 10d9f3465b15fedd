/*
 * Plays the sentence exercise from the level map to the builder, where a child taps word blocks
 * into order. Expected texts come from the backend's own content, so the tests follow it when it
 * changes. The chosen textbook exists both in the phone's `booklist` and in the account on the
 * server, and some tests make the two disagree. Others hold, drop or shorten replies to reach the
 * moments between finishing a level and having it confirmed.
 */
import type { Route } from '@playwright/test'
import type { TextSentenceList } from '../src/api/sentence'
import { bookById } from '../backend/content'
import { sentenceTextsOf } from '../backend/content/sentences'
import { joinedRecordingOf } from '../backend/media/joined'
import { expect, test, type App } from './app'
import { loseReplies, prepareMedia } from './network'

const MAP = 'pkg-study/juzilearning/index'
const BUILDER = 'pkg-study/sentence-builder/index'
const BOOK = { bookId: 4101, editionName: '彩虹版', gradeName: '三年级上册' }
/**
 * Takes the first text of the book. If there is none, the destructuring throws while the tests are
 * being loaded, before one of them runs.
 */
const { sentences } = sentenceTextsOf(bookById(BOOK.bookId)!)[0]!

/**
 * Keeps letters, digits and apostrophes and drops other punctuation: "It's a cat." becomes It's,
 * a, cat.
 */
const wordsOf = (index: number) => sentences[index]!.english.match(/[\w']+/g)!

async function pick(app: App, words: string[]) {
  const pool = app.page(BUILDER).getByRole('group', { name: '单词块' })
  // A sentence can contain the same word twice. Used blocks are excluded, so the second tap takes
  // the block that is left, and `first` settles which of several equal ones is tapped.
  for (const word of words) await pool.locator('button:not(.placed, .disappearing)').getByText(word, { exact: true }).first().click()
}

async function build(app: App, index: number) {
  // Waits for the translation of this sentence, since otherwise the taps could still hit the
  // blocks of the previous one.
  await expect(app.page(BUILDER).getByText(sentences[index]!.chinese)).toBeVisible()
  await pick(app, wordsOf(index))
}

test('a child builds the sentences of a level, leaves, continues later and finishes it', async ({ app, page }) => {
  // Triples the time limit, because the test sits through a recording and builds a whole level.
  test.slow()
  await prepareMedia(page, joinedRecordingOf(sentences.map(({ english }) => english)).path)
  await app.signIn({ bookId: BOOK.bookId })
  await app.store({ booklist: BOOK })
  const map = await app.open(MAP)
  await map.getByRole('button', { name: '2 未解锁' }).click()
  await expect(app.toast('请先完成上一关')).toBeVisible()
  await map.getByRole('button', { name: '开始闯关' }).click()

  const builder = app.page(BUILDER)
  // Nothing is tapped between these two checks: the sentence must start playing by itself, and the
  // button must change back when it ends.
  await expect(builder.getByRole('button', { name: '正在播放' })).toBeVisible()
  await expect(builder.getByRole('button', { name: '播放句子' })).toBeVisible()

  // All words in reverse order fill the sentence wrongly, which must bring up the answer.
  await pick(app, wordsOf(0).toReversed())
  const answer = app.layer.getByRole('dialog', { name: '查看答案' })
  await expect(answer).toContainText(sentences[0]!.english)
  // The button is found without a name, which works only while the dialog has a single one; a
  // click that matches several fails.
  await answer.getByRole('button').click()
  await builder.getByRole('button', { name: '查看答案' }).click()
  await answer.getByRole('button').click()
  await expect(builder.getByRole('button', { name: '查看答案' })).toBeVisible()
  await pick(app, wordsOf(0).slice(1, 2))
  // Takes the misplaced second word back. If it stayed, the sentence built next would begin with a
  // slot already filled.
  await builder.locator('.filled').click()
  for (const index of [0, 1]) await build(app, index)
  await expect(builder.getByText(sentences[2]!.chinese)).toBeVisible()

  await builder.getByRole('button', { name: '返回' }).click()
  await map.getByRole('button', { name: '开始闯关' }).click()
  const restoreReplies = await loseReplies(page, 'conjunctionsSubmit')
  // Starts at the third sentence, the one on screen when the child left. `build` waits for its
  // translation, so a level that began again from the start would fail here.
  for (let index = 2; index < sentences.length; index++) await build(app, index)
  const again = builder.getByRole('button', { name: '重新提交' })
  await expect(again).toBeVisible()
  restoreReplies()
  await again.click()

  const cleared = app.layer.getByRole('dialog', { name: '你真棒!' })
  // The level was submitted twice, but the reward is still expected to be 6.
  await expect(cleared).toContainText(/连词成句关卡中获得\s*6\s*学币.*Unit 1 Pets at home/)
  await cleared.getByRole('button', { name: '确定' }).click()
  await expect(map.getByRole('button', { name: '1 3颗星' })).toBeVisible()
  // Level 2 was locked at the beginning; showing 0 stars means that it is now open.
  await expect(map.getByRole('button', { name: '2 0颗星' })).toBeVisible()
})

test('a level continues after a restart, even if another phone has chosen another textbook', async ({ app, page }) => {
  await app.signIn({ bookId: BOOK.bookId })
  const map = await app.open(MAP)
  await map.getByRole('button', { name: '1 0颗星' }).click()
  await expect(app.page(BUILDER)).toBeVisible()
  // Changes the stored textbook while the level is open, so after reloading, the level must be
  // restored from something other than `booklist`.
  await app.store({ booklist: { bookId: 4102 } })
  await page.reload()
  await build(app, 0)
  await expect(app.page(BUILDER).getByText(sentences[1]!.chinese)).toBeVisible()
})

test('for a textbook without sentences, the map shows a message and closes', async ({ app }) => {
  await app.signIn({ bookId: 9000 })
  await app.store({ booklist: { bookId: 9000 } })
  await app.open(MAP)
  await expect(app.toast('该书本无句子学习内容，请切换其它模块学习')).toBeVisible()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('the map stays open if the textbook on the phone has no sentences, but the current one on the server has', async ({ app, page }) => {
  // Installed before the page loads, so that the page's timers run on a clock the test can move
  // forward.
  await page.clock.install()
  await app.signIn({ bookId: BOOK.bookId })
  await app.store({ booklist: { bookId: 9000 } })
  // Resolves with the route itself and does not answer it. The request hangs until the test
  // continues it, which fixes the order: first the message, then the server's textbook.
  const question = new Promise<Route>((resolve) => void page.route('**/selectBookStudy', resolve, { times: 1 }))
  const map = await app.open(MAP)
  await expect(app.toast('该书本无句子学习内容')).toBeVisible()
  await (await question).continue()
  await expect(map.getByRole('button', { name: /^1 / })).toBeVisible()
  // Skips two seconds, so that a closing planned together with the message would happen before the
  // next tap.
  await page.clock.runFor(2000)
  await map.getByRole('button', { name: '开始闯关' }).click()
  await expect(app.page(BUILDER)).toBeVisible()
})

test('while the levels are loading, the start button shows a message', async ({ app, page }) => {
  await app.signIn()
  await app.store({ booklist: BOOK })
  // A handler that does nothing leaves the request pending, which keeps the map loading for the
  // whole test.
  await page.route('**/findUnitTestVO?*', () => {})
  const map = await app.open(MAP)
  await map.getByRole('button', { name: '开始闯关' }).click()
  await expect(app.toast('暂无进行中的关卡')).toBeVisible()
})

test('levels that failed to load can be reloaded, and the map opens at the first one', async ({ app, page }) => {
  await app.signIn({ bookId: BOOK.bookId })
  await app.store({ booklist: BOOK })
  // Only the first request fails, so the retry reaches the server.
  await page.route('**/findUnitTestVO?*', (request) => request.abort(), { times: 1 })
  const map = await app.open(MAP)
  await map.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect(map.getByRole('button', { name: /^1 / })).toBeInViewport()
})

test('a level that was left before the reply came counts as finished, and starts again from the first sentence', async ({ app, page }) => {
  await page.route('**/findTextSentenceList?*', async (route) => {
    const reply = await route.fetch()
    const { data, ...envelope } = (await reply.json()) as { data: TextSentenceList }
    // Keeps the real reply and its envelope but cuts the list to two sentences, so the level ends
    // after sentences 0 and 1.
    await route.fulfill({ response: reply, json: { ...envelope, data: { ...data, list: data.list.slice(0, 2) } } })
  })
  await app.signIn({ bookId: BOOK.bookId })
  await app.store({ booklist: BOOK })
  const map = await app.open(MAP)
  await expect(map.getByRole('button', { name: /^1 / })).toBeVisible()
  await map.getByRole('button', { name: '开始闯关' }).click()
  const restoreReplies = await loseReplies(page, 'conjunctionsSubmit')
  for (const index of [0, 1]) await build(app, index)
  const builder = app.page(BUILDER)
  await expect(builder.getByText('都做完啦，正在提交')).toBeVisible()
  await builder.getByRole('button', { name: '返回' }).click()
  await expect(map).toBeVisible()
  // Replies get through again only after the child is back on the map, so the message of success
  // must appear there and not in the exercise.
  restoreReplies()
  await expect(app.toast('句子关卡提交成功')).toBeVisible()
  const level = map.getByRole('button', { name: '1 3颗星' })
  await level.click()
  // An unfinished level continues where it stopped, but a finished one must open at sentence 0.
  await expect(builder.getByText(sentences[0]!.chinese)).toBeVisible()
})

test('without a level, the exercise shows a message and a button to go back', async ({ app }) => {
  await app.signIn()
  const builder = await app.open(BUILDER)
  await expect(builder.getByText('还没有选择句子关卡')).toBeVisible()
  await builder.getByRole('button', { name: '返回上一页' }).click()
  await expect(app.page('pages/index/index')).toBeVisible()
})
