import type { Page } from '@playwright/test'

/** The next request to that endpoint reaches the server, but nothing comes back. */
export const loseNextReply = (page: Page, endpoint: string) =>
  page.route(`**/${endpoint}*`, (route) => route.fetch().then(() => route.abort()), { times: 1 })
