import { pageStack, type Page } from '@/phone/pages'

/**
 * Opens `url` in place of the current page. If that page is already in the stack, it is closed first, with all pages above it. So the
 * stack doesn't grow when a child does exercise after exercise.
 */
export function returnTo(page: Pick<Page, 'replace'>, url: string) {
  const pages = pageStack()
  const index = pages.map(({ fullPath }) => `/${fullPath}`).lastIndexOf(url)
  return page.replace(url, index < 0 ? 1 : pages.length - index)
}
