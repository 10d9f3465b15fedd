/*
 * Drives the pages around the battles in a real browser: the season's settlement and ranking, the
 * battle home page, the result of a finished battle and the notebook of wrong words. Accounts come
 * from `app.signIn`, while `latestBattle` asks the server directly for a battle that a result page
 * can show. Handlers that lose, abort or change replies are installed before the step that sends
 * the request. Locators such as `home`, `own` and `listed` are looked up anew at each check, so
 * they stay usable after navigation and reloads.
 */
import type { PkUserRecord } from '../src/api/pk'
import type { Paged } from '../src/api/records'
import type { WordMistakes } from '../src/api/wordGroupRecord'
import { today } from '../backend/rules/ledger'
import { expect, test, type App } from './app'
import { loseNextReply } from './network'
import { LessonOnScreen, LEVEL, wordsOfLevel } from './study'

/** Returns the latest battle of a demo parent, which they have won. `roomNo` is encoded for a URL. */
async function latestBattle({ browser, phone }: App) {
  const signedIn = await browser.request.post('/test/parent', { data: { phone, demo: true } })
  const { id, token } = (await signedIn.json()) as { id: number; token: string }
  const reply = await browser.request.get('/oku-api/pk/getPkUserRecord', { headers: { authorization: token } })
  const [battle] = ((await reply.json()) as { data: PkUserRecord }).data.pkRooms
  return { userId: id, roomNo: encodeURIComponent(battle!.id) }
}

test('shows the result of the last season once, then the ranking and the records of the new season', async ({ app, page }) => {
  await app.signIn({ demo: true })
  // Must be set before the page opens, so that it catches the first `settleRank` request whenever
  // that is sent. Despite the lost reply, the new season has to appear and the dialog has to go
  // away.
  await loseNextReply(page, 'settleRank')
  const home = await app.open('pk/index')
  const settlement = app.layer.getByRole('dialog', { name: '赛季结算' })
  await expect(settlement).toContainText(/共对战\s*\d+\s*局/)
  await settlement.getByRole('button', { name: '开启新赛季' }).dblclick()
  await expect(home.getByText(`${new Date().getMonth() + 1}月赛季`)).toBeVisible()
  await expect(home.getByRole('button', { name: /快速对战\s*\(2\/10\)/ })).toBeVisible()
  // Comes after the checks of the new season, because a hidden dialog proves little while the page
  // is still updating.
  await expect(settlement).toBeHidden()

  await home.getByRole('button', { name: '排行榜' }).click()
  const ranking = app.page('pk/rank')
  const own = ranking.locator('footer')
  // Waits for a score of two or more digits, so "10分" passes but "0分" doesn't. `innerText` below
  // reads only once and would otherwise pick up a score that hasn't loaded.
  await expect(own).toContainText(/[1-9]\d+分/)
  // Within this test, this score hides the imported function `today`.
  const today = await own.locator('.score').innerText()
  await ranking.getByRole('tab', { name: '昨日排行榜' }).click()
  await expect(own.locator('.score')).not.toHaveText(today)
  await expect(ranking.getByText('待上榜')).toHaveCount(0)
  await ranking.getByRole('button', { name: '返回' }).click()

  const rank = await home.getByRole('button', { name: /共PK/ }).locator('.emblem').getAttribute('alt')
  await home.getByRole('button', { name: '战绩' }).click()
  const record = app.page('pk/record')
  // The ratio of 1 requires the whole emblem to be inside the viewport, so an emblem further along
  // the list must have been scrolled into view.
  await expect(record.getByRole('listitem').filter({ hasText: '当前段位' }).getByAltText(rank!)).toBeInViewport({ ratio: 1 })
  await expect(record.getByRole('list', { name: '对战历史' }).getByRole('listitem').first()).toContainText('胜利')
  await page.goBack()
  await expect(home).toBeVisible()
})

test('a child without coins can only challenge classmates, and music that was switched off stays off', async ({ app, page }) => {
  await app.signIn({ coins: 1 })
  const home = await app.open('pk/index')
  await home.getByRole('button', { name: /快速对战/ }).click()
  await expect(app.toast('学币不足~')).toBeVisible()
  await home.getByRole('switch', { name: '背景音乐' }).click()
  // The reload discards everything held in memory, so the switch can only stay off if the choice
  // was stored.
  await page.reload()
  await expect(home.getByRole('switch', { name: '背景音乐' })).not.toBeChecked()

  await home.getByRole('button', { name: /同学PK/ }).click()
  await expect(app.layer.getByRole('dialog', { name: '同学PK' })).toBeVisible()
  // Going back must close the dialog and not leave the page, since the next step taps a button on
  // the same page.
  await page.goBack()
  await expect(app.layer.getByRole('dialog')).toBeHidden()
  await home.getByRole('button', { name: /同学PK/ }).click()
  await app.layer.getByRole('button', { name: '听单词PK' }).click()
  await expect(page).toHaveURL(/pk\/game\?pkModal=pk&model=2$/)
})

test('pictures that fail to load are loaded again, on the page and in its dialogs', async ({ app, page }) => {
  await app.signIn()
  const tried = new Set<string>()
  await page.route('**/oss/**/*.png', (route, request) => {
    // The first request for each URL is aborted and later ones go through, so a picture appears
    // only if the app asks for it a second time.
    const isFirst = !tried.has(request.url())
    tried.add(request.url())
    return isFirst ? route.abort() : route.fallback()
  })
  const home = await app.open('pk/index')
  await home.getByRole('button', { name: /同学PK/ }).click()
  await expect(app.layer.getByRole('dialog', { name: '同学PK' })).toBeVisible()
  // `naturalWidth` is 0 for a picture that failed as well as for one still loading, so the poll
  // goes on until both kinds are gone. `document.images` covers the page and its dialogs alike.
  const missing = () => page.evaluate(() => [...document.images].filter((picture) => !picture.naturalWidth).map(({ src }) => src))
  await expect.poll(missing).toEqual([])
  // Without this, the test would also pass if the route had matched nothing and no picture had
  // ever failed.
  expect(tried.size).toBeGreaterThan(10)
})

test('the battles open from the home tab, and the task centre from the battles', async ({ app }) => {
  await app.signIn({ demo: true, signIns: [today()], profile: { name: '' } })
  await (await app.open()).getByRole('button', { name: '更多练习' }).click()
  await app.page('pages/index/pro').getByRole('button', { name: '单词PK' }).click()
  await app.layer.getByRole('button', { name: '开启新赛季' }).click()
  await expect(app.page('pk/index').getByRole('button', { name: /^用户 共PK/ })).toBeVisible()
  await app.page('pk/index').getByRole('button', { name: '去任务中心' }).click()
  await app.page('pkg-extra/task/index').getByRole('button', { name: '返回' }).click()
  await expect(app.page('pk/index')).toBeVisible()
})

test('the winner hears a fanfare, sees the reward and shares the result', async ({ app, page }) => {
  const { userId, roomNo } = await latestBattle(app)
  await app.signIn()
  // The wait starts before the page opens, because the sound may be fetched while the page is
  // still loading.
  const fanfare = page.waitForResponse(/level-cleared\.MP3/)
  const result = await app.open(`pk/result?roomNo=${roomNo}`)
  await expect(result.getByAltText('胜利')).toBeVisible()
  await expect(result.getByText('恭喜您获得4学币和500经验值')).toBeVisible()
  await expect(result.getByRole('listitem')).toHaveCount(10)
  expect((await fanfare).ok()).toBe(true)

  await result.getByRole('button', { name: '炫耀一下' }).click()
  // This is the same path that the next test opens as a guest. `roomNo` is already encoded, so it
  // can be compared as it stands.
  await expect(page.getByText(`pk/result?type=share&roomNo=${roomNo}&shareUser=${userId}`)).toBeVisible()
  await page.getByRole('button', { name: '发送给朋友' }).click()
  await result.getByRole('button', { name: '再来一局' }).click()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('a guest sees a shared result, and signs in to play', async ({ app, page }) => {
  // The account is used only through the API and `app.signIn` is never called, so the page itself
  // remains a guest.
  const { userId, roomNo } = await latestBattle(app)
  const result = await app.open(`pk/result?type=share&roomNo=${roomNo}&shareUser=${userId}`)
  await expect(result.getByAltText('胜利')).toBeVisible()
  await expect(result.getByText('小满...')).toBeVisible()
  await expect(result.getByText('经验值')).toHaveCount(0)
  await result.getByRole('button', { name: '我也要PK' }).click()
  await expect(app.toast('请先登录')).toBeVisible()
  await expect(page).toHaveURL(/pages\/login\/index\?redirect=%2Fpk%2Findex$/)
})

// `name` is the key under which the mistakes are stored on the account, and `query` makes the
// notebook ask for the same set.
for (const [source, name, query] of [
  ['the battles', 'battle', ''],
  ['a unit test', `unit:${LEVEL.unitId}`, `?bookId=${LEVEL.bookId}&unitId=${LEVEL.unitId}`],
] as const) {
  test(`the wrong words of ${source} can be played, and are removed by studying them, the chosen one first`, async ({ app, page }) => {
    const words = (await wordsOfLevel(app)).slice(0, 3)
    // The times descend, which is the order the notebook must show. The first two words share a
    // day and the third has an earlier one, so the third is not part of the lesson started below.
    const times = ['2026-01-05 10:00:01', '2026-01-05 10:00:00', '2026-01-02 10:00:00']
    // Mode 2 goes with the recordings of type 2, which `american` looks up below.
    await app.store({ pronunciationMode: 2 })
    await app.signIn({ mistakes: { [name]: words.map(({ wordId }, index) => ({ wordId, time: times[index]! })) } })
    await page.route('**/get*WordMistake?*', async (route) => {
      const response = await route.fetch()
      const answer = (await response.json()) as { data: Paged<WordMistakes> }
      // This word has recordings only of its parts.
      answer.data.list.at(-1)!.wordPronunciationVoList[0]!.wordAudioVoList = []
      // Keeps the status and headers of the real response and replaces only its body.
      await route.fulfill({ response, json: answer })
    })
    const notebook = await app.open(`pk/notebook${query}`)
    const listed = notebook.getByRole('heading', { level: 3 })
    await expect(listed).toHaveText(words.map((word) => word.name))
    const [whole, , inParts] = words
    const american = whole!.wordAudioVoList.find(({ type }) => type === 2)!.url
    // The first word must play its whole recording. The third has just lost its own, so the first
    // of its parts must be played.
    for (const [word, recording] of [
      [whole!, american],
      [inParts!, inParts!.wordAmericanSplitAudioVOList[0]!.audioPath],
    ] as const) {
      const heard = page.waitForRequest((request) => request.url().endsWith(recording))
      await notebook.getByRole('button', { name: `播放 ${word.name}` }).click()
      await heard
    }
    // `nth` counts from zero, so this is the button of the second word. The lesson must therefore
    // begin with `words[1]` and take `words[0]` after it.
    await notebook.getByRole('button', { name: '去消灭' }).nth(1).click()

    const lesson = new LessonOnScreen(app.page('pkg-study/analysis/index'))
    for (const word of [words[1]!, words[0]!]) {
      await expect(lesson.word(word)).toBeVisible()
      await lesson.step('拼写').click()
      await lesson.spell(word)
    }
    // Spelling the last word leads back to the notebook, where only the word from the earlier day
    // is left.
    await expect(listed).toHaveText([words[2]!.name])
  })
}
