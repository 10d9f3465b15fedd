import type { Page } from '@/phone/pages'

/** Goes back one page, or as many as `pages` says. Opens the home tab if there is no page to go back to, as after a link. */
export async function backOrHome(page: Pick<Page, 'back' | 'switchTab'>, pages = 1) {
  if (!(await page.back(pages))) await page.switchTab('/pages/index/index')
}
