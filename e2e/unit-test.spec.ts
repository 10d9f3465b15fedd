/*
 * The unit test of a textbook is taken here in its three forms (speaking, writing, choosing a
 * meaning), and the word list is shown and exported. `TestOnScreen` plays a whole test: `take`
 * walks through the words and calls `speak`, `write` or `pick` for each one that isn't skipped.
 * The number of skipped words decides the score and which words count as missed. Book, unit and
 * words come from the backend's content, so expectations follow it when the content changes,
 * except for a few literal values such as "rabbit". Other tests refuse or lose the submission,
 * stop the clock, or change the screen.
 */
import { readFile } from 'node:fs/promises'
import type { Route } from '@playwright/test'
import { bookById } from '../backend/content'
import { wordsOfUnit } from '../backend/rules/units'
import { expect, test, waitForSpeechService, type App } from './app'
import { learner } from './learner'
import { loseReplies } from './network'

const BOOK = { bookId: 4101, editionName: '彩虹版', gradeName: '三年级上册' }
const UNIT = bookById(BOOK.bookId)!.units[0]!
const WORDS = wordsOfUnit(UNIT)

/**
 * The ways of answering are arrow functions held in fields, so that `exam.speak` can be handed to
 * `take` without losing `this`.
 */
class TestOnScreen {
  constructor(readonly app: App) {}

  get screen() {
    return this.app.page('unit-test/test')
  }

  press = (name: string | RegExp) => this.screen.getByRole('button', { name }).click()

  /** Answers all words. Skips the first `skipped` ones by a double tap on "我不会", which must not skip the next word, too. */
  async take(answer: (word: (typeof WORDS)[number]) => Promise<void>, skipped = 0) {
    for (const [index, word] of WORDS.entries()) {
      // The counter proves that the previous step moved on by exactly one word. A double tap that
      // skipped two would show 3 where 2 is expected. The match is exact because a text like
      // "1/12" is also part of "11/12".
      await expect(this.screen.getByText(`${index + 1}/${WORDS.length}`, { exact: true })).toBeVisible()
      if (index >= skipped) await answer(word)
      if (index < skipped) await this.screen.getByRole('button', { name: '我不会' }).dblclick()
      else await this.press('提交')
    }
  }

  speak = async () => {
    // The recording starts only when the speech service is ready to receive it.
    await waitForSpeechService(this.app.browser)
    await this.press('点击跟读')
    await this.press('读完了')
    // The score must be on screen before `take` presses "提交".
    await expect(this.screen.getByText('100分')).toBeVisible()
  }

  write = async ({ name }: { name: string }) => {
    // Each letter is tapped on the app's own keyboard, which lies in the layer and not in the test
    // screen. Letters are added to what has already been typed.
    for (const letter of name) await this.app.layer.locator(`[data-code="${letter}"]`).click()
  }

  pick = ({ paraphrase }: { paraphrase: string }) => this.screen.getByRole('radio', { name: paraphrase, exact: true }).click()
}

test('passing three tests, one of them at the second try, unlocks the next unit', async ({ app, page }) => {
  // Four tests in a row, one of them spoken, need far more than the usual time.
  test.setTimeout(240_000)
  const { id } = await app.signIn(learner(BOOK.bookId, UNIT.groups.length, false))
  await app.store({ booklist: BOOK })
  // One prepared speech result is supplied for each word, so there are enough even though two
  // words are skipped. A result of 75 is shown as 100分.
  await page.request.post('/test/speech', { data: { parent: id, answers: WORDS.map(() => ({ score: 75 })) } })
  const exam = new TestOnScreen(app)
  const report = app.page('unit-test/report')
  const goOn = (name: string) => report.getByRole('button', { name }).click()

  const map = await app.open('pkg-study/wordlearning/index')
  await map.getByRole('button', { name: /^2-1/ }).click()
  await app.layer.getByRole('button', { name: '去单元测试' }).click()
  await app.layer.getByRole('button', { name: '发音测试 未测试' }).click()
  await exam.take(exam.speak, 2)
  await expect(report.getByRole('img', { name: '4颗星' })).toBeVisible()
  await expect(report.getByRole('listitem').last()).toContainText('100分')

  await goOn('前往听写测试')
  // Seven skipped words make this first dictation fail, so the report leads on to the next kind of
  // test and the dictation is still due afterwards.
  await exam.take(exam.write, 7)
  await expect(report.getByText('未默写')).toHaveCount(7)

  await goOn('前往音译汉测试')
  await exam.take(exam.pick)
  await goOn('前往听写测试')
  await exam.take(exam.write, 2)
  await goOn('已完成测试闯关')
  // The same button that led to the unit tests now opens the study page, which shows that the unit
  // is unlocked.
  await map.getByRole('button', { name: /^2-1/ }).click()
  await expect(app.page('pkg-study/analysis/index')).toBeVisible()

  const records = await app.open('unit-test/record')
  // The newest record comes first, and the failed dictation is kept beside the passed one.
  await expect(records.getByRole('heading', { level: 2 })).toHaveText(['听写测试', '音译测试', '听写测试', '发音测试'])
  await records.getByRole('button', { name: '查看生词' }).first().click()
  // The seventh word was skipped only in the first dictation, as the later one skipped just two.
  // The notebook therefore has to keep words from earlier tries.
  await expect(app.page('pk/notebook').getByText(WORDS[6]!.name, { exact: true })).toBeVisible()
})

test('a finished test whose replies were lost is submitted when the page is opened again, and counts once', async ({ app, page }) => {
  await app.signIn()
  await app.store({ booklist: BOOK })
  const exam = new TestOnScreen(app)
  // This is set up before the test starts, since the last answer sends the result without a
  // further step.
  const restoreReplies = await loseReplies(page, 'unitWordSubmit')
  await app.open(`unit-test/test?type=3&bookId=${BOOK.bookId}&unitId=${UNIT.id}`)
  await exam.take(exam.pick)
  await expect(exam.screen.getByRole('button', { name: '重新提交' })).toBeVisible({ timeout: 20000 })

  restoreReplies()
  await page.reload()
  await expect(app.page('unit-test/report').getByRole('img', { name: '5颗星' })).toBeVisible()
  // The result was sent more than once, but may leave only one record.
  await expect((await app.open('unit-test/record')).getByRole('article')).toHaveCount(1)
})

test('a child can change the last answer of a refused test, and hand it in again', async ({ app, page }) => {
  await app.signIn()
  const exam = new TestOnScreen(app)
  // The checks run while the request is still open, the only time when the notice about submitting
  // is certain to be due and the keyboard must be gone. The refusal follows after them.
  async function refuse(route: Route) {
    await expect(exam.screen).toContainText('正在提交')
    await expect(app.layer.getByRole('group', { name: '键盘' })).toBeHidden()
    await route.fulfill({ json: { code: 400, msg: '请稍后提交' } })
  }
  // Only the first submission is refused; the second one reaches the backend.
  await page.route('**/unitWordSubmit', refuse, { times: 1 })
  await app.open(`unit-test/test?type=2&bookId=${BOOK.bookId}&unitId=${UNIT.id}`)
  await exam.take(exam.write, WORDS.length - 1)
  await expect(app.toast('请稍后提交')).toBeVisible()
  // The last word is still in its field, so the extra letter is appended to it, and the report
  // must show the word followed by x.
  await exam.write({ name: 'x' })
  await exam.press('提交')
  await expect(app.page('unit-test/report')).toContainText(`${WORDS.at(-1)!.name}x`)
})

test('the time limit of a word pauses during a phone call', async ({ app, page }) => {
  // The fake clock has to be in place before the page starts its timers.
  await page.clock.install()
  await app.signIn()
  const screen = await app.open(`unit-test/test?type=3&bookId=${BOOK.bookId}&unitId=${UNIT.id}`)
  await expect(screen.getByRole('radio')).toHaveCount(4)
  await app.setHidden(true)
  // Ten minutes pass in the background, far beyond the limit, and the first word must still be
  // there. The ten seconds after the return are enough to use up the limit.
  await page.clock.runFor(600_000)
  await app.setHidden(false)
  await expect(screen).toContainText(`1/${WORDS.length}`)
  await page.clock.runFor(10_000)
  await expect(screen).toContainText(`2/${WORDS.length}`)
})

test('the word list of a unit is exported as a PDF with the chosen columns', async ({ app, page }) => {
  await app.signIn()
  await app.store({ booklist: BOOK })
  const list = await app.open(`unit-test/word-list?bookId=${BOOK.bookId}`)
  await expect(list.getByRole('listitem')).toHaveCount(50)
  await list.getByRole('listitem').last().scrollIntoViewIfNeeded()
  // The note about the end may lie outside the visible area, so only its presence is checked.
  await expect(list.getByText('没有更多了')).toBeAttached()

  await list.getByRole('button', { name: '全部' }).click()
  await app.layer.getByText(UNIT.name).click()
  await app.layer.getByRole('button', { name: '确定' }).click()
  await expect(list.getByRole('listitem')).toHaveCount(WORDS.length)
  await list.getByRole('switch', { name: '单词' }).click()
  await expect(list.getByText('rabbit')).toHaveCount(0)

  const sent = page.waitForRequest('**/exportWordPdf')
  await list.getByRole('button', { name: '打印' }).click()
  // `toEqual` compares the whole body. The book's number is a string here, as it comes from the
  // address, and only the column that was switched off is false.
  expect((await sent).postDataJSON()).toEqual({
    bookId: '4101',
    unitId: UNIT.id,
    showWord: false,
    showPhonetic: true,
    showParaphrase: true,
  })
  await expect(app.layer.getByText('Lumetta单词列表-彩虹版-三年级上册.pdf')).toBeVisible()
  const opened = page.waitForEvent('download')
  await app.layer.getByRole('button', { name: '打开PDF' }).click()
  const file = await opened
  expect(file.suggestedFilename()).toMatch(/^wordlist_\d{13}\.pdf$/)
  // Reading as latin1 turns each byte into one character, so the binary content survives. The `s`
  // flag lets the dot cross line breaks between the header and the end mark.
  expect(await readFile(await file.path(), 'latin1')).toMatch(/^%PDF-.*%%EOF\s*$/s)
})

test('a textbook with too many words can only be exported by unit', async ({ app, page }) => {
  await app.signIn()
  const counted = page.waitForResponse('**/selectWordNumByBookId*')
  const list = await app.open('unit-test/word-list?bookId=9000')
  // The page must know the number of words before printing is tried, or the refusal could not
  // depend on it.
  await (await counted).finished()
  await list.getByRole('button', { name: '打印' }).click()
  await expect(app.toast('这本书单词太多了，请分单元打印哦~')).toBeVisible()
})

test('each jump to the end of a long word list loads the next page', async ({ app }) => {
  await app.signIn()
  const list = await app.open('unit-test/word-list?bookId=9000')
  // Each round first waits for the rows of the previous jump, then jumps again: 50, 100, 150.
  for (const count of [50, 100, 150]) {
    await expect(list.getByRole('listitem')).toHaveCount(count)
    await list.locator('#h-root-box-content').evaluate((area) => area.scrollTo(0, area.scrollHeight))
  }
})

test('the last line of a word list is not covered on a phone with a home bar', async ({ app, page }) => {
  const phone = await page.context().newCDPSession(page)
  // The override goes through the DevTools protocol, so this test needs a Chromium browser.
  await phone.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 34 } })
  await app.signIn()
  const list = await app.open(`unit-test/word-list?bookId=${BOOK.bookId}`)
  const boxOf = async (text: string) => (await list.getByText(text).boundingBox({ timeout: 500 }))!
  // One jump may only load a further page, so the jump and the measurement are repeated until the
  // end note exists and fits. The short timeout in `boxOf` keeps a round without the note from
  // using up the 20 seconds.
  await expect(async () => {
    await list.locator('#h-root-box-content').evaluate((area) => area.scrollTo(0, area.scrollHeight))
    const [end, note] = [await boxOf('没有更多了'), await boxOf('部分词组还在拆分音节')]
    // One pixel of overlap is tolerated. With the note at y = 700, the last line may end at 701 at
    // most.
    expect(end.y + end.height).toBeLessThanOrEqual(note.y + 1)
  }).toPass({ timeout: 20000 })
})

test('the level map opens the word list of its textbook, and the back arrow returns', async ({ app }) => {
  await app.signIn(learner(BOOK.bookId, 1, false))
  await app.store({ booklist: BOOK })
  const map = await app.open('pkg-study/wordlearning/index')
  await expect(map.getByRole('button', { name: /^1-1/ })).toBeVisible()
  await map.getByRole('button', { name: '单词表' }).click()
  const list = app.page('unit-test/word-list')
  await expect(list.getByRole('listitem').first()).toContainText(WORDS[0]!.name)
  await list.getByRole('button', { name: '返回' }).click()
  await expect(map).toBeVisible()
})

test.describe('on a tablet', () => {
  test.use({ viewport: { width: 768, height: 1024 } })
  test('a test with a time limit shows its submit button without scrolling', async ({ app }) => {
    await app.signIn()
    const screen = await app.open(`unit-test/test?type=3&bookId=${BOOK.bookId}&unitId=${UNIT.id}`)
    await expect(screen.getByRole('radio')).toHaveCount(4)
    // The ratio of 1 demands that the whole button is visible, not just its edge.
    await expect(screen.getByRole('button', { name: '提交' })).toBeInViewport({ ratio: 1 })
  })
})
