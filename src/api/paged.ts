/** One page of a longer list, counted from 1. */
export interface Paged<T> {
  list: T[]
  pageNum: number
  /** Entries and pages in all. */
  total: number
  totalPage: number
}
