/*
 * Plays through the word lesson as a child would: reading aloud, choosing the meaning and
 * spelling, for the words of a level or for wrong words from the notebook. The helper of the study
 * module performs the steps on the screen, while the tests set the speech scores and disturb the
 * network. A level is given by the query of the address, whereas wrong words are passed in it as
 * JSON and are also put into the notebook at sign-in. What matters at the end is that a level is
 * submitted once replies work again, and that studied words leave the notebook.
 */
import type { WordPronunciation } from '../src/api/wordGroupRecord'
import { expect, test, waitForSpeechService, type App } from './app'
import { loseReplies } from './network'
import { LessonOnScreen, LEVEL, wordsOfLevel } from './study'

const ROUTE = 'pkg-study/analysis/index'

async function openLesson(app: App, query: Record<string, string>) {
  // Values must be encoded because the words of the notebook arrive as JSON, whose quotes and
  // other special characters would break the query.
  const parameters = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  return new LessonOnScreen(await app.open(`${ROUTE}?${parameters.join('&')}`))
}

test('a child studies a level from the first word to its submission, whose replies are lost at first', async ({ app, page }) => {
  test.slow()
  const words = await wordsOfLevel(app)
  const { id } = await app.signIn()
  // The scores are queued for this parent, so the account has to exist first. The 40 asks for
  // another try, and the 60 leads on to choosing the meaning.
  await page.request.post('/test/speech', { data: { parent: id, answers: [{ score: 40 }, { score: 60 }] } })
  const lesson = await openLesson(app, LEVEL)
  const { screen } = lesson
  const [first, second, third, ...rest] = words as [WordPronunciation, WordPronunciation, WordPronunciation]

  await expect(lesson.word(first)).toBeVisible()
  await lesson.readAloud()
  await expect(screen.getByText('40分')).toBeVisible()
  await expect(screen.getByAltText('再试一次')).toBeVisible()
  await lesson.readAloud()
  await lesson.wrongChoice().click()
  await expect(screen.getByAltText('再试一次')).toBeVisible()
  await lesson.choice(first).click()
  await expect(screen.getByAltText('答对啦')).toBeVisible()
  await lesson.spell(first)
  await expect(screen.getByAltText('答对啦')).toBeVisible()
  // The word is done: a tap on another step must not repeat it.
  await lesson.step('选义').click()

  // Replies must be lost before the last word is spelled, because that sends the submission
  // without a further tap.
  const restoreReplies = await loseReplies(page, 'wordReadSubmit')
  // The first word had a wrong answer, so it is repeated after two others.
  for (const [done, word] of [second, third, first, ...rest].entries()) {
    await expect(lesson.word(word)).toBeVisible()
    await expect(screen.getByText(`${done + 1}/${words.length}`)).toBeVisible()
    // Spelling alone completes a word, so reading and choosing are left out here.
    await lesson.step('拼写').click()
    await lesson.spell(word)
  }
  const again = screen.getByRole('button', { name: '重新提交' })
  await expect(again).toBeVisible()
  // Replies have to work again before the tap, or the new submission would get lost like the
  // first.
  restoreReplies()
  await again.click()
  await expect(app.page('pkg-study/wordrecall/index')).toBeVisible()
  expect(page.url()).toContain(new URLSearchParams(LEVEL).toString())
})

test('after three readings, the next step follows, whatever the scores', async ({ app, page }) => {
  const { id } = await app.signIn()
  // All three scores are too low to pass: even 40 asks for another try in the test above. So it is
  // the number of readings that leads on.
  await page.request.post('/test/speech', { data: { parent: id, answers: [{ score: 10 }, { score: 20 }, { score: 30 }] } })
  const lesson = await openLesson(app, LEVEL)
  for (const score of [10, 20]) {
    await lesson.readAloud()
    await expect(lesson.screen.getByText(`${score}分`)).toBeVisible()
  }
  // Two readings must not be enough, which is checked before the third one.
  await expect(lesson.step('跟读')).toHaveAttribute('aria-current', 'step')
  await lesson.readAloud()
  await expect(lesson.step('选义')).toHaveAttribute('aria-current', 'step')
})

test('switching to another step stops the recording', async ({ app, page }) => {
  await app.signIn()
  const lesson = await openLesson(app, LEVEL)
  const microphone = lesson.screen.getByRole('button', { name: '点击跟读' })
  await waitForSpeechService(page)
  await microphone.click()
  await expect(lesson.screen.getByRole('button', { name: '读完了' })).toBeVisible()
  // Leaving the step and coming back must show the button that starts a recording, not the one
  // that ends it.
  await lesson.step('拼写').click()
  await lesson.step('跟读').click()
  await expect(microphone).toBeVisible()
})

test('after two wrong spellings, the child can skip the word', async ({ app }) => {
  const [first, second] = (await wordsOfLevel(app)) as [WordPronunciation, WordPronunciation]
  await app.signIn()
  const lesson = await openLesson(app, LEVEL)
  await lesson.step('拼写').click()
  for (let wrong = 0; wrong < 2; wrong++) {
    await lesson.spell(first, false)
    await expect(lesson.screen.getByAltText('再试一次')).toBeVisible()
    // The wrong letters are cleared after a while. Spelling again before the fields are empty
    // would mix both attempts.
    await expect(lesson.screen.locator('.filled')).toHaveCount(0)
  }
  await lesson.screen.getByRole('button', { name: '跳过' }).click()
  await expect(lesson.word(second)).toBeVisible()
  // Unlike a word with a wrong choice, a skipped word counts as done, so the second one is shown
  // as 2/5.
  await expect(lesson.screen.getByText('2/5')).toBeVisible()
})

test.describe('wrong words of the notebook', () => {
  /** Opens a lesson with words from the notebook of wrong words. `left` returns those that are still in the notebook. */
  async function openMistakes(app: App, words: WordPronunciation[]) {
    // The notebook is filled with the ids alone. The lesson gets the whole words through its
    // address, so a test can change them without affecting the notebook.
    const battle = words.map(({ id }) => ({ wordId: id, time: '2026-01-05 10:00:00' }))
    const { token } = await app.signIn({ mistakes: { battle } })
    // This is a function so that the notebook is read anew on each call. It reads one page of ten
    // entries, which is enough for the three words used at most.
    const left = async () => {
      const params = { type: 1, bookId: LEVEL.bookId, pageNum: 1, pageSize: 10 }
      const reply = await app.browser.request.get('/oku-api/pk/getPkUserWordMistake', { params, headers: { authorization: token } })
      const { data } = (await reply.json()) as { data: { list: { wordPronunciationVoList: WordPronunciation[] }[] } }
      return data.list.flatMap(({ wordPronunciationVoList }) => wordPronunciationVoList.map(({ name }) => name))
    }
    return { lesson: await openLesson(app, { data: JSON.stringify(words) }), left }
  }

  test('disappear from it when they are studied, also after a double tap', async ({ app }) => {
    const [spelled, ...others] = (await wordsOfLevel(app)).slice(0, 3) as [WordPronunciation, WordPronunciation, WordPronunciation]
    // Without chunks there is nothing to spell, so these two words can be completed by choosing
    // the meaning.
    const [whole, last] = others.map((word) => ({ ...word, wordSplit: '' })) as [WordPronunciation, WordPronunciation]
    const { lesson, left } = await openMistakes(app, [spelled, whole, last])
    await lesson.step('拼写').click()
    await lesson.spell(spelled)

    // This word has no chunks to spell, so it begins with reading aloud, although the last step was spelling.
    await expect(lesson.word(whole)).toBeVisible()
    await expect(lesson.step('跟读')).toHaveAttribute('aria-current', 'step')
    await lesson.step('选义').click()
    // The second tap may land when the next word is already shown. It must not answer that word,
    // so the lesson has to stop at 3/3 and wait for a choice.
    await lesson.choice(whole).dblclick()
    await expect(lesson.word(last)).toBeVisible()
    await expect(lesson.screen.getByText('3/3')).toBeVisible()
    await expect(lesson.choice(last)).toBeEnabled()
    await lesson.choice(last).click()

    await expect(app.toast('消灭成功')).toBeVisible()
    await expect(app.page('pk/notebook')).toBeVisible()
    expect(await left()).toEqual([])
  })

  test('disappear one by one, if the child leaves before the end', async ({ app }) => {
    const [first, second] = (await wordsOfLevel(app)) as [WordPronunciation, WordPronunciation]
    const { lesson, left } = await openMistakes(app, [first, second])
    await lesson.step('拼写').click()
    await lesson.spell(first)
    await expect(lesson.word(second)).toBeVisible()
    await lesson.screen.getByRole('button', { name: '返回' }).click()
    await expect(app.page('pk/notebook')).toBeVisible()
    // Leaving the lesson doesn't guarantee that the removal has reached the server, so the
    // notebook is asked until it is up to date. The second word wasn't studied and must stay.
    await expect.poll(left).toEqual([second.name])
  })

  test('block no other page if the child leaves while they are being removed', async ({ app, page }) => {
    const [first] = (await wordsOfLevel(app)) as [WordPronunciation]
    const { lesson } = await openMistakes(app, [first])
    // A handler that does nothing leaves the request pending, so the message about the next step
    // stays on the screen until the child leaves.
    await page.route('**/clearPkUserWordMistake', () => {})
    await lesson.step('拼写').click()
    await lesson.spell(first)
    await expect(page.getByText('即将进入下一个环节')).toBeVisible()
    await page.goBack()
    await expect(app.page('pages/index/index')).toBeVisible()
    await expect(page.getByText('即将进入下一个环节')).toHaveCount(0)
  })

  test('are removed when the phone is online again, even if the child has left the lesson', async ({ app, page }) => {
    const [first] = (await wordsOfLevel(app)) as [WordPronunciation]
    const { lesson, left } = await openMistakes(app, [first])
    const address = '**/clearPkUserWordMistake'
    await page.route(address, (route) => route.abort())
    await lesson.step('拼写').click()
    await lesson.spell(first)
    await expect(lesson.screen.getByRole('button', { name: '重新提交' })).toBeVisible()
    // This proves that the removal really failed, or the empty notebook at the end would say
    // nothing.
    expect(await left()).toEqual([first.name])
    await page.unroute(address)
    // The child goes back without tapping the button to submit again, so the pending removal must
    // be sent without it.
    await lesson.screen.getByRole('button', { name: '返回' }).click()
    await expect(app.page('pk/notebook').getByText('空空如也~')).toBeVisible()
  })
})
