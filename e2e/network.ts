import type { Page } from '@playwright/test'

/** Requests to that endpoint reach the server, but nothing comes back until the answer is called. */
export async function loseReplies(page: Page, endpoint: string) {
  const address = `**/${endpoint}*`
  await page.route(address, (route) => route.fetch().then(() => route.abort()))
  return () => page.unroute(address)
}

/** The next request to that endpoint reaches the server, but nothing comes back. */
export const loseNextReply = (page: Page, endpoint: string) =>
  page.route(`**/${endpoint}*`, (route) => route.fetch().then(() => route.abort()), { times: 1 })
