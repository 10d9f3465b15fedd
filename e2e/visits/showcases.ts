/*
 * Opens three detail pages, one for each news type. The whole news item becomes the query.
 */
import type { NewsItem } from '../../src/api/news'
import type { Paged } from '../../src/api/records'
import type { Visitor, Visits } from '../visit'

const firstOf =
  (type: number) =>
  async ({ ask }: Visitor) => {
    // Called twice: entry 0 yields the first group, whose id yields its first item.
    const below = async (parentId: number) => (await ask<Paged<NewsItem>>('/parent/news/selectNews', { type, parentId })).list[0]!
    return { ...(await below((await below(0)).id)) }
  }

export const visits: Visits = {
  'pkg-extra/elegance/school-detail': firstOf(1),
  'pkg-extra/elegance/coach-detail': firstOf(2),
  'pkg-extra/elegance/student-detail': firstOf(3),
}
