import { inject, markRaw, shallowReactive, shallowRef, type Component, type InjectionKey } from 'vue'
import { addressOwner, leaveApp, showAddress, startingUrl, watchAddress } from './address'
import { Emitter } from './emitter'
import { Lifetime } from './lifetime'
import { parseUrl, resolveRoute, type Query, type Route } from './routes'

export interface ShareCard {
  title: string
  /** Of the page that it opens, with a leading "/". */
  path: string
  imageUrl?: string
}

interface PageEvents {
  ready: () => void
  show: () => void
  hide: () => void
  unload: () => void
  scroll: (offset: number) => void
  /** `true` when it has added rows, which may end in sight, too. */
  reachBottom: () => unknown
  /** The refresh sign stays until the answer settles. */
  pullDown: () => unknown
  /** `true` keeps the back press from the page; whoever listened last is asked first. */
  backPress: () => boolean
  share: () => ShareCard
}

type Messages = Record<string, (message: unknown) => void>

let pageCount = 0

/** One open page. What it starts ends with it, and it can navigate only while it is on top. */
export class Page<Q extends object = Query> extends Lifetime {
  readonly id = ++pageCount
  readonly title = shallowRef('')
  /** On top of the stack: drawn, though perhaps with the app in the background. */
  readonly onTop = shallowRef(false)
  readonly events = new Emitter<PageEvents>()
  /** Messages between the page and the one that opened it. */
  readonly channel = new Emitter<Messages>()
  readonly query: Q
  /** The parent who has seen the page; none while only guests have. */
  owner: unknown
  /** Touched since it last showed: what it does may be what the user wants. */
  touched = false
  /**
   * Shows again after another page of the app lay above it, so that what says so starts over. After another
   * app, and after a parent had to sign in again, everything is as it was.
   */
  returns = false
  /** It leads a guest to the login whenever it shows, so that going back passes over it. */
  turnsGuestsAway = false
  /** Pending while somebody writes in a form over the page: whatever leads on by itself awaits it first. */
  interruption?: Promise<void>
  element: HTMLElement | null = null
  scroller: HTMLElement | null = null
  /** Nothing before the page has been told for the first time. */
  private showing?: boolean
  private mounted = false
  private wasCovered = false

  constructor(
    readonly declaration: Route,
    readonly component: Component,
    /** Route and query as opened, without leading "/". */
    readonly fullPath: string,
  ) {
    super()
    this.query = parseUrl(fullPath).query as Q
    this.title.value = declaration.title
  }

  get route() {
    return this.declaration.path
  }

  onReady = (handler: PageEvents['ready']) => this.events.on('ready', handler)
  onShow = (handler: PageEvents['show']) => this.events.on('show', handler)
  onHide = (handler: PageEvents['hide']) => this.events.on('hide', handler)
  onUnload = (handler: PageEvents['unload']) => this.events.on('unload', handler)
  onScroll = (handler: PageEvents['scroll']) => this.events.on('scroll', handler)
  onReachBottom = (handler: PageEvents['reachBottom']) => this.events.on('reachBottom', handler)
  onPullDown = (handler: PageEvents['pullDown']) => this.events.on('pullDown', handler)
  onBackPress = (handler: PageEvents['backPress']) => this.events.on('backPress', handler)
  onShare = (handler: PageEvents['share']) => this.events.on('share', handler)

  /** The same navigations as the phone's own; asked for by a page that is no longer on top, they do nothing. */
  open = (url: string) => openPage(url, this)
  replace = (url: string, count = 1) => replacePage(url, this, count)
  relaunch = (url: string) => relaunch(url, this)
  switchTab = (url: string) => switchTab(url, this)
  back = (count = 1) => goBack(count, this)

  /** Keeps the page where it stands until the answer is called. */
  interrupt() {
    let goOn = () => {}
    this.interruption = new Promise((resolve) => (goOn = resolve))
    return () => {
      this.interruption = undefined
      if (this.alive) goOn()
    }
  }

  /** Where an element of this page stands on the screen; nothing when it is not there. */
  rect(selector: string) {
    return this.element?.querySelector(selector)?.getBoundingClientRect()
  }

  scrollTo(top: number, smooth = false) {
    this.scroller?.scrollTo({ top, behavior: smooth ? 'smooth' : 'instant' })
  }

  /** Called by the screen once the page's component stands. */
  becomeReady(element: HTMLElement | null, scroller: HTMLElement | null) {
    this.element = element
    this.scroller = scroller
    this.mounted = true
    this.refresh()
    this.events.emit('ready')
  }

  /** Covered by another page, or by another app. */
  get hidden() {
    return this.showing === false
  }

  /** Takes the page from the top, or puts it there. */
  place(onTop: boolean) {
    if (!onTop && this.onTop.value) this.wasCovered = !this.awaitsOwner
    this.onTop.value = onTop
  }

  /** Its parent is signed out, and back as soon as they have signed in. */
  private get awaitsOwner() {
    return !!this.owner && !parent
  }

  /** Tells the page when it starts or stops being what the user sees; one that opens behind another app is hidden at once. */
  refresh() {
    if (!this.mounted) return
    const showing = this.alive && this.onTop.value && foreground
    if (showing === this.showing) return
    this.showing = showing
    if (showing) {
      this.touched = false
      this.returns = this.wasCovered
      this.wasCovered = false
    }
    this.events.emit(showing ? 'show' : 'hide')
  }

  override end() {
    if (!this.alive) return
    this.onTop.value = false
    this.refresh()
    this.events.emit('unload')
    super.end()
  }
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
const restingTabs = shallowReactive<Page[]>([])
let routes = new Map<string, Route>()
let entry = ''
let foreground = true

export const pageStack = (): readonly Page[] => stack
export const topPage = () => stack.at(-1)
export const openPages = (): Page[] => [...restingTabs, ...stack]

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
  if (top) showAddress(top.fullPath, parent ?? top.owner)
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
  return navigate('relaunch', url, asking, (page) => close([...restingTabs.splice(0), ...stack.splice(0, stack.length, page)]))
}

/** Shows a tab page as it was left; the pages above the present tab close. */
export function switchTab(url: string, asking?: Page) {
  return navigate('switchTab', url, asking, (page) => {
    const left = stack.splice(0).filter((other) => other !== page)
    const resting = restingTabs.filter((other) => other !== page)
    restingTabs.splice(0, restingTabs.length, ...resting, ...left.filter((other) => other.declaration.tab))
    stack.push(page)
    close(left.filter((other) => !other.declaration.tab))
  })
}

/** Goes back by `count` pages, at most to the lowest. False when none lies below that can be shown. */
export function goBack(count = 1, asking?: Page) {
  return inTurn(async () => {
    if (!mayNavigate(asking) || stack.length < 2) return false
    let left = Math.max(1, stack.length - count)
    while (!parent && stack[left - 1]?.turnsGuestsAway) left--
    if (!left) return false
    close(stack.splice(left))
    settle()
    return true
  })
}

/* Whom the pages are shown to */

/** Nobody while a guest uses the app. */
let parent: unknown

function noteOwner(page?: Page) {
  if (page && parent) page.owner = parent
}

/**
 * Tells who is signed in, if anybody. Their own pages have waited for them; those of an earlier parent close,
 * and so do those that had nothing to show to a guest.
 */
export function showPagesTo(next: unknown) {
  noteOwner(topPage())
  parent = next
  if (!next) return
  return inTurn(async () => {
    const top = topPage()
    const isOver = ({ owner, turnsGuestsAway }: Page) => (owner ? owner !== next : turnsGuestsAway)
    if (top?.owner && isOver(top)) return void relaunch('/' + entry)
    const gone = openPages().filter((page) => page !== top && isOver(page))
    for (const pages of [restingTabs, stack]) pages.splice(0, pages.length, ...pages.filter((page) => !gone.includes(page)))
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
  foreground = value
  topPage()?.refresh()
}

/** Opens the first page: the one in the address, else the entry page. */
export async function startPages(table: Route[], entryPath: string) {
  routes = new Map(table.map((route) => [route.path, route]))
  entry = entryPath
  const owner = addressOwner()
  const url = parent && owner && owner !== parent ? entryPath : startingUrl()
  const visit = async (visited: string) => {
    // No such page: the address tells again what is open.
    if (!(await relaunch('/' + visited))) settle()
  }
  watchAddress({ back: () => void pressBack(), visit: (visited) => void visit(visited) })
  foreground = !document.hidden
  document.addEventListener('visibilitychange', () => setForeground(!document.hidden))
  return relaunch('/' + (routes.has(parseUrl(url).path) ? url : entryPath))
}
