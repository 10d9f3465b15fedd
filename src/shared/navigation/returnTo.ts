import { pageStack, type Page } from '@/phone/pages'

/**
 * Puts the page at `url` anew in the place of this one. Where the way here had led over that page already, its
 * earlier self goes, and what was opened from there: round after round, the way back stays as short as after the first.
 */
export function returnTo(page: Pick<Page, 'replace'>, url: string) {
  const pages = pageStack()
  const earlier = pages.map(({ fullPath }) => `/${fullPath}`).lastIndexOf(url)
  return page.replace(url, earlier < 0 ? 1 : pages.length - earlier)
}
