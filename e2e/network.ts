import type { Page, Route } from '@playwright/test'

/**
 * Drops the replies to all requests to `endpoint`, or to the first `times` ones. The server still executes the requests. The returned
 * function lets later replies through again.
 */
export async function loseReplies(page: Page, endpoint: string, times?: number) {
  let isLost = true
  const handle = async (route: Route) => {
    const response = await route.fetch()
    return isLost ? route.abort() : route.fulfill({ response })
  }
  await page.route(`**/${endpoint}*`, handle, { times })
  // `page.unroute` is no alternative: it would send a pending request again.
  return () => void (isLost = false)
}

export const loseNextReply = (page: Page, endpoint: string) => loseReplies(page, endpoint, 1)

/** Lets the back-end create sounds and videos before a test plays them. On a busy machine this takes long. */
export const prepareMedia = (page: Page, ...paths: string[]) =>
  Promise.all(paths.map((path) => page.request.get(`/oss/${path}`, { timeout: 0 })))

/** Waits until the browser has rendered the current state of the page. */
export const waitForPaint = (page: Page) =>
  page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))))
