import { watch } from 'vue'
import { loadPage, topPage, type Page } from '@/phone/pages'
import type { Route } from '@/phone/routes'

/** Safari has no idle callback. */
const idle = () =>
  new Promise<void>((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(() => resolve()) : setTimeout(resolve, 50)))

const AFTER_OPENING = 800

async function loadNextTo(page: Page, routes: Route[]) {
  const { default: links } = await import('virtual:page-links')
  for (const route of routes.filter(({ path }) => links[page.route]?.includes(path))) {
    await idle()
    if (page.onTop.value) await loadPage(route)
  }
}

/** Loads the code of the pages that the open one leads to while the phone has nothing else to do, so that a tap opens them at once. */
export function warmUp(routes: Route[]) {
  // Offline, a page is loaded when it is opened.
  watch(topPage, (page) => page?.after(AFTER_OPENING, () => loadNextTo(page, routes).catch(() => {})), { immediate: true })
}
