import { shallowRef, type Component } from 'vue'
import { audience, awaitsOwner } from './audience'
import { Emitter } from './emitter'
import { Lifetime } from './lifetime'
import { parseUrl, type Query, type Route } from './routes'

export interface ShareCard {
  title: string
  /** Address of the page that the card opens, with a leading "/". */
  path: string
  imageUrl?: string
}

interface PageEvents {
  ready: () => void
  show: () => void
  /** Emitted before `hide`, so that the page can do at once what it has delayed. */
  leave: () => void
  hide: () => void
  unload: () => void
  scroll: (offset: number) => void
  /** Returns `true` if it has added rows: the new end may be in sight, too. */
  reachBottom: () => unknown
  /** The refresh sign shows until the returned promise settles. */
  pullDown: () => unknown
  /** Returns `true` to keep the page open. The handler that was added last is called first. */
  backPress: () => boolean
  share: () => ShareCard
}

type Messages = Record<string, (message: unknown) => void>

let pageCount = 0

/** The part of a page that doesn't navigate: its parameters, its events, and whether the user sees it. */
export class PageLife<Q extends object = Query> extends Lifetime {
  readonly id = ++pageCount
  readonly title = shallowRef('')
  /** Whether the page is on top of the stack. The app may be in the background nevertheless. */
  readonly onTop = shallowRef(false)
  readonly events = new Emitter<PageEvents>()
  /** Messages between this page and the page that opened it. */
  readonly channel = new Emitter<Messages>()
  readonly query: Q
  /** The parent who has seen the page. Undefined if only guests have. */
  owner: unknown
  /** Whether the user has touched the page since it was last shown. */
  touched = false
  /**
   * Whether the page shows again after another page of the app had covered it. False after a return from another app, and after the
   * parent had to sign in again: then the page must look as the user left it.
   */
  hasReturned = false
  /** Whether the page sends guests to the login whenever it shows. Going back skips it for them. */
  turnsGuestsAway = false
  /**
   * Whether this is the login page. It never gets an `owner`: if one parent is signed in already, in another window, the page would
   * otherwise close when another parent signs in.
   */
  isLoginPage = false
  /** Whether the page is empty without the data stored for its parent. If another parent signs in, the home page opens instead. */
  needsStoredData = false
  /** Pending while the user fills in a form over the page. Automatic navigation waits for it. */
  interruption?: Promise<void>
  element: HTMLElement | null = null
  scroller: HTMLElement | null = null
  /** The last event that was sent: true for `show`, false for `hide`. */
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
  /** Runs before the `onHide` handlers, so that a state which they store includes what `handler` changes. */
  onLeave = (handler: PageEvents['leave']) => this.events.on('leave', handler)
  onHide = (handler: PageEvents['hide']) => this.events.on('hide', handler)
  onUnload = (handler: PageEvents['unload']) => this.events.on('unload', handler)
  onScroll = (handler: PageEvents['scroll']) => this.events.on('scroll', handler)
  onReachBottom = (handler: PageEvents['reachBottom']) => this.events.on('reachBottom', handler)
  onPullDown = (handler: PageEvents['pullDown']) => this.events.on('pullDown', handler)
  onBackPress = (handler: PageEvents['backPress']) => this.events.on('backPress', handler)
  onShare = (handler: PageEvents['share']) => this.events.on('share', handler)

  /**
   * Runs `action` after `ms`, or when the page is about to be hidden. For a result that is saved after an animation: the phone may
   * close a hidden app, and the result would be lost.
   */
  atLatest(ms: number, action: () => void) {
    const timer = this.after(ms, run)
    const forget = this.onLeave(run)
    function run() {
      clearTimeout(timer)
      forget()
      action()
    }
    // If the page is already hidden, `onLeave` won't be called any more: run the action at once.
    if (this.alive && this.hidden) run()
  }

  /** Delays automatic navigation until the returned function is called. */
  interrupt() {
    let goOn = () => {}
    this.interruption = new Promise((resolve) => (goOn = resolve))
    return () => {
      this.interruption = undefined
      if (this.alive) goOn()
    }
  }

  /** Resolves when the page is visible and no form lies over it. For automatic steps, which the user would miss otherwise. */
  async attention() {
    while (this.hidden || this.interruption) await (this.interruption ?? new Promise<void>(this.onShow))
  }

  /** Position and size of an element of this page on the screen. Undefined if there is no such element. */
  rect(selector: string) {
    return this.element?.querySelector(selector)?.getBoundingClientRect()
  }

  scrollTo(top: number, smooth = false) {
    this.scroller?.scrollTo({ top, behavior: smooth ? 'smooth' : 'instant' })
  }

  /** Called when the page's component is mounted. */
  becomeReady(element: HTMLElement | null, scroller: HTMLElement | null) {
    this.element = element
    this.scroller = scroller
    this.mounted = true
    this.refresh()
    this.events.emit('ready')
  }

  /** Whether another page or another app covers this one. */
  get hidden() {
    return this.showing === false
  }

  /** Records whether the page is on top now. `refresh` tells the page about it. */
  setOnTop(onTop: boolean) {
    if (!onTop && this.onTop.value) this.wasCovered = !awaitsOwner(this)
    this.onTop.value = onTop
  }

  /** Emits `show` or `hide` if the page's visibility has changed. A page that opens behind another app gets `hide` at once. */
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
