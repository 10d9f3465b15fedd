import type { Component } from 'vue'

/** One entry of the route table. `path` has no leading "/". */
export interface Route {
  path: string
  load: () => Promise<{ default: Component }>
  /** The page draws its own top bar; otherwise the phone draws one with `title`. */
  ownBar: boolean
  title: string
  barColor: string
  titleColor: string
  background: string
  /** Whether this is a page of the tab bar. Only `switchTab` opens it, and going back from it leaves the app. */
  tab: boolean
  scrolls: boolean
  pullsDown: boolean
  shares: boolean
}

export type Query = Record<string, string | undefined>

/** Decodes a value of an address. Returns it unchanged if it isn't encoded, as in "100%". */
export function decodeOnce(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Splits "path?query" and decodes the values. */
export function parseUrl(url: string) {
  const cut = url.indexOf('?')
  const path = cut < 0 ? url : url.slice(0, cut)
  const query: Query = {}
  for (const item of cut < 0 ? [] : url.slice(cut + 1).split('&')) {
    const equals = item.indexOf('=')
    if (item) query[equals < 0 ? item : item.slice(0, equals)] = equals < 0 ? '' : decodeOnce(item.slice(equals + 1))
  }
  return { path, query }
}

/** Returns the route, without leading "/", to which `url` leads. A relative `url` starts from the route `from`. */
export function resolveRoute(url: string, from: string) {
  const { path } = parseUrl(url)
  if (path.startsWith('/')) return path.slice(1)
  const folder = from.slice(0, from.lastIndexOf('/') + 1)
  return folder + path
}
