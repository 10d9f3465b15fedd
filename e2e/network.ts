import type { Page } from '@playwright/test'

/** Requests to that endpoint, or so many `times`, reach the server, but nothing comes back until the answer is called. */
export async function loseReplies(page: Page, endpoint: string, times?: number) {
  const address = `**/${endpoint}*`
  await page.route(address, (route) => route.fetch().then(() => route.abort()), { times })
  return () => page.unroute(address)
}

export const loseNextReply = (page: Page, endpoint: string) => loseReplies(page, endpoint, 1)
