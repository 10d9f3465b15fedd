import type { Locator } from '@playwright/test'
import type { WordPronunciation } from '../src/api/wordGroupRecord'
import { expect, waitForSpeechService, type App } from './app'

/* Studies the words of a level, in the lesson and in the dictation. */

export const LEVEL = { bookId: '4101', groupId: '410100101', unitId: '4101001', level: '1-1' }
export const DICTATION = 'pkg-study/wordrecall/index'

/** Returns the words of a level. */
export async function wordsOfLevel({ browser, phone }: App, level: { bookId: string; groupId: string; unitId: string } = LEVEL) {
  // Signs in with another account: a second sign-in with the test's own account would end the session of the app.
  const signedIn = await browser.request.post('/test/parent', { data: { phone: `reader beside ${phone}` } })
  const { token } = (await signedIn.json()) as { token: string }
  const reply = await browser.request.get('/oku-api/wordGroupRecord/wordUp', { params: level, headers: { authorization: token } })
  return ((await reply.json()) as { data: { wordPronunciationVoList: WordPronunciation[] } }).data.wordPronunciationVoList
}

export class LessonOnScreen {
  constructor(readonly screen: Locator) {}

  step = (name: '跟读' | '选义' | '拼写') => this.screen.getByRole('button', { name, exact: true })
  word = ({ name }: WordPronunciation) => this.screen.getByRole('img', { name, exact: true })
  choice = (word: WordPronunciation) => this.screen.getByRole('button', { name: word.wordParaphraseVoList[0]!.paraphrase, exact: true })
  wrongChoice = () => this.screen.locator('.choice.wrong').first()

  async readAloud() {
    await waitForSpeechService(this.screen.page())
    await this.screen.getByRole('button', { name: /点击跟读|分$/ }).click()
    await this.screen.getByRole('button', { name: '读完了' }).click()
  }

  /** Taps the chunks of the word in their order or, for a wrong answer, in reverse. */
  async spell({ wordSplit }: WordPronunciation, right = true) {
    const chunks = wordSplit.split('/')
    for (const chunk of right ? chunks : chunks.reverse()) {
      await this.screen.locator('.chunk:not(.placed)').getByText(chunk.trim(), { exact: true }).first().click()
    }
  }
}

/** Types a word on the keyboard of the dictation, and submits it. The keyboard opens by itself for each word. */
export async function write(app: App, text: string) {
  const keyboard = app.page(DICTATION).getByRole('group', { name: '键盘' })
  for (const letter of text) await keyboard.locator(`[data-code="${letter === ' ' ? 'space' : letter}"]`).click()
  await keyboard.getByRole('button', { name: '确认' }).click()
}

export async function writeAll(app: App, words: string[]) {
  for (const [done, word] of words.entries()) {
    await expect(app.page(DICTATION).getByRole('progressbar')).toHaveAttribute(
      'aria-valuenow',
      `${Math.floor((100 * done) / words.length)}`,
    )
    await write(app, word)
  }
}
