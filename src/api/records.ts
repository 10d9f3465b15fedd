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

/** The header with the idempotency key. The server executes a request only once, even if it is sent again with the same key. */
export const ERRAND_HEADER = 'Idempotency-Key'
