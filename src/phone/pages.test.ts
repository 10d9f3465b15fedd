/*
 * Runs the real navigation functions against four empty pages, two of which are tabs, and checks
 * the resulting stack, the events that pages hear and which pages stay alive. The stack, the
 * hidden tabs and the signed-in parent are state of the module that all tests share, so the pages
 * are started once and each test begins with a sign-out and a relaunch. Navigations run in a
 * queue, so a test awaits one before it looks at the stack.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import {
  goBack,
  openPage,
  openPages,
  pageStack,
  pressBack,
  relaunch,
  replacePage,
  setForeground,
  setSignedInParent,
  startPages,
  switchTab,
  topPage,
  type Page,
} from './pages'
import { emptyPage } from './testing'

const stack = () => pageStack().map(({ fullPath }) => fullPath)

/** Acts as if the component of the page were mounted. Returns a list to which the events of the page are added. */
function listen(page: Page | undefined) {
  const heard: string[] = []
  page!.onShow(() => heard.push('show'))
  page!.onHide(() => heard.push('hide'))
  page!.onUnload(() => heard.push('unload'))
  // Comes after the handlers are added, because it emits the first `show` at once if the page is
  // on top. Before this call, `refresh` emits nothing.
  page!.becomeReady(null, null)
  return heard
}

beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  await startPages([emptyPage('tabs/home', true), emptyPage('tabs/me', true), emptyPage('word/list'), emptyPage('word/card')], 'tabs/home')
})
beforeEach(async () => {
  // Signing out closes no page. The relaunch does, hidden tabs included, so that each test starts
  // with a new home page as the only one.
  await setSignedInParent(undefined)
  await relaunch('/tabs/home')
})

test('a covered page is hidden; a page that is replaced or closed by going back is unloaded', async () => {
  const list = await openPage('/word/list?id=1')
  const heard = listen(list)
  const card = await openPage('/word/card')
  const heardByCard = listen(card)
  await replacePage('/word/card?id=2')
  // `end` takes the page off the top and refreshes it before it emits `unload`, hence the `hide`
  // in between. The list below hears nothing of the replacement, as it stays covered.
  expect(heardByCard).toEqual(['show', 'hide', 'unload'])
  expect(stack()).toEqual(['tabs/home', 'word/list?id=1', 'word/card?id=2'])
  await goBack()
  expect(heard).toEqual(['show', 'hide', 'show'])
  await goBack()
  expect(heard).toEqual(['show', 'hide', 'show', 'hide', 'unload'])
  expect(list!.alive).toBe(false)
})

test('going back by a count ends at the lowest page, below which it fails', async () => {
  for (const id of [1, 2, 3]) await openPage(`/word/card?id=${id}`)
  // Of four pages, 4 - 2 = 2 remain. Going back by 9 from there would give a negative number,
  // which is raised to 1, so the lowest page always stays.
  expect(await goBack(2)).toBe(true)
  expect(stack()).toEqual(['tabs/home', 'word/card?id=1'])
  expect(await goBack(9)).toBe(true)
  expect(await goBack()).toBe(false)
  expect(stack()).toEqual(['tabs/home'])
})

test('a page opens itself again on top', async () => {
  const first = await openPage('/word/card?id=1')
  const second = await first!.open('card?id=2')
  expect(second).not.toBe(first)
  expect(stack()).toEqual(['tabs/home', 'word/card?id=1', 'word/card?id=2'])
  await goBack()
  expect(topPage()).toBe(first)
})

test('parameters arrive decoded once, whatever their length', async () => {
  const record = JSON.stringify({ word: 'a&b=c?', long: 'x'.repeat(9000) })
  // `%252F` must become `%2F` and no more: decoding twice would give a slash. The lone `%` at the
  // end is no valid escape and has to arrive as it is.
  const page = await openPage(`/word/card?item=${encodeURIComponent(record)}&twice=%252F&empty=&flag&sum=a=b?c&plain=100%`)
  expect(page!.query).toEqual({ item: record, twice: '%2F', empty: '', flag: '', sum: 'a=b?c', plain: '100%' })
})

test('tab pages stay as they were left until a relaunch', async () => {
  const home = topPage()!
  const heard = listen(home)
  const list = await openPage('/word/list')
  // The home tab moves to the hidden tabs, while the list is closed. Home was already covered by
  // the list, so it hears no second `hide`.
  const me = await switchTab('/tabs/me')
  expect(stack()).toEqual(['tabs/me'])
  expect([home.alive, list!.alive]).toEqual([true, false])
  expect(await switchTab('/tabs/home')).toBe(home)
  expect(heard).toEqual(['show', 'hide', 'show'])
  await relaunch('/word/list')
  expect([home.alive, me!.alive]).toEqual([false, false])
  expect(openPages()).toHaveLength(1)
})

test('an unknown page, a tab that is opened and a page that is switched to all fail', async () => {
  expect(await openPage('/word/nothing')).toBeUndefined()
  expect(await openPage('/tabs/me')).toBeUndefined()
  expect(await switchTab('/word/list')).toBeUndefined()
  expect(stack()).toEqual(['tabs/home'])
})

test('a page navigates only while it is on top', async () => {
  const list = (await openPage('/word/list'))!
  // A double tap opens one page.
  await Promise.all([list.open('/word/card?id=1'), list.open('/word/card?id=2')])
  await list.back()
  await list.replace('/word/card?id=3')
  await list.relaunch('/word/card?id=4')
  await list.switchTab('/tabs/me')
  expect(stack()).toEqual(['tabs/home', 'word/list', 'word/card?id=1'])
})

test('a form that is opened while the next page loads keeps the page', async () => {
  const list = (await openPage('/word/list'))!
  const card = list.open('/word/card')
  // The form opens after `open` has made its first check for an interruption, but before the
  // queued step runs. That step finds the form, drops its page and starts the navigation again,
  // which then waits for `close`.
  const close = list.interrupt()
  await new Promise((resolve) => setTimeout(resolve))
  expect(topPage()).toBe(list)
  close()
  expect(await card).toBe(topPage())
  expect(stack()).toEqual(['tabs/home', 'word/list', 'word/card'])
})

test('a page may refuse the back press, and so may first what was opened over it', async () => {
  const page = await openPage('/word/list')
  let refuses = true
  const asked = vi.fn(() => refuses)
  page!.onBackPress(asked)
  const closePopup = page!.onBackPress(() => true)
  // The popup's handler was added last and is asked first. Its `true` ends the search, so the
  // page's own handler isn't asked.
  await pressBack()
  expect(asked).not.toHaveBeenCalled()
  closePopup()
  await pressBack()
  expect(topPage()).toBe(page)
  refuses = false
  await pressBack()
  expect(stack()).toEqual(['tabs/home'])
})

test('below a page that is alone lies the entry page', async () => {
  await relaunch('/word/list')
  await pressBack()
  expect(stack()).toEqual(['tabs/home'])
})

test('a parent who signs in again finds their pages and tabs; another parent finds none of them', async () => {
  await setSignedInParent(7)
  const home = topPage()!
  const me = await switchTab('/tabs/me')
  const list = await openPage('/word/list')
  await setSignedInParent(undefined)
  // The list got its owner at the sign-out, before the parent was cleared. This card has none, so
  // parent 7 can sign in over it without a relaunch.
  await openPage('/word/card?of=guest')
  await setSignedInParent(7)
  expect([home, me, list].map((page) => page!.alive)).toEqual([true, true, true])
  await setSignedInParent(undefined)
  // Parent 7 has been signed in with the old card on top. A new card without an owner is needed
  // here, or the sign-in of parent 8 would close everything and open the entry page.
  await replacePage('/word/card?of=guest')
  await setSignedInParent(8)
  expect([home, me, list].map((page) => page!.alive)).toEqual([false, false, false])
  expect(openPages().map(({ fullPath }) => fullPath)).toEqual(['word/card?of=guest'])
})

test('a page is told whether another one lay above it, or only another app or the login', async () => {
  await setSignedInParent(7)
  const list = (await openPage('/word/list'))!
  const returns: boolean[] = []
  list.onShow(() => returns.push(list.hasReturned))
  list.becomeReady(null, null)

  // Only the page on top is refreshed by this. While the card lies over the list, the list hears
  // nothing and adds no entry.
  const glanceAway = () => [false, true].forEach(setForeground)
  glanceAway()
  await openPage('/word/card')
  glanceAway()
  await goBack()
  glanceAway()
  await setSignedInParent(undefined)
  await openPage('/word/card?to=sign-in')
  await setSignedInParent(7)
  await goBack()
  // In order: the first show, a return from another app, the return from the card, another app
  // again, and the login. The fourth is false because each show resets what was noted about being
  // covered.
  expect(returns).toEqual([false, false, true, false, false])
})

test("another parent who signs in while the earlier one's page is on top starts at the entry page", async () => {
  await setSignedInParent(7)
  await openPage('/word/list')
  await setSignedInParent(undefined)
  await setSignedInParent(8)
  // The sign-in doesn't wait for the relaunch it starts: that is queued behind the sign-in's own
  // step, and waiting for it there would block the queue for good. So the test has to poll.
  await vi.waitFor(() => expect(stack()).toEqual(['tabs/home']))
  expect(openPages()).toHaveLength(1)
})

test('going back passes over pages that turn guests away, and signing in closes them', async () => {
  const openTurning = async (url: string) => ((await openPage(url))!.turnsGuestsAway = true)
  await openTurning('/word/list')
  await openPage('/word/card?id=1')
  // The step back would end at the list, which is closed to guests, so it moves on to home and
  // closes both pages above it.
  await goBack()
  expect(stack()).toEqual(['tabs/home'])

  await openTurning('/word/list')
  await openPage('/word/card?id=2')
  await setSignedInParent(7)
  expect(stack()).toEqual(['tabs/home', 'word/card?id=2'])

  await setSignedInParent(undefined)
  await relaunch('/word/list')
  topPage()!.turnsGuestsAway = true
  await openPage('/word/card?id=3')
  // Here the only page below turns guests away. No page is left to show, so nothing closes and the
  // result is false.
  expect(await goBack()).toBe(false)
})
