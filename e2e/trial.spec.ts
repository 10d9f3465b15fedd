/*
 * A child's trial lesson is played through here: choosing a unit, studying its words, the quiz,
 * the timed-free path into the challenge, and the result with its details and records. The helpers
 * find each word by its picture and each right option by the paraphrase from the backend's own
 * content, so the word lists in the tests must follow the order in which the app asks. Several
 * tests leave, reload or lose replies halfway, and then check that progress or answers survive.
 * Such steps first wait for the saving request or the retry button, since leaving earlier would
 * test something else.
 */
import type { Locator } from '@playwright/test'
import { bookById, groupsOf } from '../backend/content'
import { expect, test } from './app'
import { loseReplies } from './network'

const WORDS = groupsOf(bookById(600)!).flatMap(({ words }) => words)
/**
 * The lookup takes the first word of this name in book 600, and a name that isn't in the book
 * makes the test throw.
 */
const meaningOf = (name: string) => WORDS.find((word) => word.name === name)!.paraphrase

const button = (within: Locator, name: string) => within.getByRole('button', { name, exact: true })
const wordImage = (study: Locator, name: string) => study.getByRole('img', { name, exact: true })

/**
 * The names must be in the order of the lesson, because each picture is awaited before its word is
 * marked.
 */
async function markAsKnown(study: Locator, names: string[]) {
  for (const name of names) {
    await expect(wordImage(study, name)).toBeVisible()
    await button(study, '认识').click()
    await button(study, 'YES').click()
  }
}

/**
 * Gives right answers only. A word that comes up more than once must be listed once for each time
 * it is asked.
 */
async function answer(study: Locator, names: string[]) {
  for (const name of names) {
    await expect(wordImage(study, name)).toBeVisible()
    // The options are disabled until the mark of the previous answer has disappeared.
    await expect(button(study, meaningOf(name))).toBeEnabled()
    await button(study, meaningOf(name)).click()
  }
}

test('a new child studies a unit, leaves, continues, and gets to the challenge after a lost reply', async ({ app, page }) => {
  test.slow()
  await app.signIn()
  await (await app.open('pkg-extra/textbook/index')).getByText('极速体验').click()
  const picker = app.page('trial-class/index')
  // The wait for the toast starts together with the click, as a toast can vanish before a later
  // check looks for it.
  await Promise.all([app.toast('请选择课本').waitFor(), button(picker, '开始学习').click()])
  await picker.getByRole('checkbox', { name: /animals/ }).click()
  await button(picker, '开始学习').click()

  const study = app.page('trial-class/test')
  // The child first takes the long way for an unknown word, with two rounds of reading. This
  // doesn't advance the count: after dog and panda are marked as known, the lesson continues at
  // 3/5.
  for (const name of ['不认识', '读2轮', '读1轮', '下一词']) await button(study, name).click()
  await markAsKnown(study, ['dog', 'panda'])
  const saved = app.browser.waitForResponse('**/wordStudyOut')
  await button(study, '返回').click()
  // The picker is used again only after the progress has reached the server, otherwise the lesson
  // could start without it.
  await saved
  await button(picker, '开始学习').click()
  await expect(study).toContainText('3/5')
  await markAsKnown(study, ['cat', 'rabbit', 'elephant'])

  // The first option that lacks the meaning of dog is a wrong answer, given on purpose.
  await study
    .getByRole('group', { name: '选项' })
    .getByRole('button')
    .filter({ hasNotText: meaningOf('dog') })
    .first()
    .click()
  // Replies must be lost from before the last answer, because that answer triggers the submission.
  const restoreReplies = await loseReplies(page, 'wordStudySubmit')
  // After the mistake, dog has to be answered four times and each other word twice, 12 answers in
  // all. Five words without a mistake take 10, as in the next test.
  await answer(study, 'dog panda cat dog panda cat rabbit dog elephant rabbit dog elephant'.split(' '))
  await expect(button(study, '重新提交')).toBeVisible({ timeout: 20000 })
  restoreReplies()
  await button(study, '重新提交').click()
  await button(app.layer, '立即前往').click()
  await button(app.page('trial-class/challenge'), '返回').click()
  await expect(picker).toBeVisible()
  // After the reload, the page can't show data from before the lesson.
  await page.reload()
  await expect(picker.getByRole('checkbox', { name: /animals/ })).toBeChecked()
  await button(picker, '开始学习').click()
  await button(app.layer, '再学一遍').click()
  await expect(study).toContainText('1/5')
})

test('after the quiz of one group of words, the next group begins, and continues there after a break', async ({ app, page }) => {
  test.slow()
  await app.signIn()
  const picker = await app.open('trial-class/index')
  await picker.getByRole('checkbox', { name: /Let us go/ }).click()
  await button(picker, '开始学习').click()

  const study = app.page('trial-class/test')
  await markAsKnown(study, ['car', 'bus', 'bike', 'train', 'plane'])
  // Each of the five words is asked twice, the first three in turn and then the last two.
  await answer(study, 'car bus bike car bus bike train plane train plane'.split(' '))
  await markAsKnown(study, ['ship'])
  const saved = page.waitForResponse('**/wordStudyOut')
  await button(study, '返回').click()
  // The report covers all five words of the second group, and only ship is finished. An array in
  // `toMatchObject` must also have the same length, so a missing or extra entry fails. One
  // finished word out of five is why the lesson later resumes with boat at 2/5.
  expect((await saved).request().postDataJSON()).toMatchObject([1, 0, 0, 0, 0].map((isFinish) => ({ gindex: 2, studyType: 1, isFinish })))
  await button(picker, '开始学习').click()
  await expect(wordImage(study, 'boat')).toBeVisible()
  await expect(study).toContainText('2/5')
})

test('a challenge is submitted even if the app was closed, and appears in the details and records', async ({ app, page }) => {
  await app.signIn()
  const picker = await app.open('trial-class/index')
  await picker.getByRole('checkbox', { name: /animals/ }).click()
  await button(picker, '极速挑战').click()

  const challenge = app.page('trial-class/challenge')
  for (let number = 1; number <= 5; number++) {
    await expect(challenge).toContainText(`${number}/5`)
    // Question 2 is left open, so that the answer card has one gap to report.
    if (number !== 2) await button(challenge, meaningOf(await challenge.locator('h2').innerText())).click()
    await button(challenge, '下一题').click()
  }
  await expect(app.layer).toContainText('未完成题目：1')
  await button(app.layer, '第2题 未答').click()
  const missed = await challenge.locator('h2').innerText()
  // The gap is filled with a wrong option. Four right answers out of five give the 80 points
  // expected below.
  await challenge
    .getByRole('group', { name: '选项' })
    .getByRole('button')
    .filter({ hasNotText: meaningOf(missed) })
    .first()
    .click()

  await button(challenge, '答题卡').click()
  await button(app.layer, '交卷').click()
  const restoreReplies = await loseReplies(page, 'wordTestPaper/submit')
  await button(app.layer, '确认').click()
  await expect(button(challenge, '重新提交')).toBeVisible({ timeout: 20000 })
  // Replies work again before the reload, and nobody presses "重新提交": the reopened page has to hand
  // in the stored answers by itself.
  restoreReplies()
  await page.reload()

  const result = app.page('trial-class/result')
  await expect(result).toContainText('80 分')
  await expect(result.getByRole('img', { name: '4颗星' })).toBeVisible()
  await button(result, '查看详情').click()
  const detail = app.page('trial-class/detail')
  await button(detail, '答题卡').click()
  await button(app.layer, '第2题 错误').click()
  await expect(detail.locator('h2')).toHaveText(missed)
  await expect(detail.getByAltText('错误')).toBeVisible()
  // Both pictures are checked, because a question marked as right and wrong at once would satisfy
  // the line above.
  await expect(detail.getByAltText('正确')).toBeHidden()

  await app.open('trial-class/index')
  await button(picker, '测试记录').click()
  await app
    .page('trial-class/record')
    .getByRole('button', { name: /animals.*80/ })
    .click()
  await expect(result).toContainText('80 分')
})

// `leadsTo` is the page where the visitor ends up. The first two routes stay and explain
// themselves, while the other two pass on to another page.
for (const [route, text, leadsTo] of [
  ['trial-class/test', '还没有选择单元', 'trial-class/test'],
  ['trial-class/detail', '从“测试记录”里打开', 'trial-class/detail'],
  ['trial-class/result', '暂无测试记录', 'trial-class/record'],
  ['trial-class/challenge', '单词学习', 'pages/index/index'],
] as const) {
  test(`${route} without parameters shows a message or another page`, async ({ app }) => {
    await app.signIn()
    await app.open(route)
    await expect(app.page(leadsTo)).toContainText(text)
  })
}

test('a report that the server refuses shows an error, and a button to the choice of units', async ({ app }) => {
  await app.signIn()
  const result = await app.open('trial-class/result?paperId=1')
  await expect(button(result, '加载失败，点击重试')).toBeVisible()
  await button(result, '重新挑战').click()
  await expect(app.page('trial-class/index')).toBeVisible()
})

test('a guest who opens a shared link must sign in, and then returns to its page', async ({ app, page }) => {
  await app.open('trial-class/index')
  // The pattern ends with `$`, so the address to return to must be exactly the encoded path of the
  // page.
  await expect(page).toHaveURL(/pages\/login\/index\?redirect=%2Ftrial-class%2Findex$/)
})
