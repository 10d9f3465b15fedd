/*
 * Cuts one page out of a list, counting pages from 1.
 */
import type { Paged } from '@/api/paged'

/** The page of `items` that a query asks for. */
export function paged<Item>(items: Item[], { pageNum, pageSize }: Record<string, string | undefined>): Paged<Item> {
  // Missing, non-numeric or zero input becomes 1, as do negatives; "2.7" gives 2.
  const number = Math.max(Math.floor(Number(pageNum)) || 1, 1)
  const size = Math.max(Math.floor(Number(pageSize)) || 10, 1)
  return {
    list: items.slice((number - 1) * size, number * size),
    total: items.length,
    totalPage: Math.ceil(items.length / size),
    pageNum: number,
  }
}
