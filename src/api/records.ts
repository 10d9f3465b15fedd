/** Ids are numbers; those that come from a page's parameters are numeric text. */
export type Id = number | string

/** Which page of a list, counted from 1. */
export type PageQuery = { pageNum: number; pageSize: number }

/** One page of a longer list, counted from 1. */
export interface Paged<T> {
  list: T[]
  pageNum: number
  /** Entries and pages in all. */
  total: number
  totalPage: number
}

/** Names what counts once, so that the server knows it when it is sent again after a lost reply. */
export const ERRAND_HEADER = 'Idempotency-Key'
