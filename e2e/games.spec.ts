import type { WordGroupSession, WordPronunciation } from '../src/api/wordGroupRecord'
import { expect, test, type App } from './app'

const BOOK = 4101
const GROUP = 410100101

/** The child has finished the level and chosen a game; below lies the level map. */
async function openIntro(app: App, route: string) {
  const { browser: page } = app
  const { id, token } = await app.signIn()
  const headers = { authorization: token }
  const reply = await page.request.get('/oku-api/wordGroupRecord/wordUp', { params: { groupId: GROUP }, headers })
  const { data: session } = (await reply.json()) as { data: WordGroupSession }
  await app.store({ wordrecall: session, booklist: { bookId: BOOK } })
  await app.open('pages/me/me')
  await page.evaluate((url) => (location.hash = url), `#/${route}`)
  await app.page(route).getByRole('button', { name: '开始游戏' }).click()
  const coins = async () => {
    const profile = await page.request.get('/oku-api/parent/getUserInfo', { headers })
    return ((await profile.json()) as { data: { integral?: number } }).data.integral ?? 0
  }
  return { id, words: session.wordPronunciationVoList, coins }
}
