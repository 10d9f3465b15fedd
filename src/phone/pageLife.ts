import { shallowRef, type Component } from 'vue'
import { audience, awaitsOwner } from './audience'
import { Emitter } from './emitter'
import { Lifetime } from './lifetime'
import { parseUrl, type Query, type Route } from './routes'

export interface ShareCard {
  title: string
  /** Of the page that it opens, with a leading "/". */
  path: string
  imageUrl?: string
}

interface PageEvents {
  ready: () => void
  show: () => void
  /** Comes before `hide`, for what the page has put off. */
  leave: () => void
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

/** What a page is by itself, without the ways to others: its parameters, what it is told, and whether it shows. */
export class PageLife<Q extends object = Query> extends Lifetime {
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
  hasReturned = false
  /** It leads a guest to the login whenever it shows, so that going back passes over it. */
  turnsGuestsAway = false
  /** Parents sign in here. It is nobody's: somebody else may be signed in already, in another window. */
  isLoginPage = false
  /** Whether the page is empty without the data that the phone stores for its parent. Another parent who signs in is led home. */
  needsStoredData = false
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
  /** The page is about to be hidden: whoever keeps its state by `onHide` finds it as this leaves it. */
  onLeave = (handler: PageEvents['leave']) => this.events.on('leave', handler)
  onHide = (handler: PageEvents['hide']) => this.events.on('hide', handler)
  onUnload = (handler: PageEvents['unload']) => this.events.on('unload', handler)
  onScroll = (handler: PageEvents['scroll']) => this.events.on('scroll', handler)
  onReachBottom = (handler: PageEvents['reachBottom']) => this.events.on('reachBottom', handler)
  onPullDown = (handler: PageEvents['pullDown']) => this.events.on('pullDown', handler)
  onBackPress = (handler: PageEvents['backPress']) => this.events.on('backPress', handler)
  onShare = (handler: PageEvents['share']) => this.events.on('share', handler)

  /**
   * Runs `action` after `ms`, or before the page is hidden, as the phone may close it then: what somebody has done counts
   * without its applause.
   */
  atLatest(ms: number, action: () => void) {
    const timer = this.after(ms, run)
    const forget = this.onLeave(run)
    function run() {
      clearTimeout(timer)
      forget()
      action()
    }
    // One thing may lead to the next.
    if (this.alive && this.hidden) run()
  }

  /** Keeps the page where it stands until the answer is called. */
  interrupt() {
    let goOn = () => {}
    this.interruption = new Promise((resolve) => (goOn = resolve))
    return () => {
      this.interruption = undefined
      if (this.alive) goOn()
    }
  }

  /** Resolves once somebody looks at the page and writes nothing over it: a step that comes by itself would be missed. */
  async attention() {
    while (this.hidden || this.interruption) await (this.interruption ?? new Promise<void>(this.onShow))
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
    if (!onTop && this.onTop.value) this.wasCovered = !awaitsOwner(this)
    this.onTop.value = onTop
  }

  /** Tells the page when it starts or stops being what the user sees; one that opens behind another app is hidden at once. */
  refresh() {
    if (!this.mounted) return
    const showing = this.alive && this.onTop.value && audience.isAppInFront
    if (showing === this.showing) return
    this.showing = showing
    if (showing) {
      this.touched = false
      this.hasReturned = this.wasCovered
      this.wasCovered = false
    }
    if (!showing) this.events.emit('leave')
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
