import type { Page, Route } from '@playwright/test'

/** Requests to that endpoint, or so many `times`, reach the server, but nothing comes back until the answer is called. */
export async function loseReplies(page: Page, endpoint: string, times?: number) {
  let lost = true
  const handle = async (route: Route) => {
    const response = await route.fetch()
    return lost ? route.abort() : route.fulfill({ response })
  }
  await page.route(`**/${endpoint}*`, handle, { times })
  // The route stays: taken away, it would send a request that is on its way once more.
  return () => void (lost = false)
}

export const loseNextReply = (page: Page, endpoint: string) => loseReplies(page, endpoint, 1)

/** Has sounds and videos made before a test needs them in time: a busy machine takes long over that. */
export const haveMade = (page: Page, ...paths: string[]) =>
  Promise.all(paths.map((path) => page.request.get(`/oss/${path}`, { timeout: 0 })))

/** Waits until what has arrived is on the screen. */
export const drawn = (page: Page) =>
  page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))))
