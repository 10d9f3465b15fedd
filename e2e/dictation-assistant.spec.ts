/*
 * Takes dictations from the choice of words in the picker, through the player, to the result page
 * with its coins. An online dictation is typed on the app's keyboard, while one on paper plays the
 * words by itself. The tests interfere with this path by losing replies, holding back an answer or
 * moving the page's clock, and check that no answer, word or choice of textbook gets mixed up.
 * Network handlers and the clock are set up before the pages that depend on them open.
 */
import { audioOf, meaningAudioOf } from '../backend/media/speech'
import type { DictationWord } from '../src/api/dictation'
import { anotherPhone, expect, test, type App } from './app'
import { loseReplies, prepareMedia, waitForPaint } from './network'

const PICKER = 'dictation/assistant'
const PLAYER = 'dictation/spelling'
const RESULT = 'dictation/speling-complete'

/** Opens the picker and chooses a word of each of the first two units. */
async function pickCatAndMilk(app: App) {
  const picker = await app.open(PICKER)
  // The button's name has more text around the unit, hence a pattern such as `/animals.*的单词/`. The
  // word is matched exactly, so that a longer word containing "cat" isn't chosen.
  for (const [unit, word] of Object.entries({ animals: 'cat', tasty: 'milk' })) {
    await picker.getByRole('button', { name: new RegExp(`${unit}.*的单词`) }).click()
    await picker.getByRole('checkbox', { name: word, exact: true }).click()
  }
  await expect(picker).toContainText('已选2词')
  return picker
}

/**
 * Taps one key for each letter, then confirms. With an empty text it only confirms.
 */
async function type(app: App, text: string) {
  const keyboard = app.layer.getByRole('group', { name: '键盘' })
  for (const letter of text) await keyboard.locator(`[data-code="${letter}"]`).click()
  await keyboard.getByRole('button', { name: '确认' }).click()
}

test('a dictation is typed, submitted after a lost connection, and its shared result opens for a guest', async ({ app, page, browser }) => {
  test.slow()
  await app.signIn()
  const picker = await pickCatAndMilk(app)
  await picker.getByRole('button', { name: '在线听写' }).click()
  const player = app.page(PLAYER)
  await expect(player.getByRole('timer')).toBeVisible()
  await type(app, '')
  // Confirming without a letter must not lead to the second word.
  await expect(player).toContainText('1/2')
  await type(app, 'ca')
  await player.getByRole('button', { name: '上一个' }).click()
  // The first answer has to be kept when the child goes back: "ca" and "t" make "cat". If it were
  // lost, the answer would be "t", and the single coin expected below would not be earned, as
  // "milc" is wrong, too.
  await type(app, 't')

  const restoreReplies = await loseReplies(page, 'wordDictationSubmit')
  await type(app, 'milc')
  const again = player.getByRole('button', { name: '重新提交' })
  await again.waitFor({ timeout: 20000 })
  // Replies must get through again before the second attempt, or that one would fail like the
  // first.
  restoreReplies()
  await again.click()

  const result = app.page(RESULT)
  await expect(result).toContainText('恭喜获得1学币')
  await expect(result.getByRole('listitem').filter({ hasText: 'milc' }).getByAltText('错误')).toBeVisible()
  await result.getByRole('button', { name: '分享报告' }).click()
  const poster = app.layer.getByRole('dialog', { name: '海报' })
  await expect(poster.getByRole('status')).toBeHidden()
  await poster.getByRole('button', { name: '保存海报' }).click()
  // Starts waiting for the toast before the tap, so that a toast that soon disappears isn't
  // missed.
  await Promise.all([app.toast('保存成功').waitFor(), page.getByRole('button', { name: '保存', exact: true }).click()])

  await result.getByRole('button', { name: '分享给好友' }).click()
  // Takes the address from the displayed text, up to the next space. It ends in the id of the
  // dictation, which is replaced further down.
  const [link] = /dictation\/\S+/.exec(await page.getByText(`${RESULT}?userId=`).innerText())!
  const guest = await anotherPhone(browser)
  // Only the first request fails, so the tap on "点击重试" gets the real result.
  await guest.browser.route('**/selectDictationLog*', (route) => route.abort(), { times: 1 })
  const shared = await guest.open(link)
  await shared.getByRole('button', { name: '点击重试' }).click()
  await expect(shared).toContainText('milc')
  await expect(shared).not.toContainText(/学币|分享/)

  // The id in a link may be too long for a number.
  const longId = '1234567890123456789'
  // Read as a number, the id would become 1234567890123456800, and no request would match this
  // pattern.
  const asked = guest.browser.waitForRequest(`**/selectDictationLog?*dictationId=${longId}*`)
  await guest.open(link.replace(/\d+$/, longId))
  await asked
  await guest.browser.close()
})

test('a dictation on paper plays all words in both languages; then no words are chosen any more', async ({ app, page }) => {
  test.slow()
  await prepareMedia(page, audioOf('cat'), meaningAudioOf('n. 猫'), audioOf('milk'), meaningAudioOf('n. 牛奶'))
  await app.signIn({ dictationConfig: { playMode: 3, playOrder: 1, playInterval: 5, playTimes: 1 } })
  // A set keeps the order in which its entries were first added and drops repeats. The check below
  // is therefore about the order of the recordings, not how often each was loaded.
  const heard = new Set<string | undefined>()
  page.on('response', (reply) => {
    // File names are encoded in the address: "%E7%8C%AB.mp3" is added as "猫".
    if (reply.ok() && reply.url().includes('/files/speech/')) heard.add(/([^/]+)\.mp3/.exec(decodeURIComponent(reply.url()))?.[1])
  })
  const picker = await pickCatAndMilk(app)
  const settings = page.waitForResponse('**/selectUserDictationConfig*')
  await picker.getByRole('button', { name: '纸上听写' }).click()
  // The dictation must start with the settings stored above, so their response has to be complete
  // and drawn before the start button is tapped.
  await (await settings).finished()
  await waitForPaint(page)
  await app.layer.getByRole('button', { name: '准备好了，开始听写' }).click()

  const result = app.page(RESULT)
  // The clock isn't replaced here, so the recordings play in real time and need far more than the
  // usual wait.
  await expect(result).toContainText('恭喜获得2学币', { timeout: 45000 })
  expect([...heard]).toEqual(['cat', '猫', 'milk', '牛奶'])
  await expect(result.getByRole('listitem')).toHaveText([/cat/, /milk/])
  await result.getByRole('button', { name: '返回' }).last().click()
  // The picker was left open below the other pages, so this shows that the finished dictation
  // cleared its choice.
  await expect(picker).toContainText('已选0词')
  await Promise.all([app.toast('请选择单词').waitFor(), picker.getByRole('button', { name: '纸上听写' }).click()])
  await picker.getByRole('button', { name: '返回' }).click()
  await expect(app.page('pages/index/index')).toBeVisible()
})

test('a dictation on paper pauses while the child reports an error', async ({ app, page }) => {
  await prepareMedia(page, audioOf('cat'), audioOf('milk'))
  // Must come before the app opens, so that its timers are created on the clock that `runFor`
  // moves.
  await page.clock.install()
  await app.signIn()
  const picker = await pickCatAndMilk(app)
  // The response gives the ids in the order of playing, so each report below can be compared with
  // the word at the same index.
  const chosen = page.waitForResponse('**/wordIdsDictation')
  await picker.getByRole('button', { name: '纸上听写' }).click()
  const { data: words } = (await (await chosen).json()) as { data: DictationWord[] }
  await app.layer.getByRole('button', { name: '准备好了，开始听写' }).click()

  const player = app.page(PLAYER)
  const report = app.layer.getByRole('dialog', { name: '反馈信息' })
  for (const [index, { wordId }] of words.entries()) {
    await expect(player).toContainText(`${index + 1}/2`)
    await player.getByRole('button', { name: '反馈' }).click()
    await report.getByText('其他').click()
    await report.getByRole('textbox').fill('听不清')
    await expect(player.locator('.playing')).toHaveCount(0)
    // If the dictation went on behind the dialog, it would leave this word within the 30 seconds,
    // and the next steps would no longer fit it.
    await page.clock.runFor(30_000)
    const sent = page.waitForRequest('**/englishWordFeedback/add')
    await report.getByRole('button', { name: '提交' }).click()
    expect((await sent).postDataJSON()).toMatchObject({ englishWordFeedback: { wordId, title: '听不清' } })
    await expect(report).toBeHidden()
    // With the dialog closed, five seconds lead on to the next word or, after the second one, to
    // the result.
    await page.clock.runFor(5000)
  }
  await expect(app.page(RESULT)).toContainText('恭喜获得2学币')
})

test('a late answer with the units of the previous textbook is ignored', async ({ app, page }) => {
  await app.signIn({ bookId: 600 })
  let release = () => {}
  const late = new Promise<void>((resolve) => (release = resolve))
  // Holds back only the units of textbook 600; those of the newly chosen one arrive at once.
  await page.route('**/selectUnitWordBook?bookId=600*', (route) => late.then(() => route.continue()))
  const picker = await app.open(PICKER)
  await expect(picker).toContainText('加载中...')
  await picker.getByRole('button', { name: '切换教材' }).click()
  const books = app.page('pkg-extra/textbook/index')
  await books.getByRole('article').filter({ hasText: '彩虹版-三年级上册' }).getByRole('button', { name: '选择教材' }).click()
  await expect(picker).toContainText('三年级上册')

  // Released only when the new textbook is shown, so the old units arrive last and would replace
  // the new ones if they were accepted.
  release()
  await expect(picker).toContainText('没有更多单元了')
  await expect(picker).toContainText('Unit 1')
  await expect(picker).not.toContainText('A tasty day')
})
