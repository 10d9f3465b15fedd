import { httpGet, httpPost } from '@/http/http'
import type { Id, Paged, PageQuery } from './records'

export interface NewsItem {
  id: number
  title: string
  cover: string
  /** HTML. */
  detail: string
}

export interface NewsQuery extends Partial<PageQuery> {
  status?: number
  /** Id of the parent item, or 0 at the top level. */
  parentId: number
  /** What the articles are about: 0 studying, 1 schools (名校风采), 2 coaches (教练风采), 3 students (学员风采). */
  type: number
}

export const selectNews = (params: NewsQuery) =>
  httpPost<Paged<NewsItem>>('/parent/news/selectNews', { pageNum: 1, pageSize: 999, status: 1, ...params })

export const addView = (id: Id) => httpGet<unknown>('/parent/news/addView', { id })
