/*
 * Plays the two word games from the level map, one by matching words with meanings and one by
 * reading words aloud, and checks the coins on the screen and on the server. Each test starts with
 * openGame, which signs in a child and returns the steps of a game as functions that share one map
 * page and one token. A round runs from play to goBack, which returns to the map so that another
 * round can follow. The tests also cover two windows side by side, doubled speech messages and a
 * lost reply.
 */
import type { WordGroupSession, WordPronunciation } from '../src/api/wordGroupRecord'
import { App, expect, test, waitForSpeechService } from './app'
import { loseReplies } from './network'
import { wordsOfLevel } from './study'

const BOOK = 4101
const GROUP = 410100101
const MAP = 'pkg-study/wordlearning/index'

/** Signs in a child with a finished level, from which the game can be opened on the level map. */
async function openGame(app: App, name: string, route: string) {
  const { browser: page } = app
  const finished = { groupId: GROUP, lastGroupId: null, groups: { [GROUP]: { isFinish: true, star: 3 } }, units: {} }
  const { id, token } = await app.signIn({ books: { [BOOK]: finished }, bookId: BOOK, profile: { updateStatus: 1 } })
  await app.store({ booklist: { bookId: BOOK } })
  const map = await app.open(MAP)

  /** Opens the first page of the game. Returns its start button. */
  async function openIntro() {
    await map.locator(`#group-${GROUP}`).click()
    await app.layer.getByRole('button', { name }).click()
    const start = app.page(`${route}/xiaoxiaole`).getByRole('button', { name: '开始游戏' })
    await expect(start).toBeVisible()
    return start
  }

  // Returns the words in the app's own order, taken from its storage. They are read only once the
  // game page is visible, as the level must have been stored by then.
  async function play() {
    await (await openIntro()).click()
    const game = app.page(`${route}/lianliankan`)
    await expect(game).toBeVisible()
    const stored = await page.evaluate(() => localStorage.wordrecall as string)
    return { game, words: (JSON.parse(stored) as WordGroupSession).wordPronunciationVoList }
  }

  // Asks the server for the balance, so the check does not rely on what the dialog shows.
  async function coins() {
    const reply = await page.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: token } })
    return ((await reply.json()) as { data: { integral: number } }).data.integral
  }

  const complete = app.layer.getByRole('dialog', { name: '温馨提示' })
  // Waits until the dialog is gone, as it would otherwise still cover the map when the next round
  // taps a level.
  async function goBack() {
    await complete.getByRole('button', { name: '返回' }).click()
    await expect(map).toBeVisible()
    await expect(complete).toBeHidden()
  }
  return { id, openIntro, play, coins, complete, goBack }
}

test('a child matches words and meanings, once wrongly, until the board is empty', async ({ app }) => {
  const { play, coins, complete, goBack } = await openGame(app, '单词消消乐', 'pkg-study/xiaoxiaole')
  const { game, words } = await play()
  // The name includes the state of the card, which reads "waiting to be matched". A card counts as
  // hidden once no card has this exact name, whether it left the board or changed its state.
  const card = (text: string) => game.getByRole('button', { name: `${text} 等待连线`, exact: true })
  const meaningOf = (word: WordPronunciation) => word.wordParaphraseVoList[0]!.paraphrase
  const [first, second] = words as [WordPronunciation, WordPronunciation]

  await card(first.name).click()
  await expect(app.toast(first.name)).toBeVisible()
  await expect(card(first.name)).toHaveAttribute('aria-pressed', 'true')
  await card(meaningOf(second)).click()
  await expect(app.toast('配对错误！')).toBeVisible()
  // The wrong pair must also clear the selection. The loop below starts with the first word again
  // and relies on nothing being selected.
  await expect(card(first.name)).toHaveAttribute('aria-pressed', 'false')

  // Each meaning must be unique on the board, because Playwright refuses to click a name that fits
  // two cards.
  for (const word of words) {
    await card(word.name).click()
    await card(meaningOf(word)).click()
    await expect(card(word.name)).toBeHidden()
    await expect(card(meaningOf(word))).toBeHidden()
  }
  await expect(complete).toContainText('+6')
  expect(await coins()).toBe(6)
  await goBack()
})

test('two windows each keep the level that was opened in them', async ({ app, context }) => {
  const { openIntro } = await openGame(app, '单词消消乐', 'pkg-study/xiaoxiaole')
  const start = await openIntro()
  const [first] = await wordsOfLevel(app)
  // Pages of one context share their local storage. The second window opens level 1-2 there, yet
  // the first must keep its own words, even after a reload.
  const other = new App(await context.newPage(), app.phone)
  await (await other.open(MAP)).getByRole('button', { name: /^1-2/ }).click()
  await expect(other.page('pkg-study/analysis/index')).toBeVisible()

  await start.click()
  const game = app.page('pkg-study/xiaoxiaole/lianliankan')
  await expect(game.getByText(first!.name, { exact: true })).toBeVisible()
  await app.browser.reload()
  await expect(game.getByText(first!.name, { exact: true })).toBeVisible()
})

test('a child reads words aloud until each is cleared or has no tries left, and gets coins once a day', async ({ app, page }) => {
  test.slow()
  // Shortens the level to two words.
  await page.route('**/wordUp?*', async (route) => {
    // Fetches the real reply and replaces only its word list, so the rest of the level reaches the
    // app unchanged.
    const reply = await route.fetch()
    const { data, ...envelope } = (await reply.json()) as { data: WordGroupSession }
    const wordPronunciationVoList = data.wordPronunciationVoList.slice(0, 2)
    await route.fulfill({ response: reply, json: { ...envelope, data: { ...data, wordPronunciationVoList } } })
  })
  // Every score arrives twice, but must count once.
  await page.routeWebSocket(/\/ws\?/, (socket) => {
    // Only messages from the server are handled here. Playwright passes those of the page on by
    // itself.
    socket.connectToServer().onMessage((message) => {
      socket.send(message)
      socket.send(message)
    })
  })
  const { id, play, coins, complete, goBack } = await openGame(app, '语音消消乐', 'pkg-study/soundxiaoxiaole')

  // The second round is played on the same day and must bring nothing, so the balance is 6 after
  // both.
  for (const reward of ['+6', '']) {
    const { game, words } = await play()
    const [first, ...others] = words as [WordPronunciation, ...WordPronunciation[]]
    // The first word uses up its three tries with 89, 0 and 60, and the second is cleared at once
    // with 90. That makes four readings in a round.
    const scores = [...[89, 0, 60].map((score) => ({ text: first.name, score })), ...others.map(({ name }) => ({ text: name, score: 90 }))]
    await page.request.post('/test/speech', { data: { parent: id, answers: scores } })
    // The server counts the first game, but its reply is lost.
    const restoreReplies = reward && (await loseReplies(page, 'gameSubmit'))

    for (const { text, score } of scores) {
      const card = game.getByRole('region', { name: text, exact: true })
      await waitForSpeechService(page)
      await card.getByRole('button', { name: '跟读' }).click()
      await card.getByRole('button', { name: '读完了' }).click()
      await expect(app.toast(`得分：${score}`)).toBeVisible()
    }
    // In the second round reward is empty, so restoreReplies is empty too and this block is
    // skipped. In the first, the level is submitted twice but must be paid once.
    if (restoreReplies) {
      const again = game.getByRole('button', { name: '重新提交' })
      await expect(again).toBeVisible()
      restoreReplies()
      await again.click()
    }
    await expect(complete).toContainText('恭喜！你已经完成所有单词')
    if (reward) await expect(complete).toContainText(reward)
    else await expect(complete).not.toContainText('学币')
    expect(await coins()).toBe(6)
    await goBack()
  }
})
