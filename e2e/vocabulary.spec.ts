/*
 * Tests the vocabulary test from the first word to the result, including silence, lost replies and
 * leaving early. `startTest` signs in, freezes the browser's clock and returns the first turn with
 * helpers bound to that page. Each test then moves the clock itself, so countdowns and pauses take
 * no real time and can be checked to the second. The turns read from the server's replies tell the
 * tests which answer is right.
 */
import type { Page } from '@playwright/test'
import { testWords } from '../backend/content/vocabulary'
import type { VocabAnswerSubmit, VocabTestTurn } from '../src/api/vocabTest'
import { expect, test, type App } from './app'
import { loseReplies } from './network'

const INTRO = 'pkg-study/cihuitest/ceshi'
const TEST = 'pkg-study/cihuitest/ceshia'

/** Opens the vocabulary test with a clock that only moves by `clock.runFor`. `sent` collects the submitted answers. */
async function startTest(app: App, browser: Page) {
  await app.signIn()
  await browser.clock.install()
  const intro = await app.open(INTRO)
  const start = intro.getByRole('button', { name: '开始评测' })
  await start.waitFor()
  // `pauseAt` can only jump forward. The extra minute makes sure that the target is later than the
  // page's clock, which has been running since `install`.
  await browser.clock.pauseAt(Date.now() + 60_000)

  const sent: VocabAnswerSubmit[] = []
  browser.on('request', (request) => {
    if (request.url().includes('/vocabTest/submit')) sent.push(request.postDataJSON() as VocabAnswerSubmit)
  })
  // Call this before the action that causes the request: `waitForResponse` sees only responses
  // that arrive after the call. Failed replies are skipped.
  const nextTurn = async () => {
    const reply = await browser.waitForResponse((response) => response.url().includes('/vocabTest/') && response.ok())
    return ((await reply.json()) as { data: VocabTestTurn }).data
  }

  const first = nextTurn()
  await start.click()
  const page = app.page(TEST)
  // Matches the whole text, so that a meaning contained in a longer one doesn't select two
  // choices.
  const meaning = (name: string) => page.locator('.choice').filter({ has: browser.getByText(name, { exact: true }) })
  const shows = (turn: VocabTestTurn) => expect(page.getByRole('heading', { name: turn.currentWord!.name, exact: true })).toBeVisible()
  const turn = await first
  await shows(turn)
  // The app ignores a tap in the same millisecond in which the button appeared.
  await browser.clock.runFor(1)
  return { intro, page, turn, sent, nextTurn, meaning, shows }
}

const rightOf = (turn: VocabTestTurn) => turn.currentWord!.paraphraseVOS.find(({ flag }) => flag === 1)!.paraphrase

test('a child who knows only the words of primary school gets the level of primary school', async ({ app, page: browser }) => {
  const { page, turn: first, sent, nextTurn, meaning, shows } = await startTest(app, browser)
  let turn = first
  while (!turn.finished) {
    // The simulated child knows a word only if the list has it with stage 1 or 2; for other words
    // it taps the choice for not knowing.
    const known = testWords.some(({ name, stage }) => name === turn.currentWord!.name && stage <= 2)
    const answer = known ? rightOf(turn) : '不认识'
    const next = nextTurn()
    // Uses up a second of the countdown, so that the full ten seconds expected below prove a
    // reset.
    await browser.clock.runFor(1000)
    await meaning(answer).click()
    await expect(meaning(answer)).toHaveClass(known ? /right/ : /wrong/)
    await expect(meaning(rightOf(turn))).toHaveClass(/right/)
    turn = await next
    // The reply resets the countdown. The next word follows a second later.
    await expect(page.getByRole('timer')).toHaveText('10s')
    await browser.clock.runFor(1000)
    // The last turn brings no further word to wait for.
    if (!turn.finished) await shows(turn)
  }
  expect(sent.length).toBeLessThanOrEqual(50)
  expect(sent[0]).toMatchObject({ isCorrect: 1, userAnswer: rightOf(first) })
  await expect(page.getByText('800 小学高级水平')).toBeVisible()
  await expect(page.getByRole('heading', { name: '测评分析' })).toHaveCount(2)
  await expect(page.getByText('你的词汇量相当于小学水平。在新课标要求中，小学学生应掌握词汇量为')).toBeVisible()
})

test('a word that is not answered within ten seconds counts as unknown', async ({ app, page: browser }) => {
  const { page, turn, sent, nextTurn, meaning, shows } = await startTest(app, browser)
  // Seven of ten seconds leave three, and nothing may be sent before they are over.
  await browser.clock.runFor(7000)
  await expect(page.getByRole('timer')).toHaveText('3s')
  expect(sent).toEqual([])
  const next = nextTurn()
  await browser.clock.runFor(3000)
  await expect(meaning(rightOf(turn))).toHaveClass(/right/)
  const following = await next
  // Running out of time is submitted as a wrong answer with an empty text.
  expect(sent).toEqual([{ sessionId: turn.sessionId, wordId: turn.id, isCorrect: 0, userAnswer: '' }])
  await expect(page.getByRole('timer')).toHaveText('10s')
  await browser.clock.runFor(1000)
  await shows(following)
  await expect(page.locator('.bad')).toHaveText('1错误')
})

test('an answer whose replies are lost is sent again, at last by a tap, and counts once', async ({ app, page: browser }) => {
  const { page, turn, sent, nextTurn, meaning, shows } = await startTest(app, browser)
  await browser.clock.runFor(2000)
  const restoreReplies = await loseReplies(browser, 'vocabTest/submit')
  await meaning(rightOf(turn)).click()
  const again = page.getByRole('button', { name: '没有连上，点这里再试' })
  // The app's timers stand still unless the clock is moved, while the requests need real time. So
  // each attempt grants one more second until the button appears.
  await expect(async () => {
    await browser.clock.runFor(1000)
    expect(await again.isVisible()).toBe(true)
  }).toPass()
  await browser.clock.runFor(30_000)
  // The first request and three repeats. Another half minute adds none, so from here only a tap
  // sends the answer again.
  expect(sent).toHaveLength(4)
  restoreReplies()

  const next = nextTurn()
  // Taps a different choice on purpose: the fifth request must still carry the first answer, as
  // the comparison with `sent[0]` shows.
  await meaning('不认识').click()
  const following = await next
  expect(sent).toEqual(Array(5).fill(sent[0]))
  expect(following.correctCount).toBe(1)
  await expect(again).toBeHidden()
  await expect(page.getByRole('timer')).toHaveText('10s')
  await browser.clock.runFor(1000)
  await shows(following)
})

test('leaving the page ends the test', async ({ app, page: browser }) => {
  const { intro, page, turn, sent, nextTurn, meaning } = await startTest(app, browser)
  const sounds: string[] = []
  browser.on('request', (request) => request.resourceType() === 'media' && sounds.push(request.url()))
  const next = nextTurn()
  await meaning(rightOf(turn)).click()
  // The reply is here, but the clock hasn't moved, so the next word is still pending when the page
  // is left.
  await next
  await page.getByRole('button', { name: '返回' }).click()
  await expect(intro).toBeVisible()
  // Long enough for the next word to appear and its countdown to end, if the test were still
  // running.
  await browser.clock.runFor(60_000)
  expect(sent).toHaveLength(1)
  expect(sounds).toEqual([])
})
