import { loadPage } from '@/phone/pages'
import type { Route } from '@/phone/routes'

/** Safari has no idle callback. */
const idle = () =>
  new Promise<void>((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(() => resolve()) : setTimeout(resolve, 50)))

const AFTER_START = 1500

/** Loads the pages' code while the phone has nothing else to do, so that a tap opens them at once. */
export async function warmUp(routes: Route[]) {
  await new Promise((resolve) => setTimeout(resolve, AFTER_START))
  for (const route of routes) {
    await idle()
    // Offline: the page is loaded when it is opened.
    await loadPage(route).catch(() => {})
  }
}
