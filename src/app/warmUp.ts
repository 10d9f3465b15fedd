import { watch } from 'vue'
import { loadPage, topPage } from '@/phone/pages'
import type { Route } from '@/phone/routes'

/** The road of a day's study, which leads through folders of their own. */
const DAILY_ROAD = [
  'pkg-study/wordlearning/index',
  'pkg-study/analysis/index',
  'pkg-study/wordrecall/index',
  'pkg-study/analysis-complete/index',
  'pkg-study/forgetting-curve/index',
  'check-calendar/index',
]

const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/'))

/** Where a tap on `page` is likely to lead: to the pages of its folder, and from a tab to the other tabs and the day's study. */
const likelyNext = (page: Route, routes: Route[]) =>
  routes.filter(({ path, tab }) => folderOf(path) === folderOf(page.path) || (page.tab && (tab || DAILY_ROAD.includes(path))))

/** Safari has no idle callback. */
const idle = () =>
  new Promise<void>((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(() => resolve()) : setTimeout(resolve, 50)))

const AFTER_OPENING = 1200

/** Loads the code of the next few pages while the phone has nothing else to do, so that a tap opens them at once. */
export function warmUp(routes: Route[]) {
  watch(
    topPage,
    (page) =>
      page?.after(AFTER_OPENING, async () => {
        for (const route of likelyNext(page.declaration, routes)) {
          await idle()
          // Offline: the page is loaded when it is opened.
          if (page.onTop.value) await loadPage(route).catch(() => {})
        }
      }),
    { immediate: true },
  )
}
