import { inject, markRaw, shallowReactive, type Component, type InjectionKey } from 'vue'
import { addressOwner, leaveApp, showAddress, startingUrl, watchAddress } from './address'
import { audience, closesAtSignIn, isClosedToGuest, noteOwner } from './audience'
import { PageLife } from './pageLife'
import { parseUrl, resolveRoute, type Query, type Route } from './routes'

/** One open page. What it starts ends with it, and it can navigate only while it is on top. */
export class Page<Q extends object = Query> extends PageLife<Q> {
  /** The same navigations as the phone's own; asked for by a page that is no longer on top, they do nothing. */
  open = (url: string) => openPage(url, this)
  replace = (url: string, count = 1) => replacePage(url, this, count)
  relaunch = (url: string) => relaunch(url, this)
  switchTab = (url: string) => switchTab(url, this)
  back = (count = 1) => goBack(count, this)
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that a component belongs to. `Q` names the parameters it is opened with. */
export function usePage<Q extends object = Query>() {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage() works in a page and its components only')
  return page as unknown as Page<Q>
}

/* The stack */

/** Open pages from the lowest to the top one. */
const stack = shallowReactive<Page[]>([])
/** Tab pages stay alive while another tab shows. */
const hiddenTabs = shallowReactive<Page[]>([])
let routes = new Map<string, Route>()
let entry = ''

export const pageStack = (): readonly Page[] => stack
export const topPage = () => stack.at(-1)
export const openPages = (): Page[] => [...hiddenTabs, ...stack]

type Way = 'open' | 'replace' | 'relaunch' | 'switchTab'
type Interceptor = (url: string, way: Way) => void
const interceptors: Interceptor[] = []

/** `interceptor` hears of each forward navigation before it happens. */
export function interceptNavigation(interceptor: Interceptor) {
  interceptors.push(interceptor)
}

let tellFailure = () => {}

/** `tell` hears of each page whose code could not be fetched. */
export function whenPageFails(tell: () => void) {
  tellFailure = tell
}

let busy: Promise<unknown> = Promise.resolve()

/** Navigations happen one after the other, each on the stack that the one before has left. */
function inTurn<T>(step: () => Promise<T>) {
  const turn = busy.then(step)
  busy = turn.catch(() => {})
  return turn
}

const mayNavigate = (asking?: Page) => !asking || (asking.alive && asking.onTop.value)

/** Components by route. Asking the loader again, even for what it has, would cost a frame. */
const loaded = new Map<Route, Component>()

/** Loads a page's code; also ahead of time. */
export async function loadPage(route: Route) {
  const component = markRaw((await route.load()).default)
  loaded.set(route, component)
  return component
}

function navigate(way: Way, url: string, asking: Page | undefined, arrange: (page: Page, route: Route) => void): Promise<Page | undefined> {
  if (!mayNavigate(asking)) return Promise.resolve(undefined)
  const again = () => navigate(way, url, asking, arrange)
  if (asking?.interruption) return asking.interruption.then(again)
  for (const interceptor of interceptors) interceptor(url, way)
  const path = resolveRoute(url, topPage()?.route ?? '')
  const route = routes.get(path)
  let isInterrupted = false
  const opened = inTurn(async () => {
    if (!route || ((way === 'switchTab') !== route.tab && way !== 'relaunch')) {
      console.warn(route ? `"${path}" can't be reached by ${way}` : `no page "${path}"`)
      return
    }
    if (!mayNavigate(asking)) return
    const resting = way === 'switchTab' ? openPages().find((page) => page.route === path) : undefined
    const cut = url.indexOf('?')
    const fullPath = way === 'switchTab' || cut < 0 ? path : path + url.slice(cut)
    try {
      const page = resting ?? new Page(route, loaded.get(route) ?? (await loadPage(route)), fullPath)
      if (!mayNavigate(asking)) return
      // It may have come while the code was on its way.
      isInterrupted = !!asking?.interruption
      if (isInterrupted) return
      arrange(page, route)
      settle()
      return page
    } catch (error) {
      console.error(`"${path}" could not be loaded`, error)
      tellFailure()
    }
  })
  return opened.then((page) => (isInterrupted ? again() : page))
}

function settle() {
  const top = topPage()
  for (const page of openPages()) {
    if (page.onTop.value) noteOwner(page)
    page.place(page === top)
    if (page !== top) page.refresh()
  }
  top?.refresh()
  if (top) showAddress(top.fullPath, audience.parent ?? top.owner)
}

function close(pages: Page[]) {
  for (const page of pages.reverse()) page.end()
}

/** Puts a page on top. Resolves with it, or with nothing when it did not open. */
export function openPage(url: string, asking?: Page) {
  return navigate('open', url, asking, (page) => stack.push(page))
}

/** Puts a page in the place of the top one, or of the upper `count`. */
export function replacePage(url: string, asking?: Page, count = 1) {
  return navigate('replace', url, asking, (page) => close(stack.splice(-count, count, page)))
}

/** Closes everything and starts again with one page. */
export function relaunch(url: string, asking?: Page) {
  return navigate('relaunch', url, asking, (page) => close([...hiddenTabs.splice(0), ...stack.splice(0, stack.length, page)]))
}

/** Shows a tab page as it was left; the pages above the present tab close. */
export function switchTab(url: string, asking?: Page) {
  return navigate('switchTab', url, asking, (page) => {
    const left = stack.splice(0).filter((other) => other !== page)
    const resting = hiddenTabs.filter((other) => other !== page)
    hiddenTabs.splice(0, hiddenTabs.length, ...resting, ...left.filter((other) => other.declaration.tab))
    stack.push(page)
    close(left.filter((other) => !other.declaration.tab))
  })
}

/** Goes back by `count` pages, at most to the lowest. False when none lies below that can be shown. */
export function goBack(count = 1, asking?: Page) {
  return inTurn(async () => {
    if (!mayNavigate(asking) || stack.length < 2) return false
    let left = Math.max(1, stack.length - count)
    while (left && isClosedToGuest(stack[left - 1]!)) left--
    if (!left) return false
    close(stack.splice(left))
    settle()
    return true
  })
}

/**
 * Tells who is signed in, if anybody. Their own pages have waited for them; those of an earlier parent close,
 * and so do those that had nothing to show to a guest.
 */
export function showPagesTo(parent: unknown) {
  noteOwner(topPage())
  audience.parent = parent
  if (!parent) return
  return inTurn(async () => {
    const top = topPage()
    if (top?.owner && closesAtSignIn(parent, top)) return void relaunch('/' + entry)
    const gone = openPages().filter((page) => page !== top && closesAtSignIn(parent, page))
    for (const pages of [hiddenTabs, stack]) pages.splice(0, pages.length, ...pages.filter((page) => !gone.includes(page)))
    close(gone)
  })
}

let takenAbove = () => false

/** `taker` hears of each back press before the pages; with `true` it keeps the press to itself. */
export function takeBackPress(taker: () => boolean) {
  takenAbove = taker
}

/** The phone's back press: the page may refuse it; below the lowest page lies the entry page, below a tab nothing. */
export async function pressBack() {
  if (takenAbove()) return
  const top = topPage()
  if (!top || top.events.offer('backPress')) return
  if (await goBack(1, top)) return
  if (top.declaration.tab) leaveApp()
  else await relaunch('/' + entry, top)
}

/** The app went to the background or came back; a picture picker has the same effect. */
export function setForeground(value: boolean) {
  audience.isAppInFront = value
  topPage()?.refresh()
}

/** Opens the first page: the one in the address, else the entry page. */
export async function startPages(table: Route[], entryPath: string) {
  routes = new Map(table.map((route) => [route.path, route]))
  entry = entryPath
  const owner = addressOwner()
  const url = audience.parent && owner && owner !== audience.parent ? entryPath : startingUrl()
  const visit = async (visited: string) => {
    // No such page: the address tells again what is open.
    if (!(await relaunch('/' + visited))) settle()
  }
  watchAddress({ back: () => void pressBack(), visit: (visited) => void visit(visited) })
  audience.isAppInFront = !document.hidden
  document.addEventListener('visibilitychange', () => setForeground(!document.hidden))
  return relaunch('/' + (routes.has(parseUrl(url).path) ? url : entryPath))
}
