/*
 * Plays levels and reviews of the word dictation up to the dialogs with stars, coins and medals,
 * and checks what is submitted and what the account then holds. Most tests sign in, put a level
 * into the app's storage with `storeWords`, open the dictation and type the words that this
 * function returned. The storage has to be filled before the page opens. Medals come from a
 * request of their own and their dialog can cover the result, so tests about other things mark
 * them as announced or replace that reply. The final number of coins is read from the backend, not
 * from the screen.
 */
import type { Route } from '@playwright/test'
import dayjs from 'dayjs'
import type { WordGroupSession } from '../src/api/wordGroupRecord'
import { expect, test, type App } from './app'
import { loseReplies } from './network'
import { DICTATION as ROUTE, LEVEL, wordsOfLevel, write, writeAll } from './study'

/**
 * The dialog after a level shows the edition and grade joined, as "彩虹版三年级上册".
 */
const BOOK = { bookId: 4101, editionName: '彩虹版', gradeName: '三年级上册' }
/** For an account to which all medals have been announced, so that no dialog about a new medal covers the page. */
const ALL_MEDALS_SHOWN = { announced: 10, claimed: [] }

/** Stores the words of a level, or the first `count` of them, as the level map does. Returns them. */
async function storeWords(app: App, token: string, count = Infinity) {
  // Asks the backend directly, so the account's token has to be sent along. The page itself isn't
  // involved until the words are stored.
  const reply = await app.browser.request.get('/oku-api/wordGroupRecord/wordUp', { params: LEVEL, headers: { authorization: token } })
  const { data } = (await reply.json()) as { data: WordGroupSession }
  // `slice(0, Infinity)` keeps the whole list, so a call without `count` stores the full level.
  // The names returned come from the same shortened list, and so fit what the page will ask for.
  const wordrecall = { ...data, wordPronunciationVoList: data.wordPronunciationVoList.slice(0, count) }
  await app.store({ wordrecall, booklist: BOOK, currentlevel: { bookid: 4101, pageNum: 1, index: 1, pageTotal: 7 } })
  return wordrecall.wordPronunciationVoList.map(({ name }) => name)
}

test('a level with one mistake earns two stars, coins and a medal; repeating it earns no coins', async ({ app, page }) => {
  test.slow()
  const { token } = await app.signIn()
  const words = await storeWords(app, token)
  const screen = await app.open(`${ROUTE}?${new URLSearchParams(LEVEL)}`)

  // A wrong answer to the first word. `writeAll` later starts with this word again, so every word
  // ends up right, but one of them needed two attempts.
  await write(app, 'zz')
  await expect(screen.getByText(`错误，应该是： ${words[0]}`)).toBeVisible()
  await screen.getByRole('button', { name: '查看解析' }).click()
  await expect(screen.getByRole('heading', { name: words[0] })).toBeVisible()
  await screen.getByRole('button', { name: '去默写' }).click()
  await screen.getByRole('textbox').click()
  await writeAll(app, words)

  // The word that was wrong at first earns nothing. A level of six words, for example, gives five
  // coins.
  const coins = words.length - 1
  // The dialog of the medal comes first and has to be dealt with before the one with the stars.
  await app.layer.getByRole('button', { name: '领取10学币' }).click()
  await expect(app.toast('领取10学币成功')).toBeVisible()
  const cleared = app.layer.getByRole('dialog', { name: '你真棒!' })
  await expect(cleared.getByRole('img', { name: '2颗星' })).toBeVisible()
  await expect(cleared).toContainText(`单词听写关卡中获得${coins} 学币`)
  await expect(cleared).toContainText('彩虹版三年级上册')
  await cleared.getByRole('button', { name: '确定' }).click()

  await app.layer.getByRole('button', { name: '单词听写' }).click()
  // Typing starts only when the dialogs are gone, since they would cover the keyboard.
  await expect(app.layer.getByRole('dialog')).toHaveCount(0)
  await writeAll(app, words)
  await expect(cleared.getByRole('img', { name: '3颗星' })).toBeVisible()
  await expect(cleared).toContainText('闯关成功')
  await cleared.getByRole('button', { name: '确定' }).click()
  await app.layer.getByRole('button', { name: '下一关' }).click()
  await expect(page).toHaveURL(/pkg-study\/analysis\/index\?.*level=1-2/)

  const me = await page.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: token } })
  // The medal adds 10 coins to those of the first run: with six words, 5 + 10 = 15. Coins for the
  // faultless second run would make the sum too high.
  expect(await me.json()).toMatchObject({ data: { integral: coins + 10 } })
})

test('a level whose reply was lost counts once, and its coins are shown', async ({ app, page }) => {
  const { token } = await app.signIn()
  const [word] = (await storeWords(app, token, 1)) as [string]
  // The first submission reaches the backend and only its reply is lost. The second one must
  // therefore not be counted as a new level.
  const restoreReplies = await loseReplies(page, 'wordUpSubmit')
  // Without an answer about medals, no medal adds coins or covers the result. The dialog with the
  // stars has to appear all the same.
  await page.route('**/findUserMedalVO', (route) => route.abort())
  const screen = await app.open(`${ROUTE}?${new URLSearchParams(LEVEL)}`)

  await write(app, word)
  const again = screen.getByRole('button', { name: '重新提交' })
  await expect(again).toBeVisible()
  // Comes before the second attempt, whose reply is needed for the dialog.
  restoreReplies()
  const submitted = page.waitForRequest('**/wordUpSubmit')
  await again.click()
  await expect(app.layer.getByRole('dialog', { name: '你真棒!' })).toContainText('1 学币')
  expect((await submitted).postDataJSON()).toMatchObject({
    groupId: Number(LEVEL.groupId),
    reviewId: null,
    star: 3,
    trueNUm: 1,
    source: null,
  })
  const me = await page.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: token } })
  // One word gives one coin. A level that was counted twice could give 2.
  expect(await me.json()).toMatchObject({ data: { integral: 1 } })
})

test('a child who leaves while the level is being saved gets its medal on the map', async ({ app, page }) => {
  const { token } = await app.signIn({ profile: { updateStatus: 1 } })
  const [word] = (await storeWords(app, token, 1)) as [string]
  // The promise's own resolver serves as the handler, so `held` settles with the intercepted
  // request, which hangs until `continue` is called. `times: 1` lets later submissions pass.
  const held = new Promise<Route>((hold) => void page.route('**/wordUpSubmit', hold, { times: 1 }))
  const screen = await app.open(`${ROUTE}?${new URLSearchParams(LEVEL)}`)
  await write(app, word)
  const submission = await held
  await screen.getByRole('button', { name: '返回' }).click()
  // The page must be gone before the submission goes on, so that its reply can't be handled while
  // the dictation is still open.
  await expect(screen).toHaveCount(0)
  await submission.continue()

  await app.open('pkg-study/wordlearning/index')
  await expect(app.layer.getByRole('button', { name: '领取10学币' })).toBeVisible()
})

test('a medal that is reported late is shown on the map, can be closed if its coins are refused, and pays them after a restart', async ({
  app,
  page,
}) => {
  const { token } = await app.signIn({ profile: { updateStatus: 1 } })
  const [word] = (await storeWords(app, token, 1)) as [string]
  // Without `times`, this handler catches later requests for medals, too, but only the first is
  // ever continued. After the reload, the medal therefore can't come from a new answer to this
  // request.
  const held = new Promise<Route>((hold) => void page.route('**/findUserMedalVO', hold))
  const screen = await app.open(`${ROUTE}?${new URLSearchParams(LEVEL)}`)
  await write(app, word)
  await expect(app.layer.getByRole('dialog', { name: '你真棒!' })).toBeVisible()
  await app.open('pkg-study/wordlearning/index')
  // Makes sure that the dictation is closed before the medal is reported, which leaves only the
  // map to show it.
  await expect(screen).toHaveCount(0)
  await (await held).continue()

  const claim = app.layer.getByRole('button', { name: '领取10学币' })
  await expect(claim).toBeVisible()
  // The status bar is white while the medal is shown, and must change back once its dialog is
  // closed, as checked after the second claim.
  await expect(page.locator('.status-bar')).toHaveCSS('color', 'rgb(255, 255, 255)')
  // Refuses only the first claim. The one after the reload reaches the backend.
  await page.route('**/addRewardIntegral?*', (route) => route.fulfill({ status: 500, json: {} }), { times: 1 })
  await claim.click()
  await app.layer.getByRole('button', { name: '以后再领' }).click()
  await expect(app.layer.getByRole('dialog')).toHaveCount(0)
  await page.reload()
  await claim.click()
  await expect(app.layer.getByRole('dialog')).toHaveCount(0)
  await expect(page.locator('.status-bar')).not.toHaveCSS('color', 'rgb(255, 255, 255)')
  const me = await page.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: token } })
  // One coin for the word and 10 for the medal. The refused claim must not add another 10.
  expect(await me.json()).toMatchObject({ data: { integral: 11 } })
})

test('the article is requested with the parent’s `id`, not `userId`; an empty record shows no medal', async ({ app, page }) => {
  const { id, token } = await app.signIn()
  // The stored value is JSON inside a JSON string, hence the two calls of `stringify`. The script
  // runs before those of the page, and `userId` differs from `id` by 1, so a request with the
  // wrong field is noticed.
  await page.addInitScript((user) => (localStorage.user = user), JSON.stringify(JSON.stringify({ userInfo: { id, userId: id + 1 } })))
  const [word] = (await storeWords(app, token, 1)) as [string]
  await page.route('**/findUserMedalVO', (route) => route.fulfill({ json: { code: 0, data: {} } }))
  // The article is already requested when the dictation opens, so the wait must start before that.
  const ordered = page.waitForRequest('**/readingComprehensionQuestion')
  const screen = await app.open(`${ROUTE}?${new URLSearchParams(LEVEL)}`)
  expect((await ordered).postDataJSON()).toMatchObject({ userId: id })
  await expect(screen.getByRole('progressbar', { name: '单词记忆' })).toBeVisible()
  await write(app, word)
  // The check needs exactly one dialog. One about a medal would either have another name or be a
  // second match, and both would fail.
  await expect(app.layer.getByRole('dialog')).toHaveAccessibleName('你真棒!')
})

// Stored values without usable words: no list at all, a text in its place, a list with an empty
// entry, or nothing. A text such as "cat" has a length and can be looped over like a list, so
// checking the length alone wouldn't reject it.
for (const [route, wordrecall] of [
  [ROUTE, { unitId: 3, order: 1, star: 0 }],
  [ROUTE, { wordPronunciationVoList: 'cat' }],
  ['pkg-study/xiaoxiaole/lianliankan', { wordPronunciationVoList: [null] }],
  ['pkg-study/soundxiaoxiaole/lianliankan', { unitId: 3, order: 1, star: 0 }],
  ['pkg-study/analysis/index', null],
  ['pkg-study/analysis/index?bookId=4101&unitId=1&groupId=1', null],
] as const) {
  test(`${route} with ${JSON.stringify(wordrecall)} stored shows that there are no words, and a button to go back`, async ({ app }) => {
    await app.signIn()
    await app.store({ wordrecall })
    const screen = await app.open(route)
    await expect(screen.getByText(/没有.+的单词/)).toBeVisible()
    await screen.getByRole('button', { name: '返回上一页' }).click()
    await expect(app.page('pages/index/index')).toBeVisible()
  })
}

// Both ways lead to the same group of words but report differently: a level with its `groupId`, a
// review with its `reviewId`. The address of the review doesn't contain the 7, so the app has to
// find it from the group.
for (const [opened, way, request, work] of [
  ['a level', '', 'wordUpSubmit', { groupId: 410100102, reviewId: null }],
  ['a review', '&isdialog=false', 'wordGroupReviewSubmit', { groupId: null, reviewId: 7 }],
] as const) {
  test(`${opened} opened by its address uses its own words, not those of the level that was opened last`, async ({ app, page }) => {
    const { token } = await app.signIn({
      medals: ALL_MEDALS_SHOWN,
      reviews: [{ id: 7, bookId: 4101, groupId: 410100102, day: dayjs().format('YYYY-MM-DD') }],
    })
    // Leaves the words of another level in the storage. If the page used these, the typed word or
    // the submitted ids would be wrong.
    await storeWords(app, token)
    // Shortens the level to one word.
    await page.route(/\/(wordUp|wordGroupReviewUp)\?/, async (route) => {
      // Fetches the real reply and changes only its body; passing `response` on keeps the status
      // and headers. `splice(1)` removes everything after the first word, which is the one typed
      // below.
      const reply = await route.fetch()
      const { data } = (await reply.json()) as { data: WordGroupSession }
      data.wordPronunciationVoList.splice(1)
      await route.fulfill({ response: reply, json: { code: 0, data } })
    })
    const [word] = await wordsOfLevel(app, { ...LEVEL, groupId: '410100102' })
    const submitted = page.waitForRequest(`**/${request}`)
    await app.open(`${ROUTE}?bookId=4101&groupId=410100102&unitId=4101001${way}`)
    await write(app, word!.name)
    // A partial comparison: only the two ids matter here, and other fields of the submission may
    // differ.
    expect((await submitted).postDataJSON()).toMatchObject(work)
  })
}

test('a long answer fits on its line, and a double tap on "确定" doesn’t tap the next dialog, too', async ({ app, page }) => {
  const { token } = await app.signIn({ medals: ALL_MEDALS_SHOWN })
  const [word] = (await storeWords(app, token, 1)) as [string]
  const screen = await app.open(`${ROUTE}?${new URLSearchParams(LEVEL)}`)
  await write(app, 'mmmmwwwwmmmmwwww')
  // The difference is 0 when no part of the text is cut off at the side. It is polled because the
  // line may need a moment to adapt to the sixteen letters.
  await expect.poll(() => screen.getByRole('textbox').evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0)
  await screen.getByRole('button', { name: '查看解析' }).click()
  await screen.getByRole('button', { name: '去默写' }).click()
  await screen.getByRole('textbox').click()
  await write(app, word)

  // The second tap falls where the next dialog may already be. If it hit a button there, "下一关"
  // would be gone or the app would have moved on before the next step.
  await app.layer.getByRole('button', { name: '确定' }).dblclick()
  await app.layer.getByRole('button', { name: '下一关' }).click()
  await expect(page).toHaveURL(/level=1-2/)
})

test('a due review can be done and disappears from the list; a later one can’t be done yet', async ({ app, page }) => {
  test.slow()
  // Dates count from the current day, so one review is due and the other isn't, whenever the test
  // runs.
  const [today, tomorrow] = [0, 1].map((days) => dayjs().add(days, 'day').format('YYYY-MM-DD')) as [string, string]
  const { token } = await app.signIn({
    medals: ALL_MEDALS_SHOWN,
    reviews: [
      { id: 1, bookId: 4101, groupId: 410100101, day: today },
      { id: 2, bookId: 4101, groupId: 410100102, day: tomorrow },
    ],
  })
  // Review 1 asks for the words of this level, so the returned names are also the answers for the
  // review.
  const words = await storeWords(app, token)
  // Some servers don't say to which level the words of a review belong.
  await page.route('**/wordGroupReviewUp?*', async (route) => {
    const reply = await route.fetch()
    const { data } = (await reply.json()) as { data: WordGroupSession }
    // With `groupId` set to null, the review can only be reported by its own id, as the submission
    // below confirms.
    await route.fulfill({ response: reply, json: { code: 0, data: { ...data, groupId: null } } })
  })
  const list = await app.open('pkg-study/forgetting-curve/index')
  await expect(list.getByRole('heading', { name: today })).toBeVisible()
  // The list is ordered by day, so the last button belongs to tomorrow's review and the first to
  // today's.
  await list.getByRole('button', { name: '复习' }).last().click()
  await expect(app.toast('还未到复习时间，下次再来吧~')).toBeVisible()

  await list.getByRole('button', { name: '复习' }).first().click()
  const submitted = page.waitForRequest('**/wordGroupReviewSubmit')
  await writeAll(app, words)
  expect((await submitted).postDataJSON()).toMatchObject({ groupId: null, reviewId: 1, trueNUm: 6, star: 3 })
  await app.layer.getByRole('button', { name: '确定' }).click()
  // Waiting for tomorrow's heading first shows that the list is back. On a page that is still
  // empty, the next check would pass without proving anything.
  await expect(list.getByRole('heading', { name: tomorrow })).toBeVisible()
  await expect(list.getByRole('heading', { name: today })).toHaveCount(0)
})

test('the result of a level can be saved as a poster, and shared by a link', async ({ app, page }) => {
  const { id, token } = await app.signIn({ profile: { name: '林小满' } })
  // Creates the result through the backend instead of playing a level. The reply is its id, which
  // both addresses below use.
  const reply = await page.request.post('/oku-api/wordGroupRecord/wordReadSubmit', {
    headers: { authorization: token },
    data: { bookId: 4101, unitId: 4101001, groupId: 410100101, useTime: 125, wordGroupCode: '1-1' },
  })
  const { data: result } = (await reply.json()) as { data: number }
  const route = 'pkg-study/analysis-complete/index'
  const screen = await app.open(`${route}?result=${result}`)
  // The 125 seconds sent above are 2 × 60 + 5.
  await expect(screen).toContainText('02:05')
  await screen.getByRole('button', { name: '分享海报' }).click()
  // The download starts only after the second "保存" is confirmed, but waiting from here on can't
  // miss it.
  const saving = page.waitForEvent('download')
  await app.layer.getByRole('button', { name: '保存海报' }).click()
  await page.getByRole('button', { name: '保存', exact: true }).click()
  expect((await saving).suggestedFilename()).toBe('lumetta.png')
  await expect(app.toast('保存成功')).toBeVisible()

  await screen.getByRole('button', { name: '单词听写' }).click()
  await expect(app.page(ROUTE).getByRole('textbox')).toBeVisible()

  // Leaves the app, so that the shared address is opened by a fresh start and not by the running
  // page.
  await page.goto('about:blank')
  const shared = await app.open(`${route}?userId=${id}&dictationId=${result}`)
  await expect(shared).toContainText('林小满')
  // The same result has a button to share it when opened by `result`, but not when opened by the
  // shared address.
  await expect(shared.getByRole('button', { name: '分享海报' })).toHaveCount(0)
})
