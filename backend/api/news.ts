/*
 * Serves the showcases to guests and counts the views of articles. One request covers both levels:
 * the app first asks for the groups of a type, then sends a group's id as `parentId` to get its
 * articles. The views are kept in the shared state under the article's id.
 */
import type { NewsItem, NewsQuery } from '@/api/news'
import { articleOf, showcaseGroups } from '../content/showcases'
import { EndpointGroup, paged } from '../endpointGroup'
import { showcaseCoverOf } from '../media/pictures/showcases'
import { Refusal } from '../refusal'
import { addSharedFields, state } from '../state'

interface NewsViews {
  newsViews: Record<number, number>
}

declare module '../state' {
  interface State extends NewsViews {}
}

addSharedFields<NewsViews>(() => ({ newsViews: {} }))

/** The showcases: groups of articles. `selectNews` returns the articles of the group `parentId`, or all groups if it is 0. */
export const news = new EndpointGroup('/parent/news')

news.guest.post<NewsQuery>('/selectNews', ({ body, context }) => {
  const groups = showcaseGroups.filter(({ type }) => type === body.type)
  // Groups have no cover or text of their own, but the app expects the same fields as for an
  // article, so they are left empty.
  const groupItems = groups.map(({ id, title }): NewsItem => ({ id, title, cover: '', detail: '' }))
  // Only groups of the requested type are searched. An id that isn't among them gives an empty
  // list, not a refusal.
  const articleItems = (groups.find(({ id }) => id === body.parentId)?.items ?? []).map((item): NewsItem => {
    // The path starts with a slash, so it replaces the whole path of the request, and the cover
    // gets a full address on the host that the app has called.
    const cover = new URL(`/oss/${showcaseCoverOf(item)}`, context.req.url).href
    return { id: item.id, title: item.title, cover, detail: articleOf(item) }
  })
  return paged(body.parentId ? articleItems : groupItems, body)
})

news.guest.get('/addView', ({ query }) => {
  const item = showcaseGroups.flatMap(({ items }) => items).find(({ id }) => id === Number(query.id))
  if (!item) throw new Refusal('没有找到这篇文章')
  // An article has no entry until its first view: a missing count is taken as 0 and becomes 1. An
  // unknown id is refused above, so it never adds an entry.
  state.newsViews[item.id] = (state.newsViews[item.id] ?? 0) + 1
})
