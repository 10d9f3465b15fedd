import { watch } from 'vue'
import { loadPage, topPage, type Page } from '@/phone/pages'
import type { Route } from '@/phone/routes'

/** Resolves when the browser has nothing else to do. In Safari, which lacks `requestIdleCallback`, after a short delay. */
const whenIdle = () =>
  new Promise<void>((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(() => resolve()) : setTimeout(resolve, 50)))

/** Leaves time for the open page itself to load. */
const PRELOAD_DELAY = 800

async function preloadLinkedPages(page: Page, routes: Route[]) {
  const { default: links } = await import('virtual:page-links')
  for (const route of routes.filter(({ path }) => links[page.route]?.includes(path))) {
    await whenIdle()
    if (page.onTop.value) await loadPage(route)
  }
}

/** Loads the code of the pages to which the open page links, so that they open without delay. */
export function warmUp(routes: Route[]) {
  // Failures are ignored: the page is then loaded when it is opened.
  watch(topPage, (page) => page?.after(PRELOAD_DELAY, () => preloadLinkedPages(page, routes).catch(() => {})), { immediate: true })
}
