import type { Page } from '@/phone/pages'

/** Back one page, or more; from a page that a link has opened, to the home tab. */
export async function backOrHome(page: Pick<Page, 'back' | 'switchTab'>, pages = 1) {
  if (!(await page.back(pages))) await page.switchTab('/pages/index/index')
}
