/*
 * Checks the pages for reading an article: playback with a highlighted sentence, the analysis of
 * the text, the examples of key words, and reading aloud sentence by sentence for scores and
 * coins. The expected texts come from the backend's own article, so they follow its content.
 * Reading aloud goes through readAloud, which needs the speech service to be ready before it taps
 * the microphone. Lost requests and a score that arrives late are staged in the last test.
 */
import type { Locator } from '@playwright/test'
import { articles, sentencesOf } from '../backend/content/articles'
import { joinedRecordingOf } from '../backend/media/joined'
import { expect, test, waitForSpeechService } from './app'
import { loseNextReply, prepareMedia } from './network'

const article = articles[0]!
const sentences = sentencesOf(article)

const button = (screen: Locator, name: string) => screen.getByRole('button', { name })

/**
 * Reads the sentence on the screen. Without atLength the recording ends at once, which is enough
 * where the test prepares the score itself or only expects some result.
 */
async function readAloud(screen: Locator, atLength = false) {
  await waitForSpeechService(screen.page())
  await button(screen, '点击跟读').click()
  // Records for at least a second, so that the speech service hears a voice.
  if (atLength) await expect(screen.getByText(/^[1-9]s$/)).toBeVisible()
  await button(screen, '读完了').click()
}

test('the sentence that is being played is highlighted; a tapped sentence plays alone', async ({ app, page }) => {
  await prepareMedia(page, joinedRecordingOf(sentences.map(({ english }) => english)).path)
  await app.signIn()
  const reader = await app.open(`ai-reading/article?id=${article.id}`)
  const lit = reader.locator('[aria-current]')
  await expect(reader.getByText(`1、${sentences[0]!.english}`, { exact: true })).toBeVisible()
  await button(reader, '1x 播放速度').click()
  await button(reader, '播放全文').click()
  // Checked in this order, the two sentences show that the highlight moves on with the recording.
  for (const { chinese } of sentences.slice(0, 2)) await expect(lit).toContainText(chinese)

  // The last sentence but one has another after it. The tap must end the playback of the whole
  // text, and the highlight must go out in the end.
  await button(reader, sentences.at(-2)!.chinese).click()
  await expect(lit).toContainText(sentences.at(-2)!.chinese)
  await expect(button(reader, '播放全文')).toHaveAttribute('aria-pressed', 'false')
  await expect(lit).toHaveCount(0)

  await button(reader, '遮中文').click()
  await expect(reader.getByText(sentences[0]!.chinese)).toBeHidden()
})

test('the analysis of a text shows the parts of its sentences, but no playback bar', async ({ app }) => {
  await app.signIn()
  // The same route serves as the reader and as the analysis. Here the title in the address makes
  // the difference.
  const analysis = await app.open(`ai-reading/article?title=${encodeURIComponent('全文分析')}&id=${article.id}`)
  await expect(analysis.getByRole('heading', { name: '全文分析' })).toBeVisible()
  await expect(analysis.getByRole('definition').first()).toHaveText(sentences[0]!.analysis)
  await expect(button(analysis, '播放全文')).toHaveCount(0)
})

test('a key word is found by its exact text', async ({ app }) => {
  await app.signIn()
  const { name, example } = article.words[0]!
  await expect(await app.open(`ai-reading/example?id=${article.id}&word=${encodeURIComponent(name)}`)).toContainText(`例句：${example}`)
  // Changing the case must be enough to miss the word. This needs a name with at least one small
  // letter, or both addresses would be the same.
  await app.open(`ai-reading/example?id=${article.id}&word=${encodeURIComponent(name.toUpperCase())}`)
  await expect(app.toast('未找到该单词~')).toBeVisible()
})

test('reading an article aloud earns scores and coins; a late score belongs to its own sentence', async ({ app, page }) => {
  test.slow()
  const { id } = await app.signIn()
  const [leftOut, wrong] = sentences[1]!.english.split(' ') as [string, string]
  // The word scores are stored by word, so the first two words of this sentence must differ. A
  // score of 0 shows as left out and 20 as wrong, while 70 for the sentence gives four stars.
  const late = { text: sentences[1]!.english, score: 70, words: { [leftOut]: 0, [wrong]: 20 }, hold: true }
  await page.request.post('/test/speech', { data: { parent: id, answers: [late] } })
  // Only the first request for the questions fails, so the page has to offer a retry, and the
  // retry succeeds.
  await page.route('**/getAiQuestion*', (route) => route.abort(), { times: 1 })
  const screen = await app.open(`ai-reading/branch-reading?id=${article.id}`)
  await button(screen, '点击重试').click()
  const result = screen.getByRole('region', { name: '我的发音' })
  await expect(screen.getByText(sentences[0]!.english)).toBeVisible()
  await button(screen, '下一句').click()
  await expect(app.toast('请先跟读')).toBeVisible()

  // No answer was prepared for this sentence. The score only has to begin with a digit from 1 to
  // 9, so 0 would fail.
  await readAloud(screen, true)
  await expect(result.locator('dd').first()).toHaveText(/^[1-9]/)
  await button(screen, '下一句').click()
  await readAloud(screen)
  await button(screen, '下一句').click()
  // The screen is already on the third sentence while the score of the second is held. The release
  // is repeated until the microphone is free again.
  await expect(async () => {
    await page.request.post('/test/speech/release', { data: { parent: id } })
    await expect(screen.locator('.microphone')).not.toHaveClass(/busy/, { timeout: 300 })
  }).toPass()
  await expect(result).toBeHidden()
  await button(screen, '上一句').click()
  await expect(result.getByRole('img', { name: '4颗星' })).toBeVisible()
  await expect(result.getByTitle('漏读').first()).toHaveText(leftOut)
  await expect(result.getByTitle('错误')).toHaveText(wrong)

  // The steps back have left the screen on the sentence with index 1, so each round moves forward
  // before it reads.
  for (let index = 2; index < sentences.length; index++) {
    await button(screen, '下一句').click()
    await readAloud(screen)
    await expect(result).toBeVisible()
  }
  // Loses the reply to the submission that the next tap sends. The dialog must show the 5 coins
  // all the same.
  await loseNextReply(page, 'aiSentenceReadIngSubmit')
  await button(screen, '下一句').click()
  const reward = app.layer.getByRole('dialog', { name: '评分结果' })
  await expect(reward).toContainText(/你在本次分句朗读中获得\s*5\s*个学币/)
  await button(reward, '返回阅读训练').click()
  await expect(page).toHaveURL(new RegExp(`ai-reading/introduction\\?id=${article.id}$`))
})
