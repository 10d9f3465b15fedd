import { topPage } from '@/phone/pages'
import { parseUrl } from '@/phone/routes'
import { ensureDecodeURIComponent } from './decode'

/** Path and query of a page address, each value decoded as often as it was encoded. */
export function parseUrlToObj(url: string) {
  const [path = '', query = ''] = url.split('?')
  const values = Object.entries(parseUrl(`?${query}`).query)
  return { path, query: Object.fromEntries(values.map(([name, value = '']) => [name, ensureDecodeURIComponent(value.split('=')[0]!)])) }
}

export const getLastPage = topPage

/** The top page's path (with a leading "/") and query; empty while no page is open. */
export function currRoute() {
  const page = topPage()
  return parseUrlToObj(page ? `/${page.fullPath}` : '')
}
