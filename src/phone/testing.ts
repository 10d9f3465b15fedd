import { createApp, effectScope, markRaw } from 'vue'
import { Page, pageKey } from './pages'
import type { Route } from './routes'

/** Declares an empty page for tests. */
export const emptyPage = (path: string, tab = false): Route => ({
  path,
  tab,
  load: async () => ({ default: {} }),
  ownBar: true,
  title: path,
  barColor: '',
  titleColor: '',
  background: '',
  scrolls: true,
  pullsDown: false,
  shares: false,
})

/** Runs `setUp` as the page's component would. The test itself must show the page. */
export const runOnPage = <T>(page: Page, setUp: () => T) =>
  createApp({})
    .provide(pageKey, page)
    .runWithContext(() => effectScope(true).run(setUp)!)

/** Runs `setUp` as a page's component would, and shows that page. */
export function onShownPage<T>(setUp: () => T) {
  const page = new Page(emptyPage('p'), markRaw({}), 'p')
  const made = runOnPage(page, setUp)
  page.onTop.value = true
  page.becomeReady(null, null)
  return { page, ...made }
}
