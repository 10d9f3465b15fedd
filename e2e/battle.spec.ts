/*
 * Plays whole battles through the real pages, between two browsers or against a robot, and checks
 * scores, results and coins. Each test signs its players in and, for matched battles, calls
 * `createLobby` before the match page opens, so that the rules are in force when matching starts.
 * `answer` then plays one question at a time on a player's page. Coins are read from the server
 * through the `coins` function that `signIn` returns, not from the screen.
 */
import type { LobbyRules } from '../backend/battle/lobby'
import { categories } from '../backend/content'
import { anotherPhone, expect, test as base, type App } from './app'
import { loseReplies } from './network'

/**
 * A battle moves two coins: the winner ends with 22 and the loser with 18.
 */
const COINS = 20
const BOOK = { bookId: 4101, gradeId: 1003, editionName: '人教版', gradeName: '三年级上册' }
/**
 * Plain pairs of word and meaning, because they are passed into the page, where the right option
 * is found by comparing texts.
 */
const words = categories.flatMap((category) => category.words).map(({ name, paraphrase }) => [name, paraphrase])

/** Tests with a second child, who uses another phone. */
const test = base.extend<{ classmate: App }>({
  classmate: async ({ app, browser }, use) => {
    // The second phone is derived from the first by changing its prefix from 139 to 159, so two
    // tests with different phones also get different classmates.
    const classmate = await anotherPhone(browser, app.phone.replace(/^139/, '159'))
    await use(classmate)
    await classmate.browser.close()
  },
})

// Battles can't be sped up, and most of these tests use two browsers.
test.describe.configure({ timeout: 120000 })

const accountOf = (name: string) => ({ coins: COINS, profile: { name, roleInfoVOList: [{ id: 1, name: '家长' }] } })

async function signIn(app: App, name: string) {
  await app.store({ booklist: BOOK })
  const { id, token } = await app.signIn(accountOf(name))
  // Asks the server at each call, so the same function gives the balance before, during and after
  // a battle.
  const coins = async () => {
    const reply = await app.browser.request.get('/oku-api/parent/getUserInfo', { headers: { authorization: `Bearer ${token}` } })
    return (await reply.json()).data.integral as number
  }
  return { id, coins }
}

/** Matches these players only with each other, and changes the rules of their battles. */
const createLobby = (app: App, userIds: number[], rules: LobbyRules) =>
  app.browser.request.post('/test/battle/lobby', { data: { userIds, ...rules } })

const game = (app: App) => app.page('pk/game')
const opponentsScore = (app: App) => game(app).locator('.scores .opponents b')

/**
 * Waits for the question `place`, such as "1/2", and taps the right word or, without `right`, a wrong one. In listening battles it taps any
 * word. All steps run inside the page: on a busy machine, separate Playwright calls would exceed the question's time limit.
 */
const answer = (app: App, place: string, right = false) =>
  app.browser.waitForFunction(
    ({ place, right, words }) => {
      const options = [...document.querySelectorAll<HTMLElement>('[aria-label="选项"] button[aria-disabled="false"]')]
      // Returning false makes Playwright try again. Until the right question is shown and the
      // banner has gone, a tap could hit the previous question or be ignored.
      if (document.querySelector('.question-clock p')?.textContent !== place || document.querySelector('.prompt .banner')) return false
      const meaning = document.querySelector('.prompt h2')?.textContent?.trim()
      // Needs both the word and the meaning to match. In a listening battle no meaning is shown
      // that could match, so no option fits; with `right` false the first enabled option is then
      // tapped, while `right` true would wait in vain.
      const fits = ({ innerText }: HTMLElement) => words.some(([name, paraphrase]) => name === innerText && paraphrase === meaning)
      const option = options.find((option) => fits(option) === right)
      option?.click()
      // True ends the polling, so a question is tapped once. If no suitable option is there yet,
      // the next attempt follows 100 ms later.
      return !!option
    },
    { place, right, words },
    { polling: 100 },
  )

test('two children are matched, see both scores change and get the same result', async ({ app, classmate }) => {
  const [anna, ben] = [await signIn(app, '安安'), await signIn(classmate, '本本')]
  // The long `robotAfter` keeps a robot from taking the place of the second child while that
  // child's page is loading.
  await createLobby(app, [anna.id, ben.id], { robotAfter: 60000, questions: 2 })
  await Promise.all([app.open('pk/match?model=1'), classmate.open('pk/match?model=1')])

  await Promise.all([answer(app, '1/2', true), answer(classmate, '1/2', false)])
  // 本本 has not answered the second question yet, which keeps the battle going while both pages are
  // checked. The pattern accepts a score such as "10", but not "0".
  await Promise.all([
    answer(app, '2/2', true),
    expect(game(app).getByText('本本')).toBeVisible(),
    expect(opponentsScore(classmate)).toHaveText(/^[1-9]\d?$/),
  ])
  await answer(classmate, '2/2', true)

  for (const player of [app, classmate]) await expect(player.page('pk/result').getByText('对战记录')).toBeVisible()
  // Equal addresses mean that both children were led to the result of the same room.
  expect(classmate.browser.url()).toBe(app.browser.url())
  expect([await anna.coins(), await ben.coins()]).toEqual([COINS + 2, COINS - 2])
})

test('a child without an opponent plays a listening battle against a robot', async ({ app, page }) => {
  const { id } = await signIn(app, '安安')
  await createLobby(app, [id], { robotAfter: 300, questions: 2 })
  // Both waits begin before the page opens, since either request may be sent before the test gets
  // round to awaiting it.
  const spoken = page.waitForRequest(/\/speech\/1\/text\//)
  const submitted = page.waitForRequest(/\/pk\/submit/)
  await app.open('pk/match?model=2')

  await spoken
  await answer(app, '1/2')
  // Has to be checked while the last question is being answered, because the battle page is left
  // soon after.
  await Promise.all([expect(game(app).getByRole('button', { name: '再听一遍' })).toBeVisible(), answer(app, '2/2')])
  const { player2Type, answers2 } = (await submitted).postDataJSON()
  expect(player2Type).toBe(2)
  // Two entries are expected, both filled in, so the robot must have answered each question.
  expect(answers2.map(({ answer }: { answer: string }) => !!answer)).toEqual([true, true])
  await expect(app.page('pk/result').getByText('对战记录')).toBeVisible()
})

test('a battle whose result could not be submitted is submitted again, and its result is shown', async ({ app, page }) => {
  const { id } = await signIn(app, '安安')
  await createLobby(app, [id], { robotAfter: 300, questions: 1 })
  const restoreReplies = await loseReplies(page, 'pk/submit')
  // Only the first request for the result fails, so the retry on the result page succeeds.
  await page.route('**/getRoomBattleDetail*', (route) => route.abort(), { times: 1 })
  await app.open('pk/match?model=1')
  await answer(app, '1/1', true)

  const again = game(app).getByRole('button', { name: '重新提交' })
  await again.waitFor({ timeout: 20000 })
  // Must come before the tap, or the repeated submission would lose its reply as well.
  restoreReplies()
  await again.click()
  const result = app.page('pk/result')
  await result.getByRole('button', { name: '点击重试' }).click()
  await expect(result.getByRole('list', { name: '对战记录' }).getByRole('listitem')).toHaveCount(1)
})

test('a classmate joins by a link, even if the owner took long to send it; only the child who leaves the battle pays for it', async ({
  app,
  classmate,
}) => {
  // The clock has to be replaced before the app loads, so that the app's timers run on it and can
  // be advanced later.
  await app.browser.clock.install()
  const owner = await signIn(app, '安安')
  // Creates the account without signing in the page, so that the link leads through the login page
  // first.
  await classmate.browser.request.post('/test/parent', { data: { phone: classmate.phone, ...accountOf('本本') } })
  const home = await app.open('pk/index')
  await home.getByRole('button', { name: /同学PK/ }).click()
  await app.layer.getByRole('button', { name: '认单词PK' }).click()
  await game(app).getByRole('button', { name: '邀请好友PK' }).click()
  const link = /pk\/game\?\S+/.exec(await app.browser.getByText(/pk\/game\?roomNo=/).innerText())![0]
  await app.setHidden(true)
  // Lets 15 seconds pass while the app is in the background, as if the owner were still choosing
  // whom to send the link to.
  await app.browser.clock.fastForward(15_000)
  await app.browser.getByRole('button', { name: '发送给朋友' }).click()
  await app.setHidden(false)

  await classmate.open(link)
  await classmate.signInOnLoginPage()

  await game(classmate).getByRole('group', { name: '选项' }).waitFor()
  // Both children pay two coins when the battle starts, which the visible options confirm: 20 − 2
  // = 18.
  expect(await owner.coins()).toBe(COINS - 2)
  await game(classmate).getByRole('button', { name: '返回' }).click()
  await expect(classmate.layer.getByText('你还在对战中哦，提前退出学币将不退回！')).toBeVisible()
  await classmate.layer.getByRole('button', { name: '确认' }).click()
  await expect(classmate.page('pk/index').getByText(String(COINS - 2), { exact: true })).toBeVisible()

  await expect(app.layer.getByText('对方逃跑了，本局学币已返还，请重新开始比赛。')).toBeVisible()
  await app.layer.getByRole('button', { name: '重新开始' }).click()
  await expect(app.page('pk/index')).toBeVisible()
  // The owner is back at 20 and the classmate stays at 18, so leaving costs only the child who
  // leaves.
  expect(await owner.coins()).toBe(COINS)
})
