import type { Page } from '@/phone/pages'

/** Back one page; from a page that a link has opened, to the home tab. */
export async function backOrHome(page: Pick<Page, 'back' | 'switchTab'>) {
  if (!(await page.back())) await page.switchTab('/pages/index/index')
}
