import type { Page } from '@playwright/test'
import type { VNode } from 'vue'
import { demoVisitor, prepareVisit } from '../../e2e/visit'
import type { Page as OpenPage } from '../../src/phone/pages'
import { readPageLinks } from '../page-links'
import { readRouteTable } from '../route-table'
import { watchLeftovers } from './leftovers'
import { drawn, HOME, onTop, type SlowPhone } from './slowPhone'

/** Long enough to read a page: it has fetched its data, and started its sounds, sockets and timers. */
const STAY = 1800
/** A toast may outlast its page. */
const LAST_TOAST = 4000

/** Lets the page on top navigate as its buttons do; gives the time at which it began. */
const navigate = (page: Page, url: string, tab: boolean) =>
  page.evaluate(
    ([url, tab]) => {
      const below = (node: VNode) => (node.component ? [node.component.subTree] : Array.isArray(node.children) ? node.children : [])
      const pagesIn = (node: VNode): OpenPage[] => (node.props?.page ? [node.props.page] : (below(node) as VNode[]).flatMap(pagesIn))
      const { _vnode: screen } = document.querySelector('#app') as Element & { _vnode: VNode }
      const top = pagesIn(screen).find(({ onTop }) => onTop.value)!
      const began = performance.now()
      void (tab ? top.switchTab(url) : top.open(url))
      return began
    },
    [`/${url}`, tab] as const,
  )

const table = readRouteTable()

/** Each page after one that leads to it, as a user meets them; then those that only an address opens. */
function inOrderOfMeeting() {
  const links = readPageLinks()
  const met = new Set<string>()
  for (const { path } of table) {
    met.add(path)
    for (const route of met) for (const next of links[route]!) met.add(next)
  }
  return [...met].filter((route) => route !== HOME)
}

/** Milliseconds until the page at `url` stands on the screen. */
async function open(page: Page, url: string) {
  const route = url.split('?')[0]!
  const shown = drawn(page, onTop(route))
  const began = await navigate(
    page,
    url,
    table.some(({ path, tab }) => tab && path === route),
  )
  return (await shown) - began
}

/** Opens every page from the home tab, each for the first time since the app started, and returns. */
export async function measureEveryPage(phone: SlowPhone) {
  const page = phone.browser
  const visitor = await demoVisitor(phone)
  await page.addInitScript(watchLeftovers)
  await phone.open()
  await page.waitForTimeout(6000)

  const openings = new Map<string, number>()
  for (const route of inOrderOfMeeting()) {
    const url = await prepareVisit(route, visitor)
    // Intercepted requests would go past the browser's cache.
    await page.unrouteAll()
    openings.set(route, await open(page, url))
    await page.waitForTimeout(STAY)
    await open(page, HOME)
    await page.waitForTimeout(300)
  }

  await page.waitForTimeout(LAST_TOAST)
  const alive = await page.evaluate(() => leftovers())
  return {
    openings,
    // What began before the first page is the phone's own: its clock.
    leftovers: alive.filter(({ route }) => route && route !== HOME).map(({ kind, route }) => `${kind} of ${route}`),
    heap: await phone.heap(),
  }
}
