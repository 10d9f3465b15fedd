/*
 * Drives the flashcard pages in a browser: the catalogue with its search, the words of one
 * category, and the study screen with its swipes, further loading, automatic play and spoken
 * scores. The tests of the catalogue and of a category move between pages by taps. The others call
 * openStudy, which puts a word list and settings into the phone's storage and then opens the study
 * page directly at a chosen card. Scores come from the test server, where a test leaves answers
 * for its own parent before the child reads.
 */
import type { DictionaryWord } from '../src/api/dictionaryWord'
import type { FlashcardSettings, FlashcardStudyCache } from '../src/features/practice/flashcards/stored'
import { expect, test, waitForSpeechService, type App } from './app'

const CATALOGUE = 'pkg-extra/word-flashcards/index'
const CATEGORY = 'pkg-extra/word-flashcards/detail'
const STUDY = 'pkg-extra/word-flashcards/study'

/** A category of 21 words: one more than a page of the server's answer contains. */
const TRAFFIC = 28

/** Stores the first 20 words of a category, as its page does, and opens the flashcard with this index. */
async function openStudy(app: App, index: number, settings: Partial<FlashcardSettings> = {}) {
  // The words are fetched from the server instead of being written here, so the card names always
  // match what the server sends for page 1.
  const reply = await app.browser.request.get('/oku-api/parent/dictionaryWord/getDictionaryWordByCategoryId', {
    params: { id: TRAFFIC, pageNum: 1, pageSize: 20 },
  })
  const { list, total } = ((await reply.json()) as { data: { list: DictionaryWord[]; total: number } }).data
  // Page 1 is already in list, while pageNum is 2 and listFinished is false. With a total of 21,
  // the study page therefore still has one word to load.
  const study: FlashcardStudyCache = { list, index, categoryId: TRAFFIC, pageNum: 2, listFinished: false, total }
  // Both values are handed over as JSON strings. That is why the test of automatic mode has to
  // parse the settings twice when it reads them back.
  await app.store({ WORD_FLASHCARD_STUDY: JSON.stringify(study), WORD_FLASHCARD_SETTINGS: JSON.stringify(settings) })
  const page = await app.open(`${STUDY}?id=${TRAFFIC}&index=${index}`)
  // Works for indexes 0 to 19 only: list[20] is undefined, and reading its name would throw. The
  // 21st word is therefore recognised by the text "21/21" instead.
  const card = (index: number) => page.getByRole('article', { name: list[index]!.name, exact: true })
  return { page, card }
}

test('categories load page by page and can be searched by name', async ({ app }) => {
  const catalogue = await app.open(CATALOGUE)
  const last = catalogue.getByRole('button', { name: '常用短语' })
  await expect(catalogue.getByRole('button', { name: '职业' })).toBeVisible()
  await expect(last).toBeHidden()
  // One scroll reaches only the end of what has loaded so far, and each further page makes the
  // list longer. So scrolling is repeated until the last category is on the screen, with a short
  // timeout to keep each attempt brief.
  await expect(async () => {
    await catalogue.locator('.page-scroller').evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))
    await expect(last).toBeInViewport({ timeout: 500 })
  }).toPass()
  await expect(catalogue.getByText('没有更多了')).toBeVisible()

  await catalogue.getByRole('button', { name: '搜索' }).click()
  const search = app.page('pkg-extra/word-flashcards/search')
  const field = search.getByRole('textbox', { name: '搜索' })
  await expect(field).toBeFocused()
  await field.fill('没有这种')
  await expect(search.getByText('暂无搜索结果')).toBeVisible()
  await field.fill('水')
  // The array asks for exactly one list item, so a second result would fail the test as well.
  await expect(search.getByRole('listitem')).toHaveText([/水果\s*18词/])
  await search.getByRole('button', { name: '清空' }).click()
  await expect(search.getByRole('listitem')).toHaveCount(0)
  await field.fill('水果')
  await field.press('Enter')
  await search.getByRole('listitem').getByRole('button').click()
  await expect(app.page(CATEGORY).getByRole('heading', { name: '水果' })).toBeVisible()
})

test('a category is studied card by card', async ({ app }) => {
  const category = await app.open(`${CATEGORY}?id=12&name=${encodeURIComponent('水果')}`)
  await category.getByRole('button', { name: /^banana/ }).click()
  const study = app.page(STUDY)
  const place = study.getByRole('progressbar')
  const banana = study.getByRole('article', { name: 'banana' })
  await expect(banana).toBeVisible()
  // The position is read from the page, so the test does not depend on where banana stands in its
  // category.
  const start = Number(await place.getAttribute('aria-valuenow'))

  await study.getByRole('button', { name: '下一词' }).click()
  await expect(place).toHaveAttribute('aria-valuenow', String(start + 1))
  await expect(banana).toBeHidden()

  // Drags 160 px to the right, in several steps so that the page receives moves between press and
  // release. This must lead back to the previous card.
  const { mouse } = app.browser
  await mouse.move(100, 300)
  await mouse.down()
  await mouse.move(260, 310, { steps: 4 })
  await mouse.up()
  await expect(banana).toBeVisible()
})

test('the "i" of "fire engine" can be red, as the font does not join it with the "f"', async ({ app }) => {
  const { card } = await openStudy(app, 15)
  await expect(card(15).getByRole('heading', { name: 'fire engine' })).toHaveCSS('font-variant-ligatures', 'no-common-ligatures')
})

test('more words load after the last card, and a toast tells that there are no more', async ({ app }) => {
  // Index 19 is the last of the 20 stored words, so the next card needs a request for page 2.
  const { page, card } = await openStudy(app, 19)
  await expect(card(19)).toBeVisible()
  await page.getByRole('button', { name: '下一词' }).click()
  await expect(page.getByText('21/21')).toBeVisible()
  await page.getByRole('button', { name: '下一词' }).click()
  await expect(app.toast('已经是最后一个了')).toBeVisible()

  // After the reload, one step back shows card 18. So the page started at index 19 again, where it
  // was first opened, and not at the 21st word.
  await app.browser.reload()
  await page.getByRole('button', { name: '上一词' }).click()
  await expect(card(18)).toBeVisible()
})

test('in automatic mode, the next card follows after the word was played', async ({ app }) => {
  const { page, card } = await openStudy(app, 0, { switchMode: 'auto', playTimes: 1 })
  const spoken: string[] = []
  // Listens only once the page is open, and card 3 may already be speaking when the loop ends. The
  // number of sounds is therefore checked as a minimum.
  app.browser.on('request', (request) => request.url().includes('/speech/1/') && spoken.push(request.url()))
  for (const index of [1, 2, 3]) await expect(card(index)).toBeVisible()
  expect(spoken.length).toBeGreaterThanOrEqual(3)

  await page.getByRole('button', { name: '单词设置' }).click()
  await app.layer.getByRole('radio', { name: '手动切换' }).click()
  await app.layer.getByRole('radio', { name: '3次' }).click()
  await app.layer.getByRole('button', { name: '关闭' }).click()
  const stored = await app.browser.evaluate(
    () => JSON.parse(JSON.parse(localStorage.WORD_FLASHCARD_SETTINGS as string) as string) as object,
  )
  // The test never sets voiceEvalEnabled, so its false must have been filled in by the app.
  expect(stored).toEqual({ switchMode: 'manual', playTimes: 3, voiceEvalEnabled: false })
})

test('a late score is not shown on the next card; in automatic mode, a score opens the next card', async ({ app, page: browser }) => {
  const { id } = await app.signIn()
  // The first answer is held back until the release request below, and the second is sent without
  // waiting.
  await browser.request.post('/test/speech', { data: { parent: id, answers: [{ score: 95, hold: true }, { score: 50 }] } })
  const answers: string[] = []
  // The listener must be in place before the page opens, because a socket that was opened earlier
  // would not be reported.
  browser.on('websocket', (socket) => socket.on('framereceived', ({ payload }) => answers.push(String(payload))))
  const { page, card } = await openStudy(app, 0, { switchMode: 'auto', voiceEvalEnabled: true })
  const microphone = page.getByRole('button', { name: '点击跟读' })
  const finish = page.getByRole('button', { name: '读完了' })
  const read = async () => {
    await waitForSpeechService(browser)
    await microphone.click()
    await finish.click()
  }

  await read()
  await page.getByRole('button', { name: '下一词' }).click()
  await expect(card(1)).toBeVisible()
  // A release that comes before the reading has reached the server may have nothing to let go. It
  // is repeated until the frame with 95 has arrived in the browser.
  await expect
    .poll(async () => {
      await browser.request.post('/test/speech/release', { data: { parent: id } })
      return answers.some((answer) => answer.includes('"overall":95'))
    })
    .toBe(true)
  // The score of card 0 has reached the page by now, so a microphone that still asks for a reading
  // shows that card 1 did not take it over.
  await expect(microphone).toBeVisible()

  await read()
  await expect(page.getByRole('button', { name: '50分' })).toBeVisible()
  await expect(card(2)).toBeVisible()
})
