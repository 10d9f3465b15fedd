import type { Page } from '@playwright/test'
import type { VNode } from 'vue'
import { demoVisitor, prepareVisit } from '../../e2e/visit'
import type { Page as OpenPage } from '../../src/phone/pages'
import { readPageLinks } from '../page-links'
import { readRouteTable } from '../route-table'
import { watchLeftovers } from './leftovers'
import { drawnAt, HOME, selectorIn, type SlowPhone } from './slowPhone'

/** Time for a page to load its data and to start its sounds, sockets and timers. */
const VISIT_DURATION = 1800
/** Toasts, which may still be shown after their page was left, are gone after this time. */
const MAX_TOAST_DURATION = 4000

/** Opens a page or a tab through the top page's own `open` or `switchTab`, as its buttons do. Returns when that began. */
const navigate = (page: Page, url: string, tab: boolean) =>
  page.evaluate(
    ([url, tab]) => {
      const childrenOf = (node: VNode) => (node.component ? [node.component.subTree] : Array.isArray(node.children) ? node.children : [])
      const pagesIn = (node: VNode): OpenPage[] => (node.props?.page ? [node.props.page] : (childrenOf(node) as VNode[]).flatMap(pagesIn))
      const { _vnode: screen } = document.querySelector('#app') as Element & { _vnode: VNode }
      const top = pagesIn(screen).find(({ onTop }) => onTop.value)!
      const began = performance.now()
      void (tab ? top.switchTab(url) : top.open(url))
      return began
    },
    [`/${url}`, tab] as const,
  )

const table = readRouteTable()
const isTab = (route: string) => table.some(({ path, tab }) => tab && path === route)

/**
 * Returns the routes of all pages but the home page, each after a page that links to it. So the app has the chance to load a page's files
 * in advance, as it does for users.
 */
function routesInVisitOrder() {
  const links = readPageLinks()
  const ordered = new Set<string>()
  for (const { path } of table) {
    ordered.add(path)
    for (const route of ordered) for (const linked of links[route]!) ordered.add(linked)
  }
  return [...ordered].filter((route) => route !== HOME)
}

/** Opens a page. Returns how many milliseconds it took until the page was visible. */
async function measureOpening(page: Page, url: string) {
  const route = url.split('?')[0]!
  const shown = drawnAt(page, selectorIn(route))
  const began = await navigate(page, url, isTab(route))
  return (await shown) - began
}

/** Opens every page from the home page and goes back. Measures the openings, the memory, and what keeps running after a page was left. */
export async function measureEveryPage(phone: SlowPhone) {
  const page = phone.browser
  const visitor = await demoVisitor(phone)
  await page.addInitScript(watchLeftovers)
  await phone.open()
  await page.waitForTimeout(6000)

  const openings = new Map<string, number>()
  for (const route of routesInVisitOrder()) {
    const url = await prepareVisit(route, visitor)
    // `prepareVisit` may intercept requests, and the browser does not use its cache for intercepted requests.
    await page.unrouteAll()
    openings.set(route, await measureOpening(page, url))
    await page.waitForTimeout(VISIT_DURATION)
    await measureOpening(page, HOME)
    await page.waitForTimeout(300)
  }

  await page.waitForTimeout(MAX_TOAST_DURATION)
  const running = await page.evaluate(() => leftovers())
  return {
    openings,
    // The tabs are still open. The clock in the status bar has no route, as it was started before the first page.
    leftovers: running.filter(({ route }) => route && !isTab(route)).map(({ kind, route }) => `${kind} of ${route}`),
    heap: await phone.heap(),
  }
}
