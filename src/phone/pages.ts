import { inject, markRaw, shallowReactive, type Component, type InjectionKey } from 'vue'
import { addressOwner, leaveApp, showAddress, startingUrl, watchAddress } from './address'
import { audience, closesAtSignIn, isClosedToGuest, noteOwner } from './audience'
import { PageLife } from './pageLife'
import { parseUrl, resolveRoute, type Query, type Route } from './routes'

/** One open page. Its timers and players stop when it closes, and it can navigate only while it is on top. */
export class Page<Q extends object = Query> extends PageLife<Q> {
  /* Like `openPage`, `replacePage`, `relaunch`, `switchTab` and `goBack`, but these do nothing if this page isn't on top any more. */
  open = (url: string) => openPage(url, this)
  replace = (url: string, count = 1) => replacePage(url, this, count)
  relaunch = (url: string) => relaunch(url, this)
  switchTab = (url: string) => switchTab(url, this)
  back = (count = 1) => goBack(count, this)
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** Returns the page of the calling component. `Q` names the page's query parameters. */
export function usePage<Q extends object = Query>() {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage() works in a page and its components only')
  return page as unknown as Page<Q>
}

/* The stack */

/** Open pages from the lowest to the top one. */
const stack = shallowReactive<Page[]>([])
/** Tab pages that stay alive while another tab shows. */
const hiddenTabs = shallowReactive<Page[]>([])
let routes = new Map<string, Route>()
let entry = ''

export const pageStack = (): readonly Page[] => stack
export const topPage = () => stack.at(-1)
export const openPages = (): Page[] => [...hiddenTabs, ...stack]

type Way = 'open' | 'replace' | 'relaunch' | 'switchTab'
type Interceptor = (url: string, way: Way) => void
const interceptors: Interceptor[] = []

/** Calls `interceptor` before each navigation except going back. */
export function interceptNavigation(interceptor: Interceptor) {
  interceptors.push(interceptor)
}

let reportFailure = (_url: string) => {}

/** Calls `report` with a page's url whenever code of that page could not be fetched. */
export function onPageLoadFailure(report: (url: string) => void) {
  reportFailure = report
}

/** Loads code, and tries once more if a request has failed. Vite then requests missing style sheets again, too. */
const loadCode = <Code>(load: () => Promise<Code>) => load().catch(load)

/** Loads code that the open page needs only now: `loadPart(() => import('./calendar'))`. A failure is reported like that of a page. */
export async function loadPart<Part>(load: () => Promise<Part>) {
  const page = topPage()
  try {
    return await loadCode(load)
  } catch (error) {
    if (page?.onTop.value) reportFailure(page.fullPath)
    throw error
  }
}

let lastNavigation: Promise<unknown> = Promise.resolve()

/** Runs one navigation after the other, so that each one finds the final stack of the previous one. */
function enqueue<T>(step: () => Promise<T>) {
  const navigation = lastNavigation.then(step)
  lastNavigation = navigation.catch(() => {})
  return navigation
}

const mayNavigate = (asking?: Page) => !asking || (asking.alive && asking.onTop.value)

/** Components that are loaded already. Calling `load` again would delay the page by a frame. */
const loaded = new Map<Route, Component>()

/** Loads a page's code. Also used to fetch it before the user taps. */
export async function loadPage(route: Route) {
  const component = markRaw((await loadCode(route.load)).default)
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
  const opened = enqueue(async () => {
    if (!route || ((way === 'switchTab') !== route.tab && way !== 'relaunch')) {
      console.warn(route ? `"${path}" can't be reached by ${way}` : `no page "${path}"`)
      return
    }
    if (!mayNavigate(asking)) return
    const openTab = way === 'switchTab' ? openPages().find((page) => page.route === path) : undefined
    const cut = url.indexOf('?')
    const fullPath = way === 'switchTab' || cut < 0 ? path : path + url.slice(cut)
    try {
      const page = openTab ?? new Page(route, loaded.get(route) ?? (await loadPage(route)), fullPath)
      if (!mayNavigate(asking)) return
      // A form may have opened over the page while the code was loading.
      isInterrupted = !!asking?.interruption
      if (isInterrupted) return
      arrange(page, route)
      settle()
      return page
    } catch (error) {
      console.error(`"${path}" could not be loaded`, error)
      reportFailure(fullPath)
    }
  })
  return opened.then((page) => (isInterrupted ? again() : page))
}

/** Tells each page whether it is on top now, and shows the top one's address. */
function settle() {
  const top = topPage()
  for (const page of openPages()) {
    if (page.onTop.value) noteOwner(page)
    page.setOnTop(page === top)
    if (page !== top) page.refresh()
  }
  top?.refresh()
  if (top) showAddress(top.fullPath, audience.parent ?? top.owner)
}

function close(pages: Page[]) {
  for (const page of pages.reverse()) page.end()
}

/** Opens a page on top. Resolves with the page, or with undefined if it could not be opened. */
export function openPage(url: string, asking?: Page) {
  return navigate('open', url, asking, (page) => stack.push(page))
}

/** Replaces the upper `count` pages by a new one. */
export function replacePage(url: string, asking?: Page, count = 1) {
  return navigate('replace', url, asking, (page) => close(stack.splice(-count, count, page)))
}

/** Closes all pages, the hidden tabs included, and opens one. */
export function relaunch(url: string, asking?: Page) {
  return navigate('relaunch', url, asking, (page) => close([...hiddenTabs.splice(0), ...stack.splice(0, stack.length, page)]))
}

/** Shows a tab page as the user left it. Closes the pages that lie above the present tab. */
export function switchTab(url: string, asking?: Page) {
  return navigate('switchTab', url, asking, (page) => {
    const left = stack.splice(0).filter((other) => other !== page)
    const stillHidden = hiddenTabs.filter((other) => other !== page)
    hiddenTabs.splice(0, hiddenTabs.length, ...stillHidden, ...left.filter((other) => other.declaration.tab))
    stack.push(page)
    close(left.filter((other) => !other.declaration.tab))
  })
}

/** Goes back by `count` pages, at most to the lowest one. Resolves with false if there is no page below that may be shown. */
export function goBack(count = 1, asking?: Page) {
  return enqueue(async () => {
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
 * Called with the parent who has signed in, or with undefined after a sign-out. A sign-out closes no page. A sign-in closes the pages
 * that another parent has seen, and those that have only sent a guest to the login page. If another parent has seen the page on top,
 * all pages close, and the entry page opens.
 */
export function setSignedInParent(parent: unknown) {
  noteOwner(topPage())
  audience.parent = parent
  if (!parent) return
  return enqueue(async () => {
    const top = topPage()
    if (top?.owner && closesAtSignIn(parent, top)) return void relaunch('/' + entry)
    const gone = openPages().filter((page) => page !== top && closesAtSignIn(parent, page))
    for (const pages of [hiddenTabs, stack]) pages.splice(0, pages.length, ...pages.filter((page) => !gone.includes(page)))
    close(gone)
  })
}

let isTakenByOverlay = () => false

/** Calls `taker` at each back press before the pages. If it returns `true`, the pages don't get the press. */
export function takeBackPress(taker: () => boolean) {
  isTakenByOverlay = taker
}

/** Lets the open dialog or the page on top handle a back press. Returns whether one of them has done so. */
export const offerBackPress = () => isTakenByOverlay() || !!topPage()?.events.offer('backPress')

/** Handles the back button, unless the page does so itself. Leads from the lowest page to the entry page, and from a tab out of the app. */
export async function pressBack() {
  const top = topPage()
  if (offerBackPress() || !top) return
  if (await goBack(1, top)) return
  if (top.declaration.tab) leaveApp()
  else await relaunch('/' + entry, top)
}

/** Called when the app goes to the background or comes back. A file picker counts as background, too. */
export function setForeground(value: boolean) {
  audience.isAppInFront = value
  topPage()?.refresh()
}

/** Reloads the app, and opens the page. */
export function reloadApp(url: string) {
  showAddress(url, audience.parent)
  location.reload()
}

/** Opens the first page: the one in the address, or else the entry page. */
export async function startPages(table: Route[], entryPath: string) {
  routes = new Map(table.map((route) => [route.path, route]))
  entry = entryPath
  const owner = addressOwner()
  const url = audience.parent && owner && owner !== audience.parent ? entryPath : startingUrl()
  const visit = async (visited: string) => {
    // There is no such page: write the open page's address again.
    if (!(await relaunch('/' + visited))) settle()
  }
  watchAddress({ back: () => void pressBack(), visit: (visited) => void visit(visited) })
  audience.isAppInFront = !document.hidden
  document.addEventListener('visibilitychange', () => setForeground(!document.hidden))
  return relaunch('/' + (routes.has(parseUrl(url).path) ? url : entryPath))
}
