/*
 * Checks when a page falls back to its opening look and when it keeps what the child changed. The
 * table of starts yields one generated test per route: it opens the page, changes it, hides and
 * shows the app, then leaves and goes back. Server answers are held back around each return, which
 * separates what the page does by itself from what fresh data does to it. The last two tests apply
 * the same method to the scroll position of the level map.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, test, type App } from './app'
import { learner } from './learner'

/** A page that the child returns to, and how the test uses it. */
interface Start {
  bookId: number
  /** Selector of an element that is only visible while the page looks as when it was opened. */
  opening: string
  change: (screen: Locator) => Promise<void>
  leave: (screen: Locator, app: App) => Promise<void>
  /** The request with which the page reloads its data. */
  reload: string
}

const press = (name: string) => (screen: Locator) => screen.getByRole('button', { name, exact: true }).click()
/**
 * Scrolling to the top only counts as a change because these maps open further down: level 1 is at
 * the bottom, and higher levels lie above it.
 */
const scrollUp = (area: string) => (screen: Locator) => screen.locator(area).evaluate((map) => map.scrollTo(0, 0))

/** Delays all answers from `address` until the returned function is called. Then the server answers or, if given, `data` is the answer. */
async function holdAnswers(page: Page, address: string, data?: unknown) {
  let release = () => {}
  // The promise runs its callback at once, so `release` is already the real resolver when the
  // function returns it. The empty function above only gives the variable a first value.
  const late = new Promise<void>((resolve) => (release = resolve))
  await page.route(`**/${address}`, async (route) => {
    // All held requests wait for the same promise, so one call frees them together. The route
    // stays registered, but later requests then pass without delay.
    await late
    await (data ? route.fulfill({ json: { code: 0, data } }) : route.continue())
  })
  return release
}

const units = {
  bookId: 9000,
  opening: '.units:not(:has([aria-checked=true], [aria-expanded=true])) > :first-child',
  // Ticks the unit and unfolds its words, the two states that `opening` excludes, so the selector
  // no longer matches after this.
  async change(screen: Locator) {
    await screen.getByRole('checkbox', { name: /^Unit 12 / }).click()
    await screen.getByRole('button', { name: /^Unit 12 .* 的单词/ }).click()
  },
  reload: 'selectUnitWordBook',
}

const STARTS: Record<string, Start> = {
  'dictation/assistant': { ...units, leave: press('切换教材') },
  'pkg-study/reading-guide/index': { ...units, leave: press('错题集') },
  'unit-test/index': { ...units, leave: press('测试记录') },
  'trial-class/index': {
    bookId: 600,
    opening: '.units:not(:has([aria-expanded=true])) > :first-child',
    change: (screen) =>
      screen
        .getByRole('button', { name: / 的单词/ })
        .last()
        .click(),
    leave: press('测试记录'),
    reload: 'findUnitWordBook',
  },
  'pkg-study/juzilearning/index': {
    bookId: 4101,
    opening: 'text=/^1$/',
    change: scrollUp('.area'),
    leave: press('开始闯关'),
    reload: 'findUnitTestVO',
  },
  'pkg-study/wordlearning/index': {
    bookId: 9000,
    opening: '.ready [aria-current=step]',
    change: scrollUp('.classics-right'),
    leave: press('开始闯关'),
    reload: 'findBookUnitWordGroup',
  },
  'pkg-extra/soundmarks/index': {
    bookId: 4101,
    opening: 'text=音标学习-长元音： /iː/',
    change: press('/ŋ/'),
    async leave(screen, app) {
      await press('跟读学习')(screen)
      // The second button is looked up in the layer, not in the screen, because it appears outside
      // the page element.
      await press('双元音')(app.layer)
    },
    reload: 'selectPhoneticAll',
  },
}

for (const [route, { bookId, opening, change, leave, reload }] of Object.entries(STARTS)) {
  test(`${route} is reset when the child returns from another page, but not from another app or after reloading`, async ({ app, page }) => {
    await app.signIn(learner(bookId, bookId === 9000 ? 503 : 1))
    await app.store({ booklist: { bookId }, isnext: false })
    const screen = await app.open(route)
    const start = screen.locator(opening)
    await expect(start).toBeInViewport()
    await change(screen)
    // The wait is set up before the app is hidden and shown; started later, it could miss a quick
    // reply.
    const glanced = page.waitForResponse(`**/${reload}*`)
    await app.setHidden(true)
    await app.setHidden(false)
    // A check that something is not visible passes at once, so it only means something after the
    // whole reply has arrived.
    await (await glanced).finished()
    await expect(start).not.toBeInViewport()

    await leave(screen, app)
    await expect(screen).toBeHidden()
    // With every answer held, the reset after going back cannot depend on new data.
    const release = await holdAnswers(page, 'oku-api/**')
    await page.goBack()
    await expect(start).toBeInViewport()

    // Changes the page while its data is still on the way; the late reply must not undo this.
    await change(screen)
    const reloaded = page.waitForResponse(`**/${reload}*`)
    release()
    await (await reloaded).finished()
    await expect(start).not.toBeInViewport()
  })
}

test('the level map does not scroll to a new current level while the child is scrolling', async ({ app, page }) => {
  await app.signIn(learner(9000, 503))
  await app.store({ booklist: { bookId: 9000 }, isnext: false })
  const map = await app.open('pkg-study/wordlearning/index')
  const current = map.locator('.ready [aria-current=step]')
  await expect(current).toBeInViewport()

  const release = await holdAnswers(page, 'selectNowGroup?*', { wordGroupPage: 142, wordGroupPosition: 3 })
  await app.setHidden(true)
  await app.setHidden(false)
  // Scrolling by script sends no pointer events, so a click near the corner gives the map a real
  // touch first.
  await map.locator('.classics-right').click({ position: { x: 4, y: 4 } })
  await scrollUp('.classics-right')(map)
  release()
  // The new label proves that the held answer has been applied; only then is it worth checking
  // that the view stayed at the top.
  await expect(current).toHaveText('99-10')
  await expect(map.getByRole('button', { name: /^100-10/ })).toBeInViewport()
})

test('after a lesson, the level map shows its level, and does not scroll away when touched', async ({ app, page }) => {
  await app.signIn(learner(9000, 503))
  await app.store({ booklist: { bookId: 9000 }, isnext: false })
  const map = await app.open('pkg-study/wordlearning/index')
  await expect(map.locator('.ready [aria-current=step]')).toHaveText('51-4')
  const learned = map.getByRole('button', { name: /^45-3/ })
  // Earlier levels lie further down, so the map moves down from 51-4 to reach 45-3.
  await map.locator('.classics-right').evaluate((area) => area.scrollBy(0, 9800))
  await learned.click()
  await app.layer.getByRole('button', { name: '单词学习' }).click()
  await expect(app.page('pkg-study/analysis/index')).toBeVisible()

  const release = await holdAnswers(page, 'selectNowGroup?*')
  await page.goBack()
  // The answers about the current level are still held here, so the map must already know by
  // itself which level was studied.
  await expect(learned).toBeInViewport()
  await map.locator('.classics-right').click({ position: { x: 4, y: 4 } })
  const synced = page.waitForResponse('**/findBookUnitWordGroup?*')
  release()
  await (await synced).finished()
  await expect(map.locator('.ready [aria-current=step]')).toHaveText('45-3')
  await expect(learned).toBeInViewport()
})
