/*
 * Checks how a child picks a textbook and moves through its map of levels: which level is current,
 * which are locked, what a tap opens, and what remains on the screen when loading fails. Accounts
 * with some finished levels come from the learner helper, and the chosen book is put into the
 * app's storage before the map opens. Several tests hide and show the app to make the map load
 * again, and replace answers in between to simulate new progress or a failure. The locators are
 * looked up on each use, so the same one follows the current level as it changes.
 */
import type { Page } from '@playwright/test'
import { bookById } from '../backend/content'
import { expect, test, type App } from './app'
import { learner } from './learner'

const MAP = 'pkg-study/wordlearning/index'
const TEXTBOOKS = 'pkg-extra/textbook/index'

async function openMap(app: App, bookId: number) {
  // The map takes its book from this stored state, as its address names none, so it must be stored
  // before opening.
  await app.store({ booklist: { bookId }, isnext: false })
  return app.open(MAP)
}

/** Hides and shows the app, as when the child looks at another app. */
const glanceAway = (page: Page) =>
  page.evaluate(() => {
    for (const value of [true, false]) {
      // The property defined here covers the one the document inherits. It must be configurable,
      // because the second round defines it again: first hidden, then visible, each followed by
      // its event.
      Object.defineProperty(document, 'hidden', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })

test('a new child chooses a textbook, opens the map and starts the first level', async ({ app, page }) => {
  await app.signIn()
  const books = await app.open(TEXTBOOKS)
  await expect(books.getByText('我的书架')).toHaveCount(0)
  await expect(books.getByRole('button', { name: '极速体验' })).toBeVisible()
  await books.getByRole('article').filter({ hasText: '彩虹版-三年级下册' }).getByRole('button', { name: '选择教材' }).click()
  await expect(app.page('pages/index/index')).toBeVisible()

  const map = await app.open(MAP)
  // The introduction covers the map of a new child and has to be closed first. Accounts from the
  // learner helper have already seen it.
  await app.layer.getByRole('button', { name: '开启新挑战' }).click()
  const first = map.getByRole('button', { name: /^1-1/ })
  await expect(first).toBeInViewport({ ratio: 1 })
  await expect(first).toHaveAttribute('aria-current', 'step')
  await expect(first.getByRole('img', { name: '未解锁' })).toHaveCount(0)
  const second = map.getByRole('button', { name: /^1-2/ })
  await expect(second.getByRole('img', { name: '未解锁' })).toBeVisible()
  // A tap on a locked level must change nothing, so the first level is still current and can be
  // started afterwards.
  await second.click()
  await expect(first).toHaveAttribute('aria-current', 'step')
  await first.click()
  await expect(page).toHaveURL(/pkg-study\/analysis\/index\?bookId=4102&groupId=410200101&unitId=\d+&level=1-1/)
})

test('a map of a thousand levels opens at the current one, and renders only the levels near it', async ({ app }) => {
  // Units of this book have ten levels, so 503 finished ones are 50 whole units and three levels.
  // The current level is therefore 51-4.
  await app.signIn(learner(9000, 503))
  const map = await openMap(app, 9000)
  const current = map.locator('[aria-current=step]')
  await expect(current).toHaveText('51-4')
  await expect(current).toBeInViewport({ ratio: 1 })
  // The book has a thousand levels, so a count below 60 shows that those far from the current one
  // are not in the document.
  expect(await map.getByRole('button', { name: /^\d+-\d+/ }).count()).toBeLessThan(60)

  // The map runs from bottom to top, so scrolling to 0 leads to the last level, 100-10. The
  // current one is then too far away to be rendered.
  await map.locator('.classics-right').evaluate((area) => area.scrollTo(0, 0))
  await expect(map.getByRole('button', { name: /^100-10/ })).toBeInViewport()
  await expect(current).toHaveCount(0)
})

test('a new unit is locked until the test of the previous unit is passed', async ({ app }) => {
  // The first unit of this book has two levels. Both are finished but its tests are not passed, so
  // 2-1 is next and still blocked.
  await app.signIn(learner(4101, 2, false))
  const map = await openMap(app, 4101)
  await map.getByRole('button', { name: /^2-1/ }).click()
  const gate = app.layer.getByRole('dialog', { name: '单元测试' })
  await expect(gate).toContainText(bookById(4101)!.units[0]!.name)
  await gate.getByRole('button', { name: '去单元测试' }).click()
  await expect(app.page('unit-test/index')).toBeVisible()
  await expect(app.layer.getByRole('dialog', { name: '选择测试' })).toBeVisible()
  // The dialogs lie in a layer of their own, so it has to be checked that the one of the map is
  // gone after the change of page.
  await expect(gate).toHaveCount(0)
})

test('the buttons beside the map open the words and the unit tests of its book', async ({ app, page }) => {
  await app.signIn(learner(4101, 1))
  const map = await openMap(app, 4101)
  const current = map.locator('.ready [aria-current=step]')
  await expect(current).toHaveText('1-2')
  await map.getByRole('button', { name: '单词表' }).click()
  await expect(app.page('unit-test/word-list')).toContainText('hamster')
  await page.goBack()
  // Coming back must show the loaded map with the same current level before the next button is
  // tried.
  await expect(current).toHaveText('1-2')
  await map.getByRole('button', { name: '单元测试' }).click()
  await expect(app.page('unit-test/index')).toContainText('Unit 1 Pets at home')
})

test('a level whose words failed to load can be tapped again', async ({ app, page }) => {
  await app.signIn(learner(4101, 1))
  // The first request for the words fails and the second gets through. The failure must not leave
  // the level blocked, as if it were still loading.
  await page.route('**/wordUp?*', (route) => route.abort(), { times: 1 })
  const map = await openMap(app, 4101)
  const level = map.getByRole('button', { name: /^1-2/ })
  await level.click()
  await expect(app.toast('网络错误')).toBeVisible()
  await level.click()
  await expect(app.page('pkg-study/analysis/index')).toBeVisible()
})

test('a finished level opens a dialog with ways to practise it, which closes with the practice', async ({ app, page }) => {
  // Three finished levels are 1-1, 1-2 and 2-1, so the last of them is tapped below.
  await app.signIn(learner(4101, 3))
  const map = await openMap(app, 4101)
  await map.getByRole('button', { name: /^2-1/ }).click()
  const dialog = app.layer.getByRole('dialog', { name: '请选择闯关模式' })
  await expect(dialog).toContainText('关卡 2-1')
  await dialog.getByRole('button', { name: '单词消消乐' }).click()
  await expect(page).toHaveURL(/pkg-study\/xiaoxiaole\/xiaoxiaole\?bookId=4101&groupId=410100201/)
  await page.goBack()
  await expect(map.getByRole('button', { name: /^2-1/ })).toBeInViewport()
  // The practice was opened from the dialog, and going back must lead to the map, not to the
  // dialog left open on it.
  await expect(dialog).toHaveCount(0)
})

test('when an edition loses its last book, the first edition is shown; when the shelf is empty, its tab disappears', async ({ app }) => {
  // The three books belong to three editions, so each removal below also empties an edition. The
  // first takes the only book of the chosen edition, and the display must move to the first one.
  await app.signIn({ shelf: [4101, 4105, 4106] })
  const books = await app.open(TEXTBOOKS)
  const edition = (name: string) => books.getByRole('button', { name, exact: true })
  async function removeFirst() {
    await books.getByRole('button', { name: '删除' }).first().click()
    await app.browser.getByRole('button', { name: '确定' }).click()
  }
  // Books can be removed on the shelf but not in the general list, which is the one shown at
  // first.
  await expect(books.getByRole('button', { name: '删除' })).toHaveCount(0)
  await books.getByRole('button', { name: '我的书架' }).click()
  await edition('海风版').click()
  await removeFirst()
  await expect(edition('彩虹版')).toHaveAttribute('aria-current', 'true')
  await removeFirst()
  await expect(edition('彩虹版')).toHaveCount(0)
  await removeFirst()
  await expect(app.toast('删除成功')).toBeVisible()
  await expect(books.getByRole('button', { name: '我的书架' })).toHaveCount(0)
  await expect(books.getByRole('article').first()).toBeVisible()
})

test('if choosing a book fails, the accent of the old one stays; no shelf is needed to choose one', async ({ app, page }) => {
  await app.signIn()
  // The shelf fails during the whole test, while the choice of a book fails once. The second tap
  // must therefore succeed without any shelf.
  await page.route('**/findBookShelf', (route) => route.fulfill({ json: { code: 500, msg: '没有书架' } }))
  await app.store({ booklist: { bookId: 4110 }, pronunciationMode: 1 })
  await page.route('**/updateBookStudyNow?*', (route) => route.abort(), { times: 1 })
  const choose = (await app.open(TEXTBOOKS)).getByRole('button', { name: '选择教材' }).first()
  const accent = () => page.evaluate(() => localStorage.getItem('pronunciationMode'))
  await choose.click()
  await expect(app.toast('网络错误')).toBeVisible()
  // The toast shows that the failure has been handled, so the accent can be read directly. After
  // the second tap the test waits for no message and has to poll.
  expect(await accent()).toBe('1')
  await choose.click()
  await expect.poll(accent).toBe('2')
})

test('the map is shown after a return from another app, even if loading was interrupted or fails', async ({ app, page }) => {
  await app.signIn(learner(4101, 1))
  // The first request for the levels never gets an answer, as when the phone interrupts it. The
  // map must ask again on return instead of waiting for it.
  await page.route('**/findBookUnitWordGroup?*', () => {}, { times: 1 })
  const map = await openMap(app, 4101)
  await expect(map.getByText('加载中')).toBeVisible()
  await glanceAway(page)
  await expect(map.locator('.ready [aria-current=step]')).toHaveText('1-2')

  // From here on, asking for the current level fails. The error is reported, but the map loaded
  // before must stay.
  await page.route('**/selectNowGroup?*', (route) => route.abort())
  await glanceAway(page)
  await expect(app.toast('数据加载失败，请重试')).toBeVisible()
  await expect(map.locator('.ready [aria-current=step]')).toHaveText('1-2')
})

test('the map keeps its scroll position until another level becomes the current one', async ({ app, page }) => {
  await app.signIn(learner(9000, 503))
  const map = await openMap(app, 9000)
  const current = map.locator('.ready [aria-current=step]')
  await expect(current).toBeInViewport()
  await map.locator('.classics-right').evaluate((area) => area.scrollTo(0, 0))
  const last = map.getByRole('button', { name: /^100-10/ })
  await expect(last).toBeInViewport()

  const synced = page.waitForResponse('**/findBookUnitWordGroup?*')
  await glanceAway(page)
  // The position must hold even after new data has arrived. Checked earlier, it would pass before
  // the map had a chance to jump.
  await (await synced).finished()
  await expect(last).toBeInViewport()
  // The server now names a different level as the current one, which is what allows the map to
  // leave the position chosen by the child.
  await page.route('**/selectNowGroup?*', (route) => route.fulfill({ json: { code: 0, data: { wordGroupPage: 3, wordGroupPosition: 1 } } }))
  await glanceAway(page)
  await expect(current).toBeInViewport()
})

test('the map moves to the new current level even if the levels fail to reload', async ({ app, page }) => {
  await app.signIn(learner(4101, 1))
  const current = (await openMap(app, 4101)).locator('.ready [aria-current=step]')
  await expect(current).toHaveText('1-2')
  // The routes are set after the map has loaded, so it still has its old levels when the reload
  // fails.
  await page.route('**/findBookUnitWordGroup?*', (route) => route.abort())
  // The third position on the first page follows 1-1 and 1-2, so it is 2-1.
  await page.route('**/selectNowGroup?*', (route) => route.fulfill({ json: { code: 0, data: { wordGroupPage: 1, wordGroupPosition: 3 } } }))
  await glanceAway(page)
  await expect(current).toHaveText('2-1')
})

test('a book without levels and an empty list of textbooks show no error message', async ({ app, page }) => {
  await app.signIn(learner(4101, 1))
  await page.route('**/findBookUnitWordGroup?*', (route) => route.fulfill({ json: { code: 0, data: { list: [], total: 0 } } }))
  // Here the list is missing altogether, whereas the levels above come as an empty list. Both must
  // count as empty and not as an error.
  await page.route('**/subjectList', (route) => route.fulfill({ json: { code: 0, data: null } }))
  const map = await openMap(app, 4101)
  await expect(map.getByText('这本教材还没有关卡')).toBeVisible()
  // This count doesn't wait, so it comes after the text for an empty book, when the answer has
  // been handled.
  expect(await app.toast('失败').count()).toBe(0)
  await map.getByRole('button', { name: '换一本教材' }).click()
  await expect(app.page(TEXTBOOKS).getByText('这里还没有教材')).toBeVisible()
})
